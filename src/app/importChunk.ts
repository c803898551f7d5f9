import { restartIfReplaced } from './restart'

declare global {
  interface Window {
    /** The built app calls it for each `import()`. */
    importChunk?: typeof importChunk
  }
}

const files = new Map<string, Promise<void>>()

let inBackground = false

/**
 * Runs `load`, which imports code that the user hasn't asked for. If an update has removed that code from the server, the app
 * doesn't restart: that would come out of the blue, and show the advert of the start once more. `load` must call `import()`
 * before it awaits anything.
 */
export function importInBackground<Module>(load: () => Promise<Module>): Promise<Module> {
  inBackground = true
  try {
    return load()
  } finally {
    inBackground = false
  }
}

/**
 * Fetches the files of some code, each only once, and then imports it. Older browsers never repeat a failed import, so a lost
 * file has to be noticed before: it is fetched again when somebody needs it next.
 */
export async function importChunk<Module>(names: string[], load: () => Promise<Module>): Promise<Module> {
  const isAwaited = !inBackground
  try {
    // WebKit repeats a failed import by itself, and might download the fetched files once more.
    if (!navigator.vendor.startsWith('Apple')) await Promise.all(names.map(fetchOnce))
    return await load()
  } catch (error) {
    if (isAwaited) void restartIfReplaced()
    throw error
  }
}

function fetchOnce(name: string): Promise<void> {
  const file = files.get(name) ?? fetchFile(name)
  files.set(name, file)
  return file
}

async function fetchFile(name: string): Promise<void> {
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
