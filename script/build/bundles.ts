import type { Plugin, Rolldown } from 'vite'

type Modules = Pick<Rolldown.PluginContext, 'getModuleInfo'>

const ENTRY = 'entry'
const SHELL = 'shell'
const CONSENT = 'consent'
const SHARED = 'shared'

/** What the start needs, in the order in which it does. */
const LANDMARKS: [RegExp, string][] = [
  [/\/splash\/ConsentDialog\.vue$/, CONSENT],
  [/\/main\/MainPage\.vue$/, SHELL],
]

/** Large libraries stay files of their own, for those who import them. */
const isBundled = (id: string) => !/\/node_modules\/(?!@?(vue|vant)\/|dompurify\/)/.test(id)

/**
 * Cuts the code into few files: the entry, the consent dialog, the shell, one for each feature, and one with what
 * features share. Left alone, the bundler makes a file for every set of pages with something in common, some 500.
 */
export function bundles(): Plugin {
  return {
    name: 'bundles',
    outputOptions(options) {
      const name = (id: string, modules: Modules) => (isBundled(id) ? bundleOf(rootsOf(id, modules)) : null)
      return {
        ...options,
        codeSplitting: {
          includeDependenciesRecursively: false,
          inlineChunks: { maxSize: 20000 },
          groups: [{ name, debugName: 'bundles' }],
        },
      }
    },
  }
}

/** The entry and the lazily imported modules that bring this one along. */
function rootsOf(id: string, modules: Modules): Rolldown.ModuleInfo[] {
  const reached = new Set([id])
  const roots = []
  for (const next of reached) {
    const module = modules.getModuleInfo(next)
    if (module && (module.isEntry || module.dynamicImporters.length > 0)) roots.push(module)
    for (const importer of module?.importers ?? []) reached.add(importer)
  }
  return roots
}

/** A module never lies in a later file than one that imports it, so no two files need each other. */
function bundleOf(roots: Rolldown.ModuleInfo[]): string | null {
  const users = new Set(roots.map(userOf))
  if (users.has(ENTRY) || (users.has(SHELL) && users.has(CONSENT))) return ENTRY
  const early = [SHELL, CONSENT].find((bundle) => users.has(bundle))
  if (early) return early
  // What a page itself loads later is left to come later.
  if (!roots.some(isPage)) return null
  return users.size > 1 ? SHARED : ([...users][0] ?? null)
}

const isPage = ({ dynamicImporters }: Rolldown.ModuleInfo) => dynamicImporters.some((id) => id.includes('/src/route/'))

function userOf({ id, isEntry }: Rolldown.ModuleInfo): string {
  if (isEntry) return ENTRY
  return LANDMARKS.find(([path]) => path.test(id))?.[1] ?? /\/src\/(?:page\/)?([\w-]+)\//.exec(id)?.[1] ?? SHARED
}
