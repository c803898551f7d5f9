import { FOLLOWS_UP, WITH_TOKEN, WRITES } from '../connection/BaseService'
import { main } from '../connection/main'
import { type States, seeStates } from '../connection/seeStates'
import type { CustomTripType } from '../model/kinds'
import type { OrderedFact, PaymentStart, PayStart } from './common'

/** On the home page of custom trips, the tab that lists the user's own. */
export const CUSTOM_ORDERS_TAB = 1

export const getCustomTravelTextIntroduce = (parameters: { tag: 'PersonalCustom' | 'TeamCustom' }) =>
  main.get<{ content?: string }>('/text_manage/info', parameters, WITH_TOKEN)

export type CustomTripRequest = {
  type: CustomTripType
  /** Where it starts: the province and the city. */
  provinces_id: number
  areas_id: number
  /** The ids of the destinations. */
  area_ids: number[]
  /** Texts like "2024-05-01". */
  play_start_date: string
  play_end_date: string
  adult_num: number
  child_num: number
  /** The digits as typed. */
  budget: string | number
  /** The ids of the services. */
  tags: number[]
  contact_person: string
  mobile: string
  /** The WeChat account. */
  wx: string
  company_name: string
  company_email: string
  remark: string
}

export const customTravelApply = (parameters: CustomTripRequest) => main.post('/custom/apply', parameters, WRITES)

export interface CustomOrder {
  id: number
  /** What the requests about its refund call `order_id`. */
  order_number?: string | number
  type?: CustomTripType
  /** A `CustomTripStatus`, or another number while the trip is under way. */
  status?: number
  /** 2: it wasn't ordered online. For a refund the user must ask customer service. */
  online?: number
  play_start_date?: string
  /** How many days it takes. */
  day?: number
  info?: {
    provinces_name?: string
    areas_name?: string
    play_start_date?: string
    day?: number
    adult_num?: number
    child_num?: number
    budget?: string | number
  }
  total_price?: string | number
  discount?: string | number
  discounted_price?: string | number
  lines?: OrderedFact[]
  contact_person?: string
  mobile?: string
  wx?: string | null
  company_name?: string | null
  company_email?: string | null
  remark?: string | null
  created_at?: string
  /** When it was planned, accepted and paid. */
  project_time?: string | null
  verify_time?: string | null
  payment_time?: string | null
}

const stateOfTrip = ({ id, status = 0 }: CustomOrder): States => ({ [`trip ${id}`]: status })

/** `status`: 0 all, 2 to be agreed to, 3 to be paid, 4 to come, 5 done, 6 with a refund. */
export const getCustomTravelList = (parameters: { status: number }) =>
  seeStates(
    main.get<{ result?: CustomOrder[] }>('/custom/lists', parameters, WITH_TOKEN),
    (data) => data?.result?.map(stateOfTrip) ?? [],
  )

/**
 * The list of all orders has other names for a trip's states, so `seeStates` can't tell whether that list is up to
 * date. To be safe, the first look at a trip has it loaded again (`firstCounts`).
 */
export const getCustomOrderDetail = (parameters: { id: number }) =>
  seeStates(
    main.get<CustomOrder>('/custom/details', parameters, WITH_TOKEN),
    (trip) => (trip ? [stateOfTrip(trip)] : []),
    { firstCounts: true },
  )

export const getCustomPlanDetails = (parameters: { id: number }) =>
  main.get<{ planning_details?: string }>('/custom/planning_details', parameters, WITH_TOKEN)

/** The user agrees to the plan. */
export const verifyCustomOrderPlan = (parameters: { id: number }) => main.get('/custom/verify', parameters, WRITES)

export const payCustomOrder = (parameters: { id: number } & PayStart) =>
  main.post<PaymentStart>('/custom/pay', parameters, FOLLOWS_UP)

export const cancelCustomOrder = (parameters: { id: number }) => main.get('/custom/cancel', parameters, FOLLOWS_UP)

export const deleteCustomOrder = (parameters: { id: number }) => main.get('/custom/delete', parameters, FOLLOWS_UP)
