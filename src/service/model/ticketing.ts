/** How far the tickets of an order have come. */
export const Ticketing = {
  unpaid: 1,
  awaited: 3,
  issued: 4,
  failed: 5,
  refundAsked: 6,
  refundRefused: 7,
  refunding: 8,
  partlyRefunded: 9,
  refunded: 10,
  rebookingAsked: 11,
  rebookingRefused: 12,
  rebookingApproved: 13,
  rebookingPaid: 14,
  rebookingFailed: 15,
  rebooked: 16,
  flown: 20,
} as const
