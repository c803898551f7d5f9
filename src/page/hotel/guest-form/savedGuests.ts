import { RecentList } from '@/app/history/RecentList'

export interface GuestName {
  /** The surname. */
  firstName: string
  /** The given name. */
  lastName: string
}

/** A guest of an earlier booking. One at home has the `name` alone, and the other two are empty. */
export interface InfoHistoryRecordItem extends GuestName {
  id: string
  isInter: boolean
  name: string
  /** The booking's contact, kept with the first guest of a room. */
  phone: string | null
  emil: string | null
}

export type GuestToSave = Omit<InfoHistoryRecordItem, 'id'>

/** The same name may stand for somebody at home and for somebody abroad, who has more to it. */
const nameOf = ({ isInter, name }: InfoHistoryRecordItem) => `${isInter} ${name}`

const record = RecentList.ofRecords<InfoHistoryRecordItem>('hotelPeopleHistoryRecord', nameOf, {
  limit: 20,
  knownStays: true,
  oldestFirst: true,
})

/** The guests that are offered in the next booking. They go with the login. */
export const InfoHistoryRecord = {
  getRecordsList: (isInter: boolean) => record.items.filter((guest) => guest.isInter === isInter),
  save: (guest: GuestToSave) => record.add({ id: `${Date.now()}_${Math.floor(Math.random() * 99_999)}`, ...guest }),
  remove: (guest: InfoHistoryRecordItem) => record.remove(guest),
}
