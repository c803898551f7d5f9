import type { DestinationCard } from '@/service/api/destination'

/** The address of one of a picture's crops, or of the last one where there are fewer; nothing where there are none. */
export function cropOf(crops: readonly { url?: string }[] | undefined, place: number): string | undefined {
  if (!crops?.length) return undefined
  return (crops[place] ?? crops.at(-1))?.url ?? ''
}

/** A destination's second crop, or its first cover where it has no crops. A single crop isn't meant for tiles. */
export const tileOf = ({ thumbnails, covers }: DestinationCard) =>
  thumbnails?.length ? thumbnails[1]?.url : covers?.[0]
