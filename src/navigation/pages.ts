/** All pages by name. The table in `route/` fills it, so that no lower floor has to import a page. */
// biome-ignore lint/suspicious/noEmptyInterface: it is there to be added to
export interface Pages {}

/** What a page is opened and closed with. Only the compiler reads it. */
export interface PageContract<Argument, Result> {
  readonly contract?: (argument: Argument) => Result
}

export type PageName = keyof Pages

type Contract<Name extends PageName> = NonNullable<Pages[Name]['contract']>

/** What a page is opened with. For a union of names, only what suits all of them. */
export type ArgumentOf<Name extends PageName> = [Contract<Name>] extends [(argument: infer Argument) => unknown]
  ? Argument
  : never

export type ResultOf<Name extends PageName> = [Contract<Name>] extends [(argument: never) => infer Result]
  ? Result
  : never

/** A page's name, with or without a query: "/destInfo?fromRank=1". */
export type Address<Name extends PageName> = Name | `${Name}?${string}`

/** The argument and what follows it in a call; it can be left out where the page does without one. */
export type WithArgument<Name extends PageName, Rest extends unknown[] = []> =
  undefined extends ArgumentOf<Name> ? [argument?: ArgumentOf<Name>, ...Rest] : [argument: ArgumentOf<Name>, ...Rest]
