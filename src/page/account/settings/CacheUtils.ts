import { temporaryFiles } from '@/platform/storage/files'

const UNITS = ['B', 'K', 'M', 'G']

/** The app's temporary files. Drafts, preferences and the copy of the avatar aren't among them. */
export const CacheUtils = {
  async loadCacheSize(): Promise<string> {
    return sizeText(await temporaryFiles.size())
  },

  async clearCache(): Promise<void> {
    await temporaryFiles.clear()
  },
}

export function sizeText(bytes: number): string {
  let size = bytes
  let unit = 0
  while (size > 1024 && unit < UNITS.length - 1) {
    size /= 1024
    unit++
  }
  return size.toFixed(2) + UNITS[unit]
}
