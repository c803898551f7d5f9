/** Only the newest call counts: an older one that ends later returns undefined, and its failure is ignored. */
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
