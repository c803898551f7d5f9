import { mergeChanges, saveChanges } from '@/app/state/saveChanges'
import { today } from '@/app/time/AppTime'
import { isChild } from '@/booking/documents'
import type { TravellerChanges, TravellerDetail } from '@/service/api/traveller'
import * as MainService from '@/service/MainService'
import { type DocumentType, Sex, TravellerType } from '@/service/model/kinds'
import { DateUtl, parseTime } from '@/util/time'

/** A traveller as the form of a reservation shows them. The form under 我的 is newer and has more fields. */
export const formOf = ({ phone, name, id_no, type, birthday, birthdate, sex }: Partial<TravellerDetail>) => ({
  phone: phone ?? '',
  name: name ?? '',
  id_no: id_no ?? '',
  type: isChild({ type }) ? TravellerType.child : TravellerType.adult,
  birthday: DateUtl.formatYYMMDD(parseTime(birthday ?? birthdate) ?? today()),
  sex: sex === Sex.male ? Sex.male : Sex.female,
})

/**
 * The kind of the traveller's main document. Some records tell only its number, which is then looked up among all
 * documents.
 */
export const idTypeOf = ({ id_type, id_no, info }: Partial<TravellerDetail>): DocumentType | undefined =>
  id_type ?? info?.find((one) => one.id_no === id_no)?.id_type

type Changes = Omit<TravellerChanges, 'id'>

const changesOf = (traveller: Partial<TravellerDetail> = {}): Changes => ({
  ...formOf(traveller),
  id_type: idTypeOf(traveller),
  is_default: traveller.is_default === 1 ? 1 : 0,
})

/** Saves a traveller, or adds one if there is no id. */
export const saveTraveller = (id: number | undefined, filledWith: TravellerDetail | undefined, form: Changes) =>
  saveChanges(
    {
      load: () => MainService.userInfo({ id: id ?? 0 }),
      formOf: changesOf,
      filledWith,
      form,
      merge: (newest, before, form) => mergeChanges(newest, before, form, ['id_type', 'id_no']),
    },
    (changed) => MainService.userSave({ ...changed, id }),
  )
