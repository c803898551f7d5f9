import { shallowRef } from 'vue'

export interface Action<Values extends unknown[], Result> {
  /** Returns undefined while it is already running. */
  (...values: Values): Promise<Result | undefined>
  readonly isRunning: boolean
}

/** Makes a task run once at a time: a second tap meanwhile does nothing. For everything that orders, pays or sends. */
export function action<Values extends unknown[], Result>(
  task: (...values: Values) => Promise<Result>,
): Action<Values, Result> {
  const isRunning = shallowRef(false)
  async function run(...values: Values) {
    if (isRunning.value) return undefined
    isRunning.value = true
    try {
      return await task(...values)
    } finally {
      isRunning.value = false
    }
  }
  return Object.defineProperty(run, 'isRunning', { get: () => isRunning.value }) as Action<Values, Result>
}
