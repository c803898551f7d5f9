/** The address of one of a picture's crops, or of the last one where there are fewer; nothing where there are none. */
export function cropOf(crops: readonly { url?: string }[] | undefined, place: number): string | undefined {
  if (!crops?.length) return undefined
  return (crops[place] ?? crops.at(-1))?.url ?? ''
}
