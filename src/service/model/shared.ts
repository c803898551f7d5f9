import { HOUR } from '../../util/time.ts'

// What both the app and the back end go by.

/** Dated prices are read a year at a time. */
export const PRICE_DAYS = 366

/** Where the westernmost hotels are, a day begins this much later than at the back end. */
export const HOTELS_BEHIND = HOUR

export const MOST_POST_PICTURES = 9
/** Characters of a post's text. */
export const LONGEST_POST = 500

/** Sent as the background of a user's profile, it removes the picture that they had chosen. */
export const DEFAULT_COVER = 'empty'

/** A traveller in `shown_travellers`: the name and the document's number, as the order form has shown them. */
export const paperOf = (name: string | null | undefined, number: string | null | undefined): string =>
  `${name ?? ''} ${number ?? ''}`
