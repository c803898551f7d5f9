export type Parameters = Record<string, unknown>

/**
 * The parameters as the back end reads them from an address: null is a key without "=", and what is undefined is left out.
 * A list repeats its key, which ends with "[]" already: `members[]=3&members[]=5`.
 */
export function toQuery(parameters: Parameters): string {
  return Object.entries(parameters)
    .flatMap(([key, value]) => (Array.isArray(value) ? value.map((item) => pair(key, item)) : [pair(key, value)]))
    .filter((text) => text !== undefined)
    .join('&')
}

function pair(key: string, value: unknown): string | undefined {
  if (value === undefined) return undefined
  const name = encodeURIComponent(key).replace('%5B%5D', '[]')
  return value === null ? name : `${name}=${encodeURIComponent(String(value))}`
}
