/** Kept as it was on the day of the order, whatever becomes of the tour and the travellers. */
export interface TourOrder {
  readonly line_id: number
  readonly line_title: string
  readonly picture: string
  /** The first day, and how many there are. */
  readonly date: string
  readonly days: number
  readonly members: readonly { id: number; name: string; price: number }[]
  /** Only combo offers ask whom to call. */
  readonly contact?: { username: string; phone: string }
}
