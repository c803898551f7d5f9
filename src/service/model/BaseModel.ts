/** The code of an answer that brings what was asked for. */
export const SUCCESS = 20000
/** The request failed on the way; the server never sends this. */
export const FAILED = -1
/** The back end doesn't know the login: its status says so, not a code. */
export const UNKNOWN_LOGIN = -2
/** The account was deleted or disabled. */
export const DISABLED = 4002
/** The order that was asked for no longer exists. */
export const ORDER_DELETED = 20001
/** A price, an address or another thing that was shown has changed: it must be seen and agreed to once more. */
export const CHANGED = 40009

/** The envelope of every answer. Other codes than these arrive too; nothing tells them apart. */
export type BaseModel<T> = (
  | { readonly code: typeof SUCCESS; readonly data: T }
  | {
      readonly code:
        | typeof FAILED
        | typeof UNKNOWN_LOGIN
        | typeof DISABLED
        | typeof ORDER_DELETED
        | typeof CHANGED
        | null
      readonly data: unknown
    }
) & {
  readonly message: string | null
}

/** What an answer brings; nothing when it failed. */
export const dataOf = <Data>(answer: BaseModel<Data>): NonNullable<Data> | undefined =>
  answer.code === SUCCESS ? (answer.data ?? undefined) : undefined

/** Stands for an answer where nothing has to be asked for. */
export const ok = <Data>(data: Data) => ({ code: SUCCESS, message: null, data }) as const

/** Stands for the answer to a request that failed on the way. */
export const noAnswer = (message: string | null = null) => ({ code: FAILED, message, data: null }) as const
