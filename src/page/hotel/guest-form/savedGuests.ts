import { RecentList } from '@/app/history/RecentList'

export interface GuestName {
  /** The surname. */
  firstName: string
  /** The given name. */
  lastName: string
}

/** A guest of an earlier booking. For one in China the whole name is in `name`, and the other two are empty. */
export interface SavedGuest extends GuestName {
  id: string
  isInter: boolean
  name: string
  /** The booking's contact, kept with the first guest of a room. */
  phone: string | null
  emil: string | null
}

export type GuestToSave = Omit<SavedGuest, 'id'>

/**
 * By this text the list notices that it has a guest already. Guests in China and abroad are kept apart even if their
 * names are the same: only those abroad have surname and given name.
 */
const nameOf = ({ isInter, name }: SavedGuest) => `${isInter} ${name}`

const record = RecentList.ofRecords<SavedGuest>('hotelPeopleHistoryRecord', nameOf, {
  limit: 20,
  knownStays: true,
  oldestFirst: true,
})

/** The guests that are offered in the next booking. They are removed when the user logs out. */
export const savedGuests = {
  list: (isInter: boolean) => record.items.filter((guest) => guest.isInter === isInter),
  save: (guest: GuestToSave) => record.add({ id: `${Date.now()}_${Math.floor(Math.random() * 99_999)}`, ...guest }),
  remove: (guest: SavedGuest) => record.remove(guest),
}
