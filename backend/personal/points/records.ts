// The history of points and the deliveries.

import type { PointsOrder, PointsRecord, PointsReward, Shipment } from '../../../src/service/api/points.ts'
import type * as api from '../../../src/service/MainService.ts'
import { DeliveryKind, DeliveryStatus, RewardType } from '../../../src/service/model/kinds.ts'
import { type AnswerTo, type Endpoints, refuse, type Whole } from '../../base/endpoint.ts'
import type { Account } from '../../base/people.ts'
import { newestFirst } from '../../base/time.ts'
import { readDestination } from '../address/index.ts'
import type { KeptAddress } from '../address/seed/addresses.ts'
import type { Entry, Reward } from './seed/history.ts'
import { ledger, rewards } from './store.ts'

enum Operation {
  both = 0,
  earned = 1,
  spent = 2,
}
const ANY_STATUS = -1

const childrenOf = ({ id }: Entry | Reward) => rewards.list({ parent_id: id })

const holdsParcel = (reward: Reward): boolean =>
  reward.type === RewardType.posted || childrenOf(reward).some(holdsParcel)

const shipmentOf = ({ id, status, company_name, tracking_number }: Reward): Whole<Shipment> => ({
  id,
  status,
  company_name: company_name ?? null,
  tracking_number: tracking_number ?? null,
})

function describeChildren(
  parent: Entry | Reward,
  isListed: (reward: Reward) => boolean = () => true,
): Whole<PointsReward>[] {
  return childrenOf(parent)
    .filter(isListed)
    .map((reward) => ({
      ...shipmentOf(reward),
      reward_name: reward.name,
      reward_info: { show_name: reward.name },
      source: reward.type,
      child: reward.type === RewardType.pack ? describeChildren(reward, isListed) : null,
    }))
}

const operationOf = ({ amount }: Entry) => (amount < 0 ? Operation.spent : Operation.earned)

function describeEntry(entry: Entry): Whole<PointsRecord> {
  const { id, source, name, amount, after, created_at } = entry
  const order = rewards.find(id)
  return {
    ...(order ? shipmentOf(order) : { id, status: null, company_name: null, tracking_number: null }),
    type: order?.type ?? 0,
    source,
    show_name: name,
    operation_type: operationOf(entry),
    amount: Math.abs(amount),
    after,
    created_at,
    child: describeChildren(entry),
  }
}

/**
 * The id by which the app asks for a parcel's address. Once the parcel is sent, it stands for the copy that the parcel keeps
 * (`keepsAddresses`), which doesn't change with the address book.
 */
const addressIdOf = ({ id, status }: Reward, address: KeptAddress) =>
  status === DeliveryStatus.unsent ? address.id : -id

const describeOrder = (order: Reward): Whole<PointsOrder> => ({
  ...shipmentOf(order),
  type: order.type,
  show_name: order.name,
  reward_info: { show_name: order.name },
  integral: order.cost,
  created_at: order.created_at,
  address_id: order.address ? addressIdOf(order, order.address) : null,
  // The app shows a parcel for each part here, so parts that don't come by post are left out.
  child: describeChildren(order, holdsParcel),
})

function kindOf({ prize_id, parent_id }: Reward): DeliveryKind | undefined {
  if (prize_id) return DeliveryKind.prizes
  return parent_id ? undefined : DeliveryKind.goods
}

const ownReward = ({ id: user_id }: Account, id: number) => rewards.first({ id, user_id }) ?? refuse('没有这条记录')

export const endpoints: Endpoints = {
  'GET /integral/list': ({ account, number, page }): AnswerTo<typeof api.getExchangeRecord> => {
    const wanted = number('operation_type', Operation.both)
    const entries = ledger.list({ user_id: account.id }).filter((one) => !wanted || operationOf(one) === wanted)
    return page(newestFirst(entries), describeEntry)
  },

  'GET /points/orders': ({ account, number, page }): AnswerTo<typeof api.getCategoryExpress> => {
    const status = number('status', ANY_STATUS)
    const orders = rewards
      .list({ user_id: account.id, ...(status !== ANY_STATUS && { status }) })
      .filter((reward) => kindOf(reward) === number('type'))
    const { result: data, total } = page(newestFirst(orders), describeOrder)
    return { data, total }
  },

  'GET /points/verify': ({ account, number }) => {
    const parcel = ownReward(account, number('id'))
    if (parcel.status !== DeliveryStatus.sent) refuse('包裹不在运送途中')
    rewards.change(parcel, { status: DeliveryStatus.received })
  },

  'POST /points/lottery/address': (call) => {
    const address = readDestination(call)
    const prizes = call.list('ids').map((id) => ownReward(call.account, Number(id)))
    for (const prize of prizes.filter(({ prize_id, type }) => prize_id && type === RewardType.posted)) {
      if (prize.status !== DeliveryStatus.unsent) refuse('奖品已经寄出，不能更换地址')
      rewards.change(prize, { address })
    }
  },
}
