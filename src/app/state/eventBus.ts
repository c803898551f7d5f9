import { endWithOwner } from '@/navigation/Reactive'

const listeners = {
  /** The open list of orders is to show them all. */
  ShowAllOrders: new Set<() => void>(),
  /** The open home of custom trips is to show its orders. */
  ShowCustomOrders: new Set<() => void>(),
}

type AppEvent = keyof typeof listeners

/** Tells pages what happened elsewhere. */
export const eventBus = {
  /** A controller or component that listens from its start does so until it goes. Returns the function that ends it sooner. */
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
