/** Guards a task against a second tap: a call while the first one runs does nothing. */
export function once() {
  let running = false
  return async <T>(run: () => Promise<T>): Promise<T | undefined> => {
    if (running) return undefined
    running = true
    try {
      return await run()
    } finally {
      running = false
    }
  }
}
