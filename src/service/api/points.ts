import { WITH_TOKEN, WRITES } from '../connection/BaseService'
import { main } from '../connection/main'
import { type States, seeStates } from '../connection/seeStates'
import type { DeliveryKind } from '../model/kinds'
import { PAGE_SIZE, type Paged } from './common'

export interface PointsTask {
  id: number
  /** "$c" stands for `curr`, "$m" for `t_count`. */
  name?: string
  /** How often the user has done it, and how often they must for one reward. */
  curr?: number
  t_count?: number
  /** 1: its reward is waiting. */
  comp?: number
  /** Rewards claimed so far. */
  rc?: number
  /** 1: its reward was collected. A daily task begins anew at midnight, any other is done for good. */
  get?: number
  /** A `TaskKind`. */
  t_type?: number
  /** The reward in words. */
  r_name?: string
  details?: string
}

/** `type1` are the tasks for newcomers, `type2` the daily ones. */
export const getTaskList = () =>
  main.get<{ type1?: PointsTask[]; type2?: PointsTask[] }>('/task/user_task_list', { type: 0 }, WITH_TOKEN)

/** `state` 1: tasks with a reward to collect, 2: tasks still to be done. */
export const getBeforeFiveTaskList = ({ state, limit = 5 }: { state: 1 | 2; limit?: number }) =>
  main.get<{ list?: PointsTask[] }>('/task/user_state_task_list', { type: 0, state, limit }, WITH_TOKEN)

/**
 * Has the back end count anew what the user has done. It isn't marked as a write: nothing changes that other pages
 * show.
 */
export const refreshTaskList = () => main.get('/task/refresh_task', {}, WITH_TOKEN)

/** Collects the reward of a finished task. */
export const drawDownTaskRewards = (parameters: { id: number }) => main.get('/task/reward_task', parameters, WRITES)

/** The categories of the points mall. */
export const getPointsShoppingTitles = () =>
  main.get<Paged<{ id: number; name: string }>>('/points/pagings', { page: 1, page_size: PAGE_SIZE }, WITH_TOKEN)

export interface PointsGoodsCard {
  id: number
  cover?: string
  name?: string
  /** The full price. */
  points?: number
}

export interface PointsGoods extends PointsGoodsCard {
  images?: string[]
  /** HTML. */
  details?: string | null
  /** A `RewardType`. */
  type?: number
  /** The lower price, where `discount_type` is 1. */
  discount?: number
  discount_type?: number
  /** 0: the discount holds only between its two times. */
  discount_time_type?: number
  discount_start_time?: string | null
  discount_end_time?: string | null
  /** 1: it can be exchanged at any time, else between the two times. */
  conversion_time_type?: number | string
  conversion_start_time?: string | null
  conversion_end_time?: string | null
  /** How many there were, and how many of them are gone. */
  inventory?: number
  received?: number
  /** How often one user may exchange it, and how often this one has. */
  exchange?: number
  order_num?: number
}

/** The goods of one category, to be had for points. */
export const getCategoryGoods = (parameters: { page: number; paging_id: number }) =>
  main.get<Paged<PointsGoodsCard>>('/points/list', { ...parameters, page_size: PAGE_SIZE }, WITH_TOKEN)

/** Goods of the points mall; those of the shop are in `goodsInfo`. */
export const getGoodsDetails = (parameters: { id: number }) =>
  main.get<PointsGoods>('/points/details', parameters, WITH_TOKEN)

export type Exchange = {
  id: number
  address_id?: number
  remarks: string
  /** What the form showed. If the price or the address has changed since, the back end refuses the exchange. */
  shown_points: number
  shown_address?: string
}

export const pointsExchange = (parameters: Exchange) => main.post('/points/exchange', parameters, WRITES)

/** How far something has come on its way to the user. */
export interface Shipment {
  /** Orders, rewards and records are numbered together: `confirmReceive` takes the id of any. */
  id: number
  /** A `DeliveryStatus`. */
  status?: number | null
  company_name?: string | null
  tracking_number?: string | null
}

/**
 * The list of records and that of deliveries show the same parcels. Once one of them shows that the staff has sent a
 * parcel, the other is read again.
 */
const statesOf = ({ id, status, child }: Shipment & { child?: PointsReward[] | null }): States[] => [
  { [`parcel ${id}`]: status ?? 0 },
  ...(child ?? []).flatMap(statesOf),
]

/** A prize of a draw, or a part of a pack. */
export interface PointsReward extends Shipment {
  /** Its name: here in the list of records, and in `reward_info` in that of deliveries. */
  reward_name?: string | null
  reward_info?: { show_name?: string }
  /** A `RewardType`. */
  source?: number
  child?: PointsReward[] | null
}

export interface PointsRecord extends Shipment {
  /** A `PointsSource`. */
  source?: number
  show_name?: string | null
  /** 2 spent, else earned. */
  operation_type?: number
  amount?: number
  /** The balance that it left. */
  after?: number | null
  created_at?: string
  /** A `RewardType`. */
  type?: number
  child?: PointsReward[]
}

/** How points were earned and spent; `operation_type`: 0 both, 1 earned, 2 spent. */
export const getExchangeRecord = (parameters: { page: number; operation_type: 0 | 1 | 2 }) =>
  seeStates(
    main.get<Paged<PointsRecord>>('/integral/list', { ...parameters, page_size: PAGE_SIZE }, WITH_TOKEN),
    (data) => data?.result?.flatMap(statesOf) ?? [],
  )

export type DeliveryQuery = {
  page?: number
  /** -1 all, 0 to be sent, 1 on the way, 2 received. */
  status: -1 | 0 | 1 | 2
  type: DeliveryKind
}

export interface PointsOrder extends Shipment {
  /** A `RewardType`. */
  type?: number
  /** Its name: a prize has it here, exchanged goods have it in `reward_info`. */
  show_name?: string
  reward_info?: { show_name?: string }
  /** The points that it cost. */
  integral?: number
  created_at?: string
  address_id?: number | null
  child?: PointsReward[]
}

/** What is sent to the user. */
export const getCategoryExpress = ({ page = 1, ...parameters }: DeliveryQuery) =>
  seeStates(
    main.get<{ total: number; data: PointsOrder[] }>(
      '/points/orders',
      { page, page_size: PAGE_SIZE, ...parameters },
      WITH_TOKEN,
    ),
    (orders) => orders?.data?.flatMap(statesOf) ?? [],
  )

/** The user says that the delivery has arrived. */
export const confirmReceive = (parameters: { id: number }) => main.get('/points/verify', parameters, WRITES)

// The lucky draw.

export interface DrawDetails {
  /** In the order of the wheel's sectors. */
  prize?: { id: number; name?: string; title?: string }[]
  /** The latest winners. */
  order?: { lottery_prize_id: number; phone?: string; prize_name?: string }[]
  /** What one draw costs. */
  integral?: number
  user_info?: { integral?: number }
  /** How many draws a user has each day, and how many of them are left. */
  quantity?: number
  auth_quantity?: number
  /** The picture of the wheel. */
  background_image?: string | null
  activity_start_time?: string
  activity_end_time?: string
}

export interface DrawnPrize {
  icon?: string
  prize_name?: string
}

export interface DrawResult {
  /** 1: the prizes aren't known yet, ask again. 0: here they are. */
  retry: number
  list?: DrawnPrize[]
  /** Where the wheel stops. */
  last_prize_id?: number | null
}

export const getPointsDrawType = () =>
  main.get<{ result?: { id: number; name?: string }[] }>('/points/lottery/list', {}, WITH_TOKEN)

export const getPointsDrawDetail = (parameters: { id: number }) =>
  main.get<DrawDetails>('/points/lottery/details', parameters, WITH_TOKEN)

export const getPointsDrawRule = (parameters: { id: number }) =>
  main.get<{ rule?: string }>('/points/lottery/rule', parameters, WITH_TOKEN)

/** Draws once or ten times. `quantity` here is the draws that are left. */
export const sendPointsDrawPrize = (parameters: { lottery_id: number; num: 1 | 10 }) =>
  main.get<{ quantity: number; identification: number }>('/points/lottery/prize', parameters, WRITES)

export const getPointsDrawPrizeResult = (parameters: { identification: number }) =>
  main.get<DrawResult>('/points/lottery/result', parameters, WITH_TOKEN)

/** What the user has won. */
export const getWinningRecordList = (parameters: { page: number }) =>
  main.get<Paged<{ id: number; name?: string; created_at?: string }>>(
    '/points/lottery/orders',
    { ...parameters, page_size: PAGE_SIZE },
    WITH_TOKEN,
  )

/** Says where the prizes are to be sent. */
export const pointsDrawUpdateAddress = (parameters: { ids: number[]; address_id: number }) =>
  main.post('/points/lottery/address', parameters, WRITES)
