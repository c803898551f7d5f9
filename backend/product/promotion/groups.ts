import type { Group } from '../../../src/service/api/promotion.ts'
import { GroupStanding, GroupStep, PromotionType } from '../../../src/service/model/kinds.ts'
import { onAccountDeletion, outlivesAccount } from '../../base/belongings.ts'
import { refuse, type Whole } from '../../base/endpoint.ts'
import { type Account, personOf } from '../../base/people.ts'
import { mustBeRunning } from '../../base/period.ts'
import { moment } from '../../base/time.ts'
import { buyersOf, findActivity, stockLeft } from './offers.ts'
import { seededActivities } from './seed/activities.ts'
import { type Activity, hoursAfter } from './seed/plan.ts'

/** Somebody's place in a group. */
interface Place {
  readonly id: number
  readonly activity_id: number
  /** The group's number, from 1. */
  readonly index: number
  readonly user_id: number
  readonly time: string
}

/** What the app sends to join any group. */
const ANY_GROUP = -1

const places = outlivesAccount<Place>('groupPlaces', () =>
  seededActivities()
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

export const membersOf = ({ id }: Activity, index: number) => places.list({ activity_id: id, index })

export const placeOf = ({ id }: Activity, user: Pick<Account, 'id'> | undefined) =>
  user && places.first({ activity_id: id, user_id: user.id })

export const isFull = (activity: Activity, index: number) =>
  membersOf(activity, index).length >= (activity.join_num ?? 0)

/** The numbers of its groups, also of those that nobody has joined yet, or that everybody has left. */
export function groupNumbers({ id, group_num = 0 }: Activity): number[] {
  const length = Math.max(group_num, ...places.list({ activity_id: id }).map(({ index }) => index))
  return Array.from({ length }, (_, place) => place + 1)
}

export function standingOf(activity: Activity, user: Account | undefined): GroupStanding {
  if (user && buyersOf(activity).includes(user.id)) return GroupStanding.ordered
  const place = placeOf(activity, user)
  if (!place) return GroupStanding.outside
  return isFull(activity, place.index) ? GroupStanding.inFullGroup : GroupStanding.inOpenGroup
}

const stepsInOwnGroup: Partial<Record<GroupStanding, GroupStep>> = {
  [GroupStanding.inOpenGroup]: GroupStep.leave,
  [GroupStanding.inFullGroup]: GroupStep.order,
}

export function groupsOf(activity: Activity, viewer: Account | undefined): Whole<Group>[] {
  const own = placeOf(activity, viewer)
  const stepIn = (index: number) => {
    if (own?.index === index) return stepsInOwnGroup[standingOf(activity, viewer)] ?? GroupStep.none
    return own || isFull(activity, index) ? GroupStep.none : GroupStep.join
  }
  return groupNumbers(activity).map((index) => ({
    index,
    status: stepIn(index),
    users: membersOf(activity, index).map(({ user_id, time }) => ({ ...personOf(user_id), time })),
  }))
}

/** The open group that needs the fewest people to be full, or a new one. */
function bestGroup(activity: Activity): number {
  const numbers = groupNumbers(activity)
  const size = (index: number) => membersOf(activity, index).length
  const [fullest] = numbers.filter((index) => !isFull(activity, index)).sort((one, other) => size(other) - size(one))
  return fullest ?? numbers.length + 1
}

export function seat(activity: Activity, index: number, user_id: number): void {
  places.add({ activity_id: activity.id, index, user_id, time: moment() })
}

export function joinGroup(activity: Activity, index: number, account: Account): void {
  if (activity.activity_type !== PromotionType.groupBuy) refuse('该活动无需拼团')
  mustBeRunning(activity)
  if (placeOf(activity, account)) refuse('你已经在团里了')
  if (!stockLeft(activity)) refuse('该产品已售罄')
  if (index !== ANY_GROUP && !groupNumbers(activity).includes(index)) refuse('没有这个团')
  if (isFull(activity, index)) refuse('这个团已经满了')
  seat(activity, index === ANY_GROUP ? bestGroup(activity) : index, account.id)
}

export function leaveGroup(activity: Activity, index: number, account: Account): void {
  const place = placeOf(activity, account)
  if (place?.index !== index) refuse('你不在这个团里')
  if (isFull(activity, index)) refuse('已经成团，不能退出')
  places.remove(place)
}

// A full group stays full, for the sake of the others.
onAccountDeletion((user_id) => {
  for (const place of places.list({ user_id }))
    if (!isFull(findActivity(place.activity_id), place.index)) places.remove(place)
})
