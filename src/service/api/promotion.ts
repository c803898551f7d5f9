/** What is sold: 1 a tour package, 2 a car transfer, 3 a ferry. */
type Promoted = 1 | 2 | 3

/** A group buy or flash sale in a list. */
export interface ActivityCard {
  id?: number
  type?: Promoted
  /** 1 a group buy, 2 a flash sale. */
  activity_type?: 1 | 2
  image?: string
  tags?: string[]
  name?: string
  price?: number | string
  /** The everyday price. */
  const_price?: number
  /** How much it is looked at; `hot` elsewhere. */
  host?: number
}

/** A combo offer in a list. */
export interface ComboCard {
  id?: number
  type?: Promoted
  image?: string
  tags?: { name?: string }[]
  /** Every so many travellers, one pays `discount` percent. */
  index?: number
  discount?: number
  giveaway?: unknown[]
  name?: string
  price?: number | string
  hot?: number
}

export interface RedEnvelopeCard {
  id?: number
  image?: string
  name?: string
  join_number?: number
}
