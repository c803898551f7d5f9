import type { FlightPassenger, TripSummary } from '../../../src/service/api/flight.ts'
import type * as api from '../../../src/service/MainService.ts'
import { DocumentType, TravellerType } from '../../../src/service/model/kinds.ts'
import { documentToBook } from '../../../src/util/flight/flightDocument.ts'
import { type AnswerTo, type Endpoints, refuse, type Whole } from '../../base/endpoint.ts'
import { ownTraveller, travellers } from '../../personal/traveller/index.ts'
import type { KeptTraveller } from '../../personal/traveller/seed/travellers.ts'

/** The order's copy, unaffected by later changes. */
export interface BookedPassenger extends Readonly<Whole<FlightPassenger>> {
  readonly phone: string
}

const CARD_TYPES: Record<DocumentType, string> = {
  [DocumentType.passport]: 'PP',
  [DocumentType.hongKongPermit]: 'GA',
  [DocumentType.taiwanPermit]: 'TB',
  [DocumentType.identityCard]: 'ID',
}

/** A traveller is a passenger for each of their documents: one of them is chosen for a trip. */
const asPassengers = ({ id, name, type, phone, info }: KeptTraveller): BookedPassenger[] =>
  info.map(({ id_type, id_no }) => ({
    id,
    name,
    phone,
    age_type: type === TravellerType.adult ? 0 : 1,
    card_from: CARD_TYPES[id_type] === 'ID' ? 1 : 2,
    cardNum: id_no,
    cardType: CARD_TYPES[id_type],
  }))

/** The traveller with the document that the trip takes. */
export function passengerFor(traveller: KeptTraveller, trip: Whole<TripSummary>): BookedPassenger {
  return documentToBook(asPassengers(traveller), trip) ?? refuse(`${traveller.name}没有可用于该航班的证件`)
}

export const endpoints: Endpoints = {
  'GET /flight/getUserAirInfo': ({ account }): AnswerTo<typeof api.planeUsers> =>
    travellers.list({ user_id: account.id }).flatMap(asPassengers),

  'POST /flight/delete': ({ account, number }) => travellers.remove(ownTraveller(account, number('id'))),
}
