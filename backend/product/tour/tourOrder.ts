/** A room or a car for one day of a tour. */
export interface Extra {
  readonly date: string
  readonly name: string
  readonly price: number
}

/** Kept as it was on the day of the order, whatever becomes of the tour and the travellers. */
export interface TourOrder {
  readonly line_id: number
  readonly line_title: string
  readonly picture: string
  /** The first day, and how many there are. */
  readonly date: string
  readonly days: number
  readonly members: readonly { id: number; name: string; price: number }[]
  /** Only the reservation by steps has them. */
  readonly extras?: { readonly rooms: readonly Extra[]; readonly cars: readonly Extra[] }
  /** What to mind: a pet, a relative with a disability. */
  readonly wishes?: readonly string[]
  /** Only combo offers ask whom to call. */
  readonly contact?: { username: string; phone: string }
}
