import { pictureMoods } from './pictureMoods.ts'
import type { PictureName, VideoName } from './pictureNames.ts'
import { nth } from './seededRandom.ts'

const moodOf = new Map<string, string>(
  Object.entries(pictureMoods).flatMap(([mood, names]) => names.map((name) => [name, mood] as const)),
)

/**
 * Reorders a list so that, as far as possible, no neighbours have pictures with the same light and colours (`pictureMoods`): such
 * a screen would look dull.
 */
export function mixMoods<Item extends { picture: PictureName | VideoName }>(items: readonly Item[]): Item[] {
  const waiting = items.map((item) => ({ item, mood: moodOf.get(item.picture) ?? item.picture }))
  const mixed: typeof waiting = []
  while (waiting.length) {
    const [before, last] = [mixed.at(-2)?.mood, mixed.at(-1)?.mood]
    const count = (mood: string) => waiting.filter((one) => one.mood === mood).length
    const fitting = waiting.filter(({ mood }) => mood !== last)
    const next =
      // A mood that fills half of the rest goes next, or it would pile up at the end.
      fitting.find(({ mood }) => count(mood) * 2 > waiting.length) ??
      fitting.find(({ mood }) => mood !== before) ??
      fitting[0] ??
      nth(waiting, 0)
    waiting.splice(waiting.indexOf(next), 1)
    mixed.push(next)
  }
  return mixed.map(({ item }) => item)
}
