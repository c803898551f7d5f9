/** From left to right: what takes something back, what shows something, what leads on. */
const places = [
  'delete',
  'cancel',
  'refund',
  'withdrawRefund',
  'cancelRefund',
  'change',
  'cancelChange',
  'voucher',
  'seeMaterials',
  'parcel',
  'plan',
  'seeRefund',
  'seeChange',
  'addMaterials',
  'receive',
  'review',
  'payRebooking',
  'payChange',
  'pay',
] as const

/** The buttons of an order in the one order that a thumb learns, whatever was bought. */
export const leftToRight = <Button extends (typeof places)[number]>(buttons: readonly Button[]): Button[] =>
  buttons.toSorted((one, other) => places.indexOf(one) - places.indexOf(other))
