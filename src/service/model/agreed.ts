import { HOUR } from '../../util/time.ts'

// What both the app and the back end go by.

/** Dated prices are read a year at a time. */
export const PRICE_DAYS = 366

/** How much later than at the back end the day begins where hotels lie furthest west. */
export const HOTELS_BEHIND = HOUR

export const MOST_POST_PICTURES = 9
/** Characters of a post's text. */
export const LONGEST_POST = 500

/** Sent as the cover of a home page, it takes the user's own one away. */
export const DEFAULT_COVER = 'empty'

/** Somebody in an order, with the document that its form shows: `shown_travellers`. */
export const paperOf = (name: string | null | undefined, number: string | null | undefined): string =>
  `${name ?? ''} ${number ?? ''}`
