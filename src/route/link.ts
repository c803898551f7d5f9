import { readId } from '@/util/json'

/**
 * Makes a page's argument of what a link of the back end brings: nothing, a text, or what its JSON holds. It throws at
 * what the page can't use, and the link then opens nothing.
 */
export type Parser<Value> = (brought: unknown) => Value

function unusable(brought: unknown): never {
  throw new Error(`The page can't be opened with ${JSON.stringify(brought)}`)
}

export const integer: Parser<number> = (brought) => {
  const [, sign, digits = ''] = /^([+-]?)(\d+|0x[\da-f]+)$/i.exec(string(brought)) ?? unusable(brought)
  return sign === '-' ? -readId(digits) : readId(digits)
}

export const string: Parser<string> = (brought) =>
  typeof brought === 'string' || typeof brought === 'number' ? String(brought) : unusable(brought)

export const boolean: Parser<boolean> = (brought) => (typeof brought === 'boolean' ? brought : unusable(brought))

export const optional =
  <Value>(parse: Parser<Value>): Parser<Value | undefined> =>
  (brought) =>
    brought === undefined || brought === null || brought === '' ? undefined : parse(brought)

/** For a page whose argument is an object that only the app has. Opened by a link, the page does without it. */
export const ignored: Parser<undefined> = () => undefined

export const array =
  <Value>(parse: Parser<Value>): Parser<Value[]> =>
  (brought) =>
    Array.isArray(brought) ? brought.map(parse) : unusable(brought)

/** The named fields and no others: `object({ id: integer, type: optional(integer) })`. */
export function object<Fields>(parsers: { [Key in keyof Fields]: Parser<Fields[Key]> }): Parser<Fields> {
  return (brought) => {
    if (typeof brought !== 'object' || brought === null || Array.isArray(brought)) unusable(brought)
    const fields = Object.entries<Parser<unknown>>(parsers).map(([key, parse]) => [
      key,
      parse(Reflect.get(brought, key)),
    ])
    return Object.fromEntries(fields.filter(([, value]) => value !== undefined))
  }
}
