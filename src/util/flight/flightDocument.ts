import { isDomestic } from './flightRegion.ts'

// Airlines name a document by two letters.

const NAMES: Record<string, string> = { ID: '身份证', PP: '护照', GA: '港澳通行证', TB: '台湾通行证' }

export const cardNameOf = (cardType: string | undefined): string | undefined => NAMES[cardType ?? '']

const PERMITS: Record<string, string> = { HK: 'GA', MO: 'GA', TW: 'TB' }

/** The countries between which a trip goes. */
export interface Ends {
  readonly fromCountry?: string
  readonly toCountry?: string
}

/**
 * Which of a traveller's documents is booked for a trip, if any will do. Only a passport is none at home, and a Chinese
 * card or permit none abroad: where there is nothing better, all others do.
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
