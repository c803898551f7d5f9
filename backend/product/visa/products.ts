import { fileURLToPath } from 'node:url'
import type { Hono } from 'hono'
import type { VisaArea, VisaCard } from '../../../src/service/api/visa.ts'
import type * as api from '../../../src/service/MainService.ts'
import { NoticeSubject } from '../../../src/service/model/kinds.ts'
import { addAmounts, formatFixed } from '../../../src/util/money.ts'
import { type AnswerTo, type Endpoints, refuse, type Whole } from '../../base/endpoint.ts'
import { picture } from '../../base/picture.ts'
import { addPreview } from '../../base/previews.ts'
import { findRegion } from '../../base/regions.ts'
import { sendFile } from '../../base/sendFile.ts'
import { seedReviews } from '../../personal/review/index.ts'
import { reviewTalk } from '../../personal/review/talk.ts'
import { materialsFor } from './handedFiles.ts'
import { type Area, areas, notices } from './seed/areas.ts'
import { templateFiles } from './seed/materials.ts'
import { seededVisaReviews } from './seed/reviews.ts'
import { type Visa, visas } from './seed/visas.ts'

seedReviews('visa', seededVisaReviews)
addPreview(NoticeSubject.visa, (id) => visas.find((visa) => visa.id === id))
const talk = reviewTalk('visa')
const REVIEWS_ON_PAGE = 2

export const findVisa = (id: number): Visa => visas.find((visa) => visa.id === id) ?? refuse('该签证已下架')

export const priceOf = ({ consulateFee, serviceCharge }: Visa) => addAmounts(consulateFee, serviceCharge)

const areaCard = ({ id, title, pictures }: Area): Whole<VisaArea> => ({ id, title, cover_image: picture(pictures[0]) })

const visaCard = (visa: Visa): Whole<VisaCard> => ({
  id: visa.id,
  title: visa.title,
  sign_out_number: visa.workingDays,
  price: formatFixed(priceOf(visa)),
})

const bullets = (...lines: string[]) => `<ul>${lines.map((line) => `<li>${line}</li>`).join('')}</ul>`

function textsOf({ provinces, area, stay }: Visa) {
  const residence = provinces?.map((id) => findRegion(id)?.name).join('、')
  return {
    service_content: bullets(
      '专员一对一审核材料，缺什么当天告诉您',
      '代填申请表，代订行程单，代送使领馆',
      '含领馆签证费，出签后护照包邮寄回',
    ),
    scope_acceptance: residence
      ? `<p>长期居住在<b>${residence}</b>的申请人。户籍不在以上地区的，请另附居住证。</p>`
      : '<p><b>全国受理</b>，持中国大陆因私护照即可申请，不限户籍和居住地。</p>',
    details: bullets(
      `用于前往${area.title}旅游，每次最多停留${stay}天，不可在当地工作`,
      '材料审核通过后，如需护照原件，专员会与您联系',
      '是否出签、有效期和停留天数，以领馆签发为准',
    ),
  }
}

export const endpoints: Endpoints = {
  'GET /visa/area/list': ({ number, text, page }): AnswerTo<typeof api.getVisaAreaList> => {
    const word = text('title', '').trim().toUpperCase()
    const found = areas.filter(({ title, isHot }) => title.includes(word) && (isHot || !number('hot', 0)))
    return page(found, areaCard)
  },

  'GET /visa/area/details': ({ number }): AnswerTo<typeof api.getVisaAreaInfo> => {
    const area = areas.find(({ id }) => id === number('id')) ?? refuse('目的地不存在')
    const [tips = '', ...paragraphs] = notices[area.title] ?? []
    return {
      ...areaCard(area),
      details_image: area.pictures.map((name) => picture(name)),
      tips,
      details: paragraphs.map((paragraph) => `<p>${paragraph}</p>`).join(''),
    }
  },

  'GET /visa/list': ({ number, page }): AnswerTo<typeof api.getVisaPackageList> => {
    const province = number('regions_id', 0)
    return page(
      visas
        .filter(({ area }) => area.id === number('visa_area_id'))
        .filter(({ provinces }) => !province || !provinces || provinces.includes(province))
        .map(visaCard),
    )
  },

  'GET /visa/details': (call): AnswerTo<typeof api.getVisaPackageInfo> => {
    const visa = findVisa(call.number('id'))
    return {
      id: visa.id,
      title: visa.title,
      image: picture(visa.area.pictures[0]),
      sign_out_number: visa.workingDays,
      consulate_fees: formatFixed(visa.consulateFee),
      service_charge: formatFixed(visa.serviceCharge),
      validity_period: visa.validity,
      stay_length: `最多${visa.stay}天`,
      ...(visa.isNew ? { service_content: null, scope_acceptance: null, details: null } : textsOf(visa)),
      comments: talk.newest(call, visa.id, REVIEWS_ON_PAGE),
    }
  },

  'GET /visa/personnel/details': ({ number }): AnswerTo<typeof api.getVisaTypeInfo> => materialsFor(number('id')),

  'GET /visa/comment/evaluation_list': (call): AnswerTo<typeof api.getVisaEvaluationList> =>
    talk.reviews(call, call.number('visa_id')),
  'GET /visa/comment/list': (call): AnswerTo<typeof api.getVisaCommentList> =>
    talk.replies(call, call.number('comment_id')),
  'POST /visa/comment/save': (call) => talk.reply(call, call.number('comment_id')),
  'GET /visa/start/change': (call) => talk.toggleLike(call, call.number('comment_id')),
  'GET /visa/comment/delete': (call) => talk.remove(call, call.number('id')),
}

export function serveTemplates(server: Hono): void {
  server.get('/picture/template/:name', (context) => {
    const [, file] = Object.entries(templateFiles).find(([name]) => name === context.req.param('name')) ?? []
    if (!file) return context.notFound()
    return sendFile(context, fileURLToPath(new URL(`../../picture/visas/${file}`, import.meta.url)))
  })
}
