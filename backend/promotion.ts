import type { RedEnvelopeCard } from '../src/service/api/promotion.ts'
import { picture } from './base/picture.ts'
import type { RedEnvelope } from './seed/promotions.ts'

export function redEnvelopeCard({ id, name, picture: image, joined }: RedEnvelope): RedEnvelopeCard {
  return { id, name, image: picture(image), join_number: joined }
}
