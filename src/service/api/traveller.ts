import { FOLLOWS_UP, WITH_TOKEN, WRITES } from '../connection/BaseService'
import { main } from '../connection/main'
import type { DocumentType, Sex, TravellerType } from '../model/kinds'

export interface Traveller {
  id: number
  type?: TravellerType
  name?: string
  en_surname?: string
  en_name?: string
  /** The main document. */
  id_type?: DocumentType | null
  id_no?: string
  phone?: string
  is_default?: number
  sex?: Sex
  /** The date of birth: some records have the first key, others the second. */
  birthday?: string
  birthdate?: string
  visa_personnel_id?: number | null
  personnel_name?: string
}

export const userList = ({ isDefault = false } = {}) =>
  main.get<Traveller[]>('/user/info/list', { is_default: isDefault ? 1 : undefined }, WITH_TOKEN)

export interface TravellerDocument {
  id_type: DocumentType
  id_no: string
  card_expired: string
  /** The name of the country that issued it, and its code. */
  issue_at: string
  card_issue_place: string
}

export interface TravellerDetail extends Traveller {
  email?: string
  phone_code?: string
  country?: string
  nationality?: string
  info?: TravellerDocument[]
}

/** One traveller; the user is in `profile`. */
export const userInfo = (parameters: { id: number }) => main.get<TravellerDetail>('/user/info', parameters, WITH_TOKEN)

/** For `userSave`, which knows one document and no country. `userSaveV2` takes all that a traveller has. */
export type TravellerChanges = {
  /** None for a new traveller. */
  id?: number
  name?: string
  /** Left out, the main document stays of the kind that it was. */
  id_type?: DocumentType
  id_no?: string
  phone?: string
  type?: TravellerType
  birthday?: string
  sex?: Sex
  is_default: 0 | 1
}

export const userSave = (parameters: TravellerChanges) => main.post('/user/info/save', parameters, WRITES)

export type TravellerChangesV2 = {
  /** None for a new traveller. */
  id?: number
  scene: 2
  type: TravellerType
  name: string
  en_surname: string
  en_name: string
  sex: Sex
  birthdate: string
  phone: string
  phone_code: string
  email: string
  country: string
  nationality: string
  info: TravellerDocument[]
  visa_personnel_id?: number
}

export const userSaveV2 = (parameters: TravellerChangesV2) => main.post('/user/info/saveV2', parameters, WRITES)

export const userDel = (parameters: { id: number }) => main.get('/user/info/remove', parameters, FOLLOWS_UP)

export const userDefault = (parameters: { id: number }) => main.get('/user/info/default', parameters, WRITES)
