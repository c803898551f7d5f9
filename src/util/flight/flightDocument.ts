import { isDomestic } from './flightRegion.ts'

/** The codes by which airlines name a document. */
const NAMES: Record<string, string> = { ID: '身份证', PP: '护照', GA: '港澳通行证', TB: '台湾通行证' }

export const cardNameOf = (cardType: string | undefined): string | undefined => NAMES[cardType ?? '']

const PERMITS: Record<string, string> = { HK: 'GA', MO: 'GA', TW: 'TB' }

/** The countries where a trip begins and ends. */
export interface Ends {
  readonly fromCountry?: string
  readonly toCountry?: string
}

/**
 * Which of a traveller's documents is booked for a trip, if any will do. Within China that is the permit for Hong Kong, Macao
 * or Taiwan if the trip touches one of them, or else the identity card, and never a passport. On other trips it is the
 * passport, and never a Chinese card or permit. Whoever lacks the right one books with any other that isn't ruled out here.
 */
export function documentToBook<Document extends { readonly cardType?: string }>(
  documents: readonly Document[],
  { fromCountry, toCountry }: Ends,
): Document | undefined {
  const permit = PERMITS[toCountry ?? ''] ?? PERMITS[fromCountry ?? '']
  const isHome = isDomestic(fromCountry) && isDomestic(toCountry)
  const [best, refused] = isHome ? [[permit, 'ID'], ['PP']] : [['PP'], ['ID', 'GA', 'TB']]
  const usable = documents.filter(({ cardType }) => !refused.includes(cardType ?? ''))
  return best.flatMap((type) => usable.filter(({ cardType }) => cardType === type))[0] ?? usable[0]
}
