import { isDomestic } from './flightRegion.ts'

// Airlines name a document by two letters.

const NAMES: Record<string, string> = { ID: '身份证', PP: '护照', GA: '港澳通行证', TB: '台湾通行证' }

export const cardNameOf = (cardType: string | undefined): string | undefined => NAMES[cardType ?? '']

const PERMITS: Record<string, string> = { HK: 'GA', MO: 'GA', TW: 'TB' }

interface Ends {
  readonly fromCountry?: string
  readonly toCountry?: string
}

/**
 * Which documents a trip between two countries takes, the best first. To Hong Kong, Macao and Taiwan an identity card will
 * do for those who have no permit.
 */
export function documentsFor({ fromCountry, toCountry }: Ends): readonly string[] {
  if (!isDomestic(fromCountry) || !isDomestic(toCountry)) return ['PP']
  const permit = PERMITS[toCountry ?? ''] ?? PERMITS[fromCountry ?? '']
  return permit ? [permit, 'ID'] : ['ID']
}

/** The one of a traveller's documents that is booked. */
export const documentToBook = <Document extends { readonly cardType?: string }>(
  documents: readonly Document[],
  accepted: readonly string[],
): Document | undefined => accepted.flatMap((type) => documents.filter(({ cardType }) => cardType === type))[0]
