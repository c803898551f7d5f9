/** Orders, payments, coupons, invoices and the usage log. */
export const ProductType = {
  /** As a filter only: whatever the product. */
  all: 0,
  tour: 1,
  transfer: 2,
  ferry: 3,
  hotel: 4,
  flight: 5,
  customTrip: 6,
  goods: 7,
  visa: 9,
} as const
export type ProductType = (typeof ProductType)[keyof typeof ProductType]

/** What stands in a ranking. */
export const RankedType = { tour: 1, transfer: 2, ferry: 3, destination: 4 } as const
export type RankedType = (typeof RankedType)[keyof typeof RankedType]

/** The lists of favourites. */
export const FavouriteType = { tour: 1, note: 2, transfer: 3, ferry: 4, hotel: 5, guide: 6, goods: 7 } as const
export type FavouriteType = (typeof FavouriteType)[keyof typeof FavouriteType]

/** What was commented on, when a comment or its subject is reported. */
export const ReportObject = {
  note: 1,
  guide: 2,
  tour: 3,
  destination: 4,
  transfer: 5,
  ferry: 6,
  goods: 7,
  visa: 9,
} as const
export type ReportObject = (typeof ReportObject)[keyof typeof ReportObject]

/** What a traveller looked at, for the recommended packages. */
export const InterestType = { destination: 1, subject: 2, tag: 3 } as const
export type InterestType = (typeof InterestType)[keyof typeof InterestType]

/** The content of a share: its poster and its link. */
export const ShareType = {
  tour: 1,
  transfer: 2,
  ferry: 3,
  hotel: 4,
  flightSearch: 5,
  destination: 6,
  note: 7,
  guide: 8,
  /** Video notes, video guides and the videos of the feeds. */
  video: 9,
  internationalHotel: 10,
  /** A tour package in a group buy or flash sale. */
  activityTour: 11,
  /** A tour package in a combo offer. */
  comboTour: 12,
  /** A ferry or transfer in a group buy or flash sale. */
  activityRide: 15,
  /** A ferry or transfer in a combo offer. */
  comboRide: 16,
  redEnvelope: 17,
  goods: 18,
  ranking: 19,
} as const
export type ShareType = (typeof ShareType)[keyof typeof ShareType]

/** Where in the app a coupon is offered and collected. */
export const CouponPosition = { couponCentre: 1, popUp: 2, home: 3, picker: 4 } as const
export type CouponPosition = (typeof CouponPosition)[keyof typeof CouponPosition]

/** The outside accounts that sign in to ours; unbinding counts the e-mail address among them. */
export const SignInType = { email: 0, weChat: 1, qq: 2, apple: 5, alipay: 7 } as const
export type SignInType = (typeof SignInType)[keyof typeof SignInType]
