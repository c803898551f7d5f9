import { FOLLOWS_UP, WITH_TOKEN, WRITES } from '../connection/BaseService'
import { main } from '../connection/main'
import type { FileType } from '../model/kinds'
import { PAGE_SIZE, type Paged, type PayStart, startPayment, type ToggleParameters } from './common'
import type { ProductReview, ReviewReply } from './review'

/** A country or region that asks for a visa. */
export interface VisaArea {
  id: number
  title?: string
  cover_image?: string
}

export interface VisaAreaInfo extends VisaArea {
  details_image?: string[]
  /** Its notice: in one line, and whole as HTML. */
  tips?: string
  details?: string
}

export type VisaAreaQuery = { page?: number; pageSize?: number; title?: string; hot?: 0 | 1 }

export const getVisaAreaList = ({ page = 1, pageSize = PAGE_SIZE, title = '', hot = 0 }: VisaAreaQuery = {}) =>
  main.get<Paged<VisaArea>>('/visa/area/list', { page, page_size: pageSize, title, hot })

export const getVisaAreaInfo = (parameters: { id: number }) => main.get<VisaAreaInfo>('/visa/area/details', parameters)

export interface VisaCard {
  id: number
  title?: string
  /** The working days until it is issued. */
  sign_out_number?: number
  price?: string | number
}

/** `regions_id` is the province where the traveller lives. */
export const getVisaPackageList = (parameters: { page: number; regions_id: number; visa_area_id: number }) =>
  main.get<Paged<VisaCard>>('/visa/list', { ...parameters, page_size: PAGE_SIZE, type: 1 })

export interface VisaProduct extends Omit<VisaCard, 'price'> {
  image?: string
  /** Both are for one person. */
  consulate_fees?: string
  service_charge?: string
  validity_period?: string
  stay_length?: string
  /** These three are HTML. */
  service_content?: string | null
  scope_acceptance?: string | null
  details?: string | null
  comments?: ProductReview[]
}

export const getVisaPackageInfo = (parameters: { id: number }) =>
  main.get<VisaProduct>('/visa/details', parameters, WITH_TOKEN)

/** The kinds of applicants: each brings materials of its own. */
export const getVisaTypeList = () =>
  main.get<{ id: number; name: string }[]>('/visa/personnel/list', { page: 1, page_size: 100 }, WITH_TOKEN)

export interface MaterialTemplate {
  type: FileType
  url: string
  name?: string
}

/** A document that applicants bring. */
export interface Material {
  id: number
  name?: string
  cover_image?: string
  /** What it must look like, as HTML. */
  details_description?: string
  /** The addresses of its example pictures, as the text of a JSON list. */
  material_sample?: string | null
  material_document_template?: MaterialTemplate[]
  /** In an order: what the applicant has handed in. */
  user_materials?: Omit<MaterialFile, 'path' | 'isFile'>[]
}

export interface Materials {
  necessary_materials?: Material[]
  supplementary_material?: Material[]
}

export const getVisaTypeInfo = (parameters: { id: number }) =>
  main.get<Materials>('/visa/personnel/details', parameters)

export type VisaOrder = PayStart & {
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
}

export const visaToPay = (order: VisaOrder) => startPayment('/visa/pay', order)

/** A traveller in an order. The `id` is the order's own, not the traveller's. */
export interface ApplicantEntry {
  id: number
  name?: string
  personnel_info?: Materials & { personnel_id?: number; name?: string }
}

/** A visa's keys in the `product_info` of its order. */
export interface OrderedVisa {
  visa_info?: Partial<Pick<VisaCard, 'id' | 'title' | 'sign_out_number'>>
  user_info?: ApplicantEntry[]
  /** The contact, and when the visa was issued. */
  parameters?: { user_name?: string; mobile?: string; email?: string; complete_time?: string | null }
}

export type Applicant = {
  order_number: string
  /** The `id` of an `ApplicantEntry`. */
  user_info_id: number
  /** The kind of applicant. */
  visa_personnel_id: number
}

export interface MaterialFile {
  /** The material that the file belongs to. */
  id: number
  name: string
  type?: FileType
  /** Empty until it is uploaded. */
  url: string
  /** Of a file that was just chosen: where the phone has it. */
  path?: string
  isFile?: boolean
}

/** Replaces the files of the materials that it names, and leaves all others. */
export const visaFileUpload = (
  parameters: Applicant & { necessary_materials: MaterialFile[]; supplementary_material: MaterialFile[] },
) => main.post('/visa/order/file', parameters, WRITES)

export const visaFileClear = (
  parameters: Applicant & { necessary_material_ids: number[]; supplementary_material_ids: number[] },
) => main.post('/visa/material/clear', parameters, FOLLOWS_UP)

export const visaTypeSwitch = (parameters: Applicant) =>
  main.post<{ product_info: OrderedVisa }>('/visa/change/personnel', parameters, WRITES)

export const getVisaEvaluationList = (parameters: { visa_id: number; page: number }) =>
  main.get<Paged<ProductReview>>('/visa/comment/evaluation_list', { ...parameters, page_size: PAGE_SIZE }, WITH_TOKEN)

/** The replies to a review. */
export const getVisaCommentList = (parameters: { visa_id: number; comment_id: number; page: number }) =>
  main.get<Paged<ReviewReply>>('/visa/comment/list', { ...parameters, page_size: 100 }, WITH_TOKEN)

export type VisaReply = { visa_id: number; comment_id: number; ref_comment_id?: number; content: string }

/** Answers a reply, or without `ref_comment_id` the review itself. */
export const visaComment = ({ comment_id, ref_comment_id = comment_id, ...parameters }: VisaReply) =>
  main.post('/visa/comment/save', { ...parameters, comment_id, ref_comment_id }, WRITES)

export const visaCommentStar = (parameters: ToggleParameters<{ comment_id: number }>) =>
  main.get('/visa/start/change', parameters, WRITES)

export const visaCommentDelete = (parameters: { id: number }) =>
  main.get('/visa/comment/delete', parameters, FOLLOWS_UP)
