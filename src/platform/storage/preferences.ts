import { readList } from '@/util/json'

/** What the browser refused to store (its storage is full or forbidden) lasts until the app ends. */
const unsaved = new Map<string, string>()

function read(key: string): string | undefined {
  try {
    return unsaved.get(key) ?? localStorage.getItem(key) ?? undefined
  } catch {
    return undefined
  }
}

/** Small values that outlive the app. A value of another kind than asked for counts as absent. */
export const preferences = {
  getText(key: string): string | undefined {
    return read(key)
  },

  getInteger(key: string): number | undefined {
    const text = read(key)
    return text && /^-?\d+$/.test(text) ? Number(text) : undefined
  },

  /** A flag that was never stored is false. */
  getFlag(key: string): boolean {
    return read(key) === 'true'
  },

  /** A list that was never stored is empty. */
  getList(key: string): string[] {
    return (readList(read(key) ?? '') ?? []).filter((item) => typeof item === 'string')
  },

  /** Returns whether the value will outlive the app. */
  set(key: string, value: string | number | boolean | readonly string[]): boolean {
    const text = typeof value === 'object' ? JSON.stringify(value) : String(value)
    try {
      localStorage.setItem(key, text)
      unsaved.delete(key)
      return true
    } catch {
      unsaved.set(key, text)
      return false
    }
  },

  /** All stored keys with this beginning. */
  keys(beginning: string): string[] {
    const keys = new Set(unsaved.keys())
    try {
      for (const key of Object.keys(localStorage)) keys.add(key)
    } catch {
      // The browser forbids its storage, so there are only the unsaved keys.
    }
    return [...keys].filter((key) => key.startsWith(beginning))
  },

  remove(key: string): void {
    unsaved.delete(key)
    try {
      localStorage.removeItem(key)
    } catch {
      // The browser forbids its storage, so it holds nothing to remove.
    }
  },

  /** Calls what `onOtherTab` has registered here, too. By itself the browser tells only the other tabs of a change. */
  tellThisTab(key: string): void {
    window.dispatchEvent(new StorageEvent('storage', { key }))
  },

  /** Calls `run` whenever another tab of the browser has changed a value. Returns the function that ends this. */
  onOtherTab(key: string, run: () => void): () => void {
    const hear = (change: StorageEvent) => {
      // Without a key, everything was cleared.
      if (change.key === key || change.key === null) run()
    }
    window.addEventListener('storage', hear)
    return () => window.removeEventListener('storage', hear)
  },
}
