import { readId } from '@/util/json'

/**
 * Makes a page's argument of what a link of the back end brings: nothing, a text, or what its JSON holds. It throws at
 * what the page can't use, and the link then opens nothing.
 */
export type Reader<Value> = (brought: unknown) => Value

function unusable(brought: unknown): never {
  throw new Error(`The page can't be opened with ${JSON.stringify(brought)}`)
}

export const whole: Reader<number> = (brought) => {
  const [, sign, digits = ''] = /^([+-]?)(\d+|0x[\da-f]+)$/i.exec(text(brought)) ?? unusable(brought)
  return sign === '-' ? -readId(digits) : readId(digits)
}

export const text: Reader<string> = (brought) =>
  typeof brought === 'string' || typeof brought === 'number' ? String(brought) : unusable(brought)

export const flag: Reader<boolean> = (brought) => (typeof brought === 'boolean' ? brought : unusable(brought))

export const optional =
  <Value>(read: Reader<Value>): Reader<Value | undefined> =>
  (brought) =>
    brought === undefined || brought === null || brought === '' ? undefined : read(brought)

/** For a page whose argument is an object that only the app has. Opened by a link, the page does without it. */
export const nothing: Reader<undefined> = () => undefined

export const listOf =
  <Value>(read: Reader<Value>): Reader<Value[]> =>
  (brought) =>
    Array.isArray(brought) ? brought.map(read) : unusable(brought)

/** The named fields and no others: `map({ id: whole, type: optional(whole) })`. */
export function map<Fields>(readers: { [Key in keyof Fields]: Reader<Fields[Key]> }): Reader<Fields> {
  return (brought) => {
    if (typeof brought !== 'object' || brought === null || Array.isArray(brought)) unusable(brought)
    const fields = Object.entries<Reader<unknown>>(readers).map(([key, read]) => [key, read(Reflect.get(brought, key))])
    return Object.fromEntries(fields.filter(([, value]) => value !== undefined))
  }
}
