import { watch } from 'vue'

export const pause = (milliseconds: number) => new Promise<undefined>((resolve) => setTimeout(resolve, milliseconds))

/** The promise's result, or undefined when it takes longer than that. */
export const within = <T>(milliseconds: number, promise: Promise<T>) => Promise.race([promise, pause(milliseconds)])

/**
 * Resolves as soon as a condition on reactive state holds. If a controller or component calls this while it is being created,
 * and closes before that, the promise never settles.
 */
export function until(holds: () => boolean): Promise<void> {
  return new Promise((resolve) => {
    if (holds()) resolve()
    else watch(holds, () => resolve(), { once: true })
  })
}
