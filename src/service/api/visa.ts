import { WITH_TOKEN } from '../BaseService'
import { main } from '../main'
import { PAGE_SIZE, type Paged, startPayment } from './common'
import type { ProductReview, ReviewReply } from './review'

export type VisaAreaQuery = { page?: number; pageSize?: number; title?: string; hot?: 0 | 1 }

export const getVisaAreaList = ({ page = 1, pageSize = PAGE_SIZE, title = '', hot = 0 }: VisaAreaQuery = {}) =>
  main.get('/visa/area/list', { page, page_size: pageSize, title, hot })

export const getVisaAreaInfo = (parameters: { id: number }) => main.get('/visa/area/details', parameters)

/** `regions_id` is the province where the traveller lives. */
export const getVisaPackageList = (parameters: { page: number; regions_id: number; visa_area_id: number }) =>
  main.get('/visa/list', { ...parameters, page_size: PAGE_SIZE, type: 1 })

export const getVisaPackageInfo = (parameters: { id: number }) => main.get('/visa/details', parameters, WITH_TOKEN)

/** The kinds of applicants: each brings materials of its own. */
export const getVisaTypeList = () =>
  main.get<{ id: number; name: string }[]>('/visa/personnel/list', { page: 1, page_size: 100 }, WITH_TOKEN)

export const getVisaTypeInfo = (parameters: { id: number }) => main.get('/visa/personnel/details', parameters)

export type VisaOrder = {
  visa_id: number
  /** Like "2024-05-01". */
  start_date: string
  /** The ids of the travellers. */
  user_info_ids: number[]
  /** The contact. */
  user_name: string
  mobile: string
  email: string
  remark: string
  pay_config_id: number
}

export const visaToPay = (order: VisaOrder) => startPayment('/visa/pay', order)

export type Applicant = {
  order_number: string
  user_info_id: number
  /** The kind of applicant. */
  visa_personnel_id: number
}

export interface MaterialFile {
  /** The material that the file belongs to. */
  id: number
  name: string
  /** 1 a picture, 2 another file. */
  type?: 1 | 2
  url: string
  path?: string
  isFile?: boolean
}

/** Both lists replace what the applicant had. */
export const visaFileUpload = (
  parameters: Applicant & { necessary_materials: MaterialFile[]; supplementary_material: MaterialFile[] },
) => main.post('/visa/order/file', parameters, WITH_TOKEN)

export const visaFileClear = (
  parameters: Applicant & { necessary_material_ids: number[]; supplementary_material_ids: number[] },
) => main.post('/visa/material/clear', parameters, WITH_TOKEN)

export const visaTypeSwitch = (parameters: Applicant) => main.post('/visa/change/personnel', parameters, WITH_TOKEN)

export const getVisaEvaluationList = (parameters: { visa_id: number; page: number }) =>
  main.get<Paged<ProductReview>>('/visa/comment/evaluation_list', { ...parameters, page_size: PAGE_SIZE }, WITH_TOKEN)

/** The replies to a review. */
export const getVisaCommentList = (parameters: { visa_id: number; comment_id: number; page: number }) =>
  main.get<Paged<ReviewReply>>('/visa/comment/list', { ...parameters, page_size: 100 }, WITH_TOKEN)

export type VisaReply = { visa_id: number; comment_id: number; ref_comment_id?: number; content: string }

/** Without a reply to answer, it answers the review itself. */
export const visaComment = ({ comment_id, ref_comment_id = comment_id, ...parameters }: VisaReply) =>
  main.post('/visa/comment/save', { ...parameters, comment_id, ref_comment_id }, WITH_TOKEN)

export const visaCommentStar = (parameters: { comment_id: number }) =>
  main.get('/visa/start/change', parameters, WITH_TOKEN)

export const visaCommentDelete = (parameters: { id: number }) =>
  main.get('/visa/comment/delete', parameters, WITH_TOKEN)
