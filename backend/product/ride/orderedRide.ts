export interface Journey {
  readonly flight: string
  readonly from: string
  readonly to: string
}

/** A ferry or a car, as it was ordered. */
export interface OrderedRide {
  readonly picture: string
  readonly line_title?: string
  readonly date: string
  /** Yuan for one place. */
  readonly price: number
  readonly members: readonly { name: string }[]
  readonly username: string
  readonly phone: string
  /** Transfers only. */
  readonly journey?: Journey
}
