/*
 * Keeps who sits in which group of a deal and decides what each person may do there. A group has
 * no record of its own: its members, its size and whether it is full are counted from the places
 * that carry its number. Joining checks the deal and the group before a place is added, and
 * leaving removes the place while the group is still open. The standing worked out here also
 * decides whether an order is allowed.
 */
import type { Group } from '../../../src/service/api/promotion.ts'
import { GroupStanding, GroupStep, PromotionType } from '../../../src/service/model/kinds.ts'
import { onAccountDeletion, outlivesAccount } from '../../base/belongings.ts'
import { refuse, type Whole } from '../../base/endpoint.ts'
import { type Account, personOf } from '../../base/people.ts'
import { mustBeRunning } from '../../base/period.ts'
import { moment } from '../../base/time.ts'
import { buyersOf, findDeal, stockLeft } from './offers.ts'
import { seededDeals } from './seed/deals.ts'
import { type Deal, hoursAfter } from './seed/plan.ts'

/** Somebody's place in a group. */
interface Place {
  readonly id: number
  /**
   * Group numbers begin again at 1 in every deal, so a group is known only by this together with
   * `index`.
   */
  readonly activity_id: number
  /** The group's number, from 1. */
  readonly index: number
  readonly user_id: number
  readonly time: string
}

/** What the app sends to join any group. */
const ANY_GROUP = -1

/**
 * Times are spread so that groups and members don't all arrive at once: the second member of the
 * second group comes 0.2 + 1.37 + 1.83 = 3.4 hours after the start. Ids are given after
 * flattening, which keeps them unique across deals.
 */
const places = outlivesAccount<Place>('groupPlaces', () =>
  seededDeals()
    .flatMap(({ id, start_time, groups = [] }) =>
      groups.flatMap((members, group) =>
        members.map((user_id, turn) => ({
          activity_id: id,
          index: group + 1,
          user_id,
          time: hoursAfter(start_time, 0.2 + group * 1.37 + turn * 1.83),
        })),
      ),
    )
    .map((place, index) => ({ ...place, id: index + 1 })),
)

export const membersOf = ({ id }: Deal, index: number) => places.list({ activity_id: id, index })

/**
 * One place is enough to look for, since `joinGroup` refuses a second one in the same deal.
 */
export const placeOf = ({ id }: Deal, user: Pick<Account, 'id'> | undefined) =>
  user && places.first({ activity_id: id, user_id: user.id })

/**
 * Without `join_num` even an empty group counts as full.
 */
export const isFull = (deal: Deal, index: number) => membersOf(deal, index).length >= (deal.join_num ?? 0)

/** The numbers of its groups, also of those that nobody has joined yet, or that everybody has left. */
export function groupNumbers({ id, group_num = 0 }: Deal): number[] {
  // With a `group_num` of 2 and somebody in group 4, the numbers are 1 to 4, the empty group 3
  // included.
  const length = Math.max(group_num, ...places.list({ activity_id: id }).map(({ index }) => index))
  return Array.from({ length }, (_, place) => place + 1)
}

/**
 * Buyers are looked for first, because they keep their place in the full group and would otherwise
 * seem free to order again. Once their order is cancelled, they fall back to `inFullGroup`.
 */
export function standingOf(deal: Deal, user: Account | undefined): GroupStanding {
  if (user && buyersOf(deal).includes(user.id)) return GroupStanding.ordered
  const place = placeOf(deal, user)
  if (!place) return GroupStanding.outside
  return isFull(deal, place.index) ? GroupStanding.inFullGroup : GroupStanding.inOpenGroup
}

const stepsInOwnGroup: Partial<Record<GroupStanding, GroupStep>> = {
  [GroupStanding.inOpenGroup]: GroupStep.leave,
  [GroupStanding.inFullGroup]: GroupStep.order,
}

export function groupsOf(deal: Deal, viewer: Account | undefined): Whole<Group>[] {
  const own = placeOf(deal, viewer)
  // Whoever has a place can act in that group alone. After ordering, the table has no step for
  // them, so even their own group offers none.
  const stepIn = (index: number) => {
    if (own?.index === index) return stepsInOwnGroup[standingOf(deal, viewer)] ?? GroupStep.none
    return own || isFull(deal, index) ? GroupStep.none : GroupStep.join
  }
  return groupNumbers(deal).map((index) => ({
    index,
    status: stepIn(index),
    users: membersOf(deal, index).map(({ user_id, time }) => ({ ...personOf(user_id), time })),
  }))
}

/** The open group that needs the fewest people to be full, or a new one. */
function bestGroup(deal: Deal): number {
  // All groups of a deal need the same number, so the largest open one lacks the fewest. With
  // three needed and sizes 3, 1 and 2, group 3 is chosen; among equals, the lowest number wins.
  // The numbers have no gaps, so one more than their count is a free number.
  const numbers = groupNumbers(deal)
  const size = (index: number) => membersOf(deal, index).length
  const [fullest] = numbers.filter((index) => !isFull(deal, index)).sort((one, other) => size(other) - size(one))
  return fullest ?? numbers.length + 1
}

/**
 * Checks nothing itself, so the caller must know that the person has no place yet and that the
 * group has room.
 */
export function seat(deal: Deal, index: number, user_id: number): void {
  places.add({ activity_id: deal.id, index, user_id, time: moment() })
}

/**
 * `ANY_GROUP` skips the check of the number and passes the one for fullness, as no place carries
 * -1. The real group is picked last, when nothing can be refused any more.
 */
export function joinGroup(deal: Deal, index: number, account: Account): void {
  if (deal.activity_type !== PromotionType.groupBuy) refuse('该活动无需拼团')
  mustBeRunning(deal)
  if (placeOf(deal, account)) refuse('你已经在团里了')
  if (!stockLeft(deal)) refuse('该产品已售罄')
  if (index !== ANY_GROUP && !groupNumbers(deal).includes(index)) refuse('没有这个团')
  if (isFull(deal, index)) refuse('这个团已经满了')
  seat(deal, index === ANY_GROUP ? bestGroup(deal) : index, account.id)
}

/**
 * Somebody without a place is refused by the first comparison too, so `place` exists from there
 * on.
 */
export function leaveGroup(deal: Deal, index: number, account: Account): void {
  const place = placeOf(deal, account)
  if (place?.index !== index) refuse('你不在这个团里')
  if (isFull(deal, index)) refuse('已经成团，不能退出')
  places.remove(place)
}

// A full group stays full, for the sake of the others.
onAccountDeletion((user_id) => {
  for (const place of places.list({ user_id }))
    if (!isFull(findDeal(place.activity_id), place.index)) places.remove(place)
})
