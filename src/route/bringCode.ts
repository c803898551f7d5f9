declare global {
  interface Window {
    /** The built app calls it before each `import()`. */
    bringCode?: typeof bringCode
  }
}

const files = new Map<string, Promise<void>>()

/** Fetches files of the app, each once. One that was lost is asked for again by whoever needs it next. */
export async function bringCode(names: string[]): Promise<void> {
  // WebKit repeats a lost import by itself, but may download once more what was only fetched.
  if (navigator.vendor.startsWith('Apple')) return
  await Promise.all(
    names.map((name) => {
      const file = files.get(name) ?? bring(name)
      files.set(name, file)
      return file
    }),
  )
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
