import { type Controller, controllerOf } from './controller'
import { Entry, type EntryOwner } from './Entry'
import { navigator } from './Navigator'

/** A stack with one page on it. */
const alone: EntryOwner = {
  remove() {},
  isOnTop: (entry) => entry.isOpen,
  isCovered: () => false,
  openInPlaceOf: (entry, name, argument) => navigator.openInPlaceOf(entry, name, argument),
}

/** For tests: a page's controller, started as on the screen, and the handle of its page. */
export function startController<Type extends Pick<Controller, 'onInit' | 'onClose'>, Argument, Result>(
  type: new (entry: Entry<Argument, Result>) => Type,
  argument?: NoInfer<Argument>,
) {
  const entry = new Entry<Argument, Result>(alone, 'page', argument as Argument)
  return { page: controllerOf(entry, type), entry }
}
