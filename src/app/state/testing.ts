import { createApp, nextTick, ref } from 'vue'
import { type Controller, controllerOf } from '@/navigation/controller'
import { Entry, type EntryOwner } from '@/navigation/Entry'
import { navigator } from '@/navigation/Navigator'
import { Visibility, visibilityKey } from '@/navigation/visibility'
import { invalidateAll, refetchVisible, trackChange } from '@/service/connection/changes'

/** A stack with one page on it. */
const alone: EntryOwner = {
  closed() {},
  isOnTop: (entry) => entry.isOpen,
  isCovered: () => false,
  replace: (entry, name, argument) => navigator.replace(entry, name, argument),
  onLateSuccess: refetchVisible,
}

/** For tests: the back end refuses what a form showed. */
export const refuseOrder = () => trackChange(Promise.resolve({ code: null }))

/**
 * For tests: a page's controller, started as on the screen, and the handle of its page. If `MainService` is mocked, each endpoint
 * that the page calls needs an answer before: `vi.mocked(MainService).parcelInfo.mockResolvedValue(ok(parcel))`.
 */
export function startController<Type extends Pick<Controller, 'onInit' | 'onClose'>, Argument, Result>(
  type: new (entry: Entry<Argument, Result>) => Type,
  argument?: NoInfer<Argument>,
) {
  const entry = new Entry<Argument, Result>(alone, 'page', argument as Argument)
  const isInView = ref(true)
  const app = createApp({}).provide(visibilityKey, () =>
    isInView.value && entry.isOpen ? Visibility.visible : Visibility.hidden,
  )
  const page = app.runWithContext(() => controllerOf(entry, type))

  /** `false` opens another page above this one, and `true` closes it again. */
  const show = (isShown: boolean) => {
    isInView.value = isShown
    return nextTick()
  }

  /** Something changed at the back end while another page lay above this one, which has closed now. */
  async function comeBack() {
    await show(false)
    invalidateAll()
    await show(true)
  }

  return { page, entry, show, comeBack }
}
