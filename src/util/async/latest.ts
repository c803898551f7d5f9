/** Lets only the newest call speak: an older one that ends later answers nothing, and its failure is of no interest. */
export function latest() {
  let newest = 0
  return async <T>(run: () => Promise<T>): Promise<T | undefined> => {
    const call = ++newest
    try {
      const result = await run()
      return call === newest ? result : undefined
    } catch (error) {
      if (call === newest) throw error
      return undefined
    }
  }
}
