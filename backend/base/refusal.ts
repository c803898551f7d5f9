export const REFUSED = 40000

/** The token is missing or unknown. */
export const NOT_SIGNED_IN = 4001

export class Refusal extends Error {
  constructor(
    message: string,
    readonly code: number,
  ) {
    super(message)
  }
}

/** Ends the request; the app shows the text. */
export function refuse(message: string, code: number = REFUSED): never {
  throw new Refusal(message, code)
}
