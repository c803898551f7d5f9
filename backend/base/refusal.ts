export const REFUSED = 40000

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
