export type Star = 'full' | 'half' | 'empty'

/** The star at a place, counted from 0: any fraction of the score is half a star. */
export function starAt(score: number, place: number): Star {
  if (place < Math.trunc(score)) return 'full'
  return place < score ? 'half' : 'empty'
}
