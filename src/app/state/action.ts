import { shallowReactive } from 'vue'

export interface Action<Values extends unknown[], Result> {
  /** Returns undefined while it is already running. */
  (...values: Values): Promise<Result | undefined>
  readonly isRunning: boolean
  /** The arguments of the call that is running. In a list, `id` tells for which row. */
  runningWith(id?: unknown): Values | undefined
}

/**
 * Makes a task run once at a time: a second tap meanwhile does nothing. For everything that orders, pays or sends. Where the
 * rows of a list share it, `idOf` tells them apart, and it runs once at a time for each.
 */
export function action<Values extends unknown[], Result>(
  task: (...values: Values) => Promise<Result>,
  idOf: (...values: Values) => unknown = () => undefined,
): Action<Values, Result> {
  const running = shallowReactive(new Map<unknown, Values>())
  async function run(...values: Values) {
    const id = idOf(...values)
    if (running.has(id)) return undefined
    running.set(id, values)
    try {
      return await task(...values)
    } finally {
      running.delete(id)
    }
  }
  const runningWith = (id?: unknown) => running.get(id)
  return Object.defineProperty(Object.assign(run, { runningWith }), 'isRunning', {
    get: () => running.size > 0,
  }) as Action<Values, Result>
}
