import { mergeChanges, saveChanges } from '@/app/state/saveChanges'
import { today } from '@/app/time/AppTime'
import { Sex, type Traveller, type TravellerChanges, TravellerType } from '@/service/api/traveller'
import * as MainService from '@/service/MainService'
import { DateUtl, parseTime } from '@/util/time'

/** What the older form shows of a traveller. */
export const formOf = ({ phone, name, id_no, type, birthday, sex }: Partial<Traveller>) => ({
  phone: phone ?? '',
  name: name ?? '',
  id_no: id_no ?? '',
  type: type === TravellerType.adult ? TravellerType.adult : TravellerType.child,
  birthday: DateUtl.formatYYMMDD(parseTime(birthday) ?? today()),
  sex: sex === Sex.male ? Sex.male : Sex.female,
})

type Changes = Omit<TravellerChanges, 'id'>

const changesOf = (traveller: Partial<Traveller> = {}): Changes => ({
  ...formOf(traveller),
  id_type: traveller.id_type ?? undefined,
  is_default: traveller.is_default === 1 ? 1 : 0,
})

/** Without a stored one it adds a traveller. */
export const saveTraveller = (filledWith: Traveller | undefined, changes: Partial<Changes>) => {
  const id = filledWith?.id
  return saveChanges(
    {
      load: () => MainService.userInfo({ id: id ?? 0 }),
      formOf: changesOf,
      filledWith,
      form: { ...changesOf(filledWith), ...changes },
      merge: (newest, before, form) => mergeChanges(newest, before, form, ['id_type', 'id_no']),
    },
    (form) => MainService.userSave({ ...form, id }),
  )
}
