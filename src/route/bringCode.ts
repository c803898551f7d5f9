import { restartIfReplaced } from '@/app/restart'

declare global {
  interface Window {
    /** The built app calls it for each `import()`. */
    bringCode?: typeof bringCode
  }
}

const files = new Map<string, Promise<void>>()

let isAhead = false

/** Runs what imports code that nobody waits for yet. */
export function importAhead(load: () => Promise<unknown>): Promise<unknown> {
  isAhead = true
  try {
    return load()
  } finally {
    isAhead = false
  }
}

/**
 * Imports code of the app once its files have been fetched, each once. One that was lost is asked for again by whoever needs
 * it next.
 */
export async function bringCode<Module>(names: string[], load: () => Promise<Module>): Promise<Module> {
  const isAwaited = !isAhead
  try {
    // WebKit repeats a lost import by itself, but may download once more what was only fetched.
    if (!navigator.vendor.startsWith('Apple')) await Promise.all(names.map(fetchOnce))
    return await load()
  } catch (error) {
    if (isAwaited) void restartIfReplaced()
    throw error
  }
}

function fetchOnce(name: string): Promise<void> {
  const file = files.get(name) ?? bring(name)
  files.set(name, file)
  return file
}

async function bring(name: string): Promise<void> {
  try {
    const answer = await fetch(`/${name}`)
    if (!answer.ok) throw new Error(`${name}: ${answer.status}`)
    // The browser's cache has it once it is read to its end.
    await answer.arrayBuffer()
  } catch (error) {
    files.delete(name)
    throw error
  }
}
