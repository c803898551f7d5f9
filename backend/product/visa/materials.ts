import type { Materials } from '../../../src/service/api/visa.ts'
import type * as api from '../../../src/service/MainService.ts'
import { FileType } from '../../../src/service/model/kinds.ts'
import { type OrderStage, stageOf } from '../../../src/service/model/orderStage.ts'
import { type AnswerTo, type Call, type Endpoints, readText, refuse, type Whole } from '../../base/endpoint.ts'
import { ownFile } from '../../personal/file/index.ts'
import type { Applicant } from './application.ts'
import { handedFiles, materialsFor } from './handedFiles.ts'
import { orderedVisa, visaOrders } from './order.ts'

const MOST_FILES = 9

/** The two lists of materials, each with the key under which a request names those to clear. */
const LISTS = [
  ['necessary_materials', 'necessary_material_ids'],
  ['supplementary_material', 'supplementary_material_ids'],
] as const

function applicantIn({ account, text, number }: Call, ...stages: OrderStage[]) {
  const order = visaOrders.own(account, text('order_number'))
  if (!stages.includes(stageOf(order))) refuse('当前订单状态不可操作')
  const applicant = order.details.applicants.find(({ id }) => id === number('user_info_id')) ?? refuse('申请人不存在')
  return { order, applicant }
}

/** Files are handed in between the payment and the staff's confirmation, and for the kind that the applicant has now. */
function whoHandsIn(call: Call): Applicant {
  const { applicant } = applicantIn(call, 'toConfirm')
  return applicant.vocation === call.number('visa_personnel_id') ? applicant : refuse('客户类型已变更，请重新进入')
}

function clear({ id, vocation }: Applicant, list: keyof Whole<Materials>, material_id: number): void {
  if (!materialsFor(vocation)[list].some(({ id }) => id === material_id)) refuse('该客户类型不需要这项材料')
  for (const file of handedFiles.list({ applicant_id: id, material_id })) handedFiles.remove(file)
}

function readFile(sent: unknown) {
  const { id, name, type, url }: Record<string, unknown> = Object(sent)
  const isPicture = type === FileType.picture
  return {
    material_id: Number(id),
    name: readText(name),
    type: isPicture ? FileType.picture : FileType.other,
    url: String(url),
  }
}

export const endpoints: Endpoints = {
  'POST /visa/order/file': (call): AnswerTo<typeof api.visaFileUpload> => {
    const applicant = whoHandsIn(call)
    for (const [list] of LISTS) {
      const files = [call.parameters[list] ?? []].flat().map(readFile)
      for (const { material_id } of files) clear(applicant, list, material_id)
      for (const file of files) {
        const place = { applicant_id: applicant.id, material_id: file.material_id }
        if (handedFiles.list(place).length >= MOST_FILES) refuse('已达到文件上传上限')
        handedFiles.add({ ...file, ...place, url: ownFile(call.account, file.url), user_id: call.account.id })
      }
    }
  },

  'POST /visa/material/clear': (call): AnswerTo<typeof api.visaFileClear> => {
    const applicant = whoHandsIn(call)
    for (const [list, key] of LISTS) for (const id of call.list(key)) clear(applicant, list, Number(id))
  },

  'POST /visa/change/personnel': (call): AnswerTo<typeof api.visaTypeSwitch> => {
    const { order, applicant } = applicantIn(call, 'unpaid', 'toConfirm')
    const vocation = call.number('visa_personnel_id')
    const applicants = order.details.applicants.map((one) => (one === applicant ? { ...one, vocation } : one))
    const changed = visaOrders.changeDetails(order, { applicants })
    // Refuses an unknown kind, which undoes the change.
    return { product_info: orderedVisa(changed) }
  },
}
