/** Files of the app's own, by name. The user never sees them; what is saved for the user goes through `saveForUser`. */
class Folder {
  constructor(private readonly name: string) {}

  /** Stores the file in place of an older one of that name; fails where the browser has no room or no storage. */
  async put(name: string, file: Blob): Promise<void> {
    const headers = { 'Content-Type': file.type, 'Content-Length': String(file.size) }
    const cache = await caches.open(this.name)
    await cache.put(address(name), new Response(file, { headers }))
  }

  async get(name: string): Promise<File | undefined> {
    const stored = await (await this.open())?.match(address(name))
    if (!stored) return undefined
    const content = await stored.blob()
    return new File([content], name, { type: content.type })
  }

  async has(name: string): Promise<boolean> {
    return (await (await this.open())?.match(address(name))) !== undefined
  }

  async remove(name: string): Promise<void> {
    await (await this.open())?.delete(address(name))
  }

  /** All files together, in bytes. */
  async size(): Promise<number> {
    const stored = (await (await this.open())?.matchAll()) ?? []
    return stored.reduce((size, file) => size + Number(file.headers.get('Content-Length')), 0)
  }

  async clear(): Promise<void> {
    await globalThis.caches?.delete(this.name)
  }

  /** Browsers offer this storage only to pages that came over a safe connection. */
  private async open(): Promise<Cache | undefined> {
    return globalThis.caches?.open(this.name)
  }
}

/** Asks the browser to keep what is stored until people delete it themselves. Not every browser agrees. */
export async function askForPersistentStorage(): Promise<void> {
  await navigator.storage?.persist?.().catch(() => {})
}

const address = (name: string) => `/${encodeURIComponent(name)}`

/** Downloads and the like: the user may clear them at any time. */
export const temporaryFiles = new Folder('temporary')

/** What the app needs again, such as the pictures of a draft. */
export const keptFiles = new Folder('kept')
