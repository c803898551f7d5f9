import { endWithOwner } from '@/navigation/Reactive'

/**
 * `UserDataRefresh`: the data of the logged-in user changed, or another user came or left.
 * `OrderChange`: an order was made, paid or moved on, so lists of orders and counts of what is left are out of date.
 * `InvoiceChange`: an invoice was applied for, so the page of an order may now lead to it.
 * `PromotionChange`: a group was joined or left, or a promotion was ordered from.
 * `FavouriteChange`: something was added to the favourites or taken out.
 * `ShowCustomOrders`: the open home of custom trips is to show its orders.
 */
export type AppEvent =
  | 'UserDataRefresh'
  | 'ChangePhoneOk'
  | 'OrderChange'
  | 'InvoiceChange'
  | 'PromotionChange'
  | 'FavouriteChange'
  | 'ShowCustomOrders'

const listeners: Record<AppEvent, Set<() => void>> = {
  UserDataRefresh: new Set(),
  ChangePhoneOk: new Set(),
  OrderChange: new Set(),
  InvoiceChange: new Set(),
  PromotionChange: new Set(),
  FavouriteChange: new Set(),
  ShowCustomOrders: new Set(),
}

/** Tells pages what happened elsewhere. */
export const eventBus = {
  /** A controller or component that listens from its start does so until it goes. Answers the function that ends it sooner. */
  on(event: AppEvent, listener: () => void): () => void {
    listeners[event].add(listener)
    const stop = () => void listeners[event].delete(listener)
    endWithOwner(stop)
    return stop
  },

  /** The listeners run after the code that fires has finished its step. */
  fire(event: AppEvent): void {
    for (const listener of listeners[event]) {
      queueMicrotask(() => {
        if (listeners[event].has(listener)) listener()
      })
    }
  },
}
