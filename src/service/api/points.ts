import { WITH_TOKEN } from '../BaseService'
import { main } from '../main'
import { PAGE_SIZE, type Paged } from './common'

export interface SignInDay {
  id: number
  name: string
  icon?: string
  /** The reward of the day. */
  show_name: string
}

export interface SignConfig {
  /** The user's points. */
  integral?: number
  /** Days signed in without a gap. */
  day_num?: number
  today_is_sign_in?: boolean
  data: SignInDay[]
}

export const getSignConfig = () => main.get<SignConfig>('/signIn/getConfig', {}, WITH_TOKEN)

export const pointsSign = () => main.post('/signIn/check', {}, WITH_TOKEN)

export const getTaskList = () => main.get('/task/user_task_list', { type: 0 }, WITH_TOKEN)

export const getBeforeFiveTaskList = ({ state, limit = 5 }: { state: number; limit?: number }) =>
  main.get('/task/user_state_task_list', { type: 0, state, limit }, WITH_TOKEN)

export const refreshTaskList = () => main.get('/task/refresh_task', {}, WITH_TOKEN)

/** Collects the reward of a finished task. */
export const drawDownTaskRewards = (parameters: { id: number }) => main.get('/task/reward_task', parameters, WITH_TOKEN)

/** The categories of the points mall. */
export const getPointsShoppingTitles = () =>
  main.get<Paged<{ id: number; name: string }>>('/points/pagings', { page: 1, page_size: PAGE_SIZE }, WITH_TOKEN)

/** The goods of one category, to be had for points. */
export const getCategoryGoods = (parameters: { page: number; paging_id: number }) =>
  main.get('/points/list', { ...parameters, page_size: PAGE_SIZE }, WITH_TOKEN)

/** Goods of the points mall; those of the shop are in `goodsInfo`. */
export const getGoodsDetails = (parameters: { id: number }) => main.get('/points/details', parameters, WITH_TOKEN)

export const pointsExchange = (parameters: { id: number; address_id?: number; remarks: string }) =>
  main.post('/points/exchange', parameters, WITH_TOKEN)

/** How points were earned and spent; `operation_type`: 0 both, 1 earned, 2 spent. */
export const getExchangeRecord = (parameters: { page: number; operation_type: 0 | 1 | 2 }) =>
  main.get('/integral/list', { ...parameters, page_size: PAGE_SIZE }, WITH_TOKEN)

export type DeliveryQuery = {
  page?: number
  /** -1 all, 0 to be sent, 1 on the way, 2 received. */
  status: -1 | 0 | 1 | 2
  /** 1 exchanged goods, 2 prizes. */
  type: 1 | 2
}

/** What is sent to the user. */
export const getCategoryExpress = ({ page = 1, ...parameters }: DeliveryQuery) =>
  main.get('/points/orders', { page, page_size: PAGE_SIZE, ...parameters }, WITH_TOKEN)

/** The delivery has arrived. */
export const confirmReceive = (parameters: { id: number }) => main.get('/points/verify', parameters, WITH_TOKEN)

// The lucky draw.

export const getPointsDrawType = () => main.get('/points/lottery/list', {}, WITH_TOKEN)

export const getPointsDrawDetail = (parameters: { id: number }) =>
  main.get('/points/lottery/details', parameters, WITH_TOKEN)

export const getPointsDrawRule = (parameters: { id: number }) =>
  main.get<{ rule?: string }>('/points/lottery/rule', parameters, WITH_TOKEN)

/** Draws once or ten times. */
export const sendPointsDrawPrize = (parameters: { lottery_id: number; num: 1 | 10; address_id?: number }) =>
  main.get<{ quantity: number; identification: number }>('/points/lottery/prize', parameters, WITH_TOKEN)

export const getPointsDrawPrizeResult = (parameters: { identification: number }) =>
  main.get('/points/lottery/result', parameters, WITH_TOKEN)

/** What the user has won. */
export const getWinningRecordList = (parameters: { page: number }) =>
  main.get('/points/lottery/orders', { ...parameters, page_size: PAGE_SIZE }, WITH_TOKEN)

/** Says where prizes are sent. */
export const pointsDrawUpdateAddress = (parameters: { ids: number[]; address_id: number }) =>
  main.post('/points/lottery/address', parameters, WITH_TOKEN)
