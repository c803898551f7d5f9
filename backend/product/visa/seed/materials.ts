import type { Material, MaterialTemplate } from '../../../../src/service/api/visa.ts'
import { FileType } from '../../../../src/service/model/kinds.ts'
import type { Whole } from '../../../base/endpoint.ts'
import { icon } from '../../../base/icon.ts'
import { photo, picture } from '../../../base/picture.ts'
import type { PictureName } from '../../../base/pictureNames.ts'

/** The files beside the pictures of the visas, by the names under which people download them. */
export const templateFiles = {
  '签证申请表.pdf': 'template-application-form.pdf',
  '在职证明.pdf': 'template-employment-letter.pdf',
}

export const templateOf = (name: keyof typeof templateFiles) =>
  ({
    type: FileType.other,
    name,
    url: `/picture/template/${encodeURIComponent(name)}`,
  }) satisfies Whole<MaterialTemplate>

interface Particulars {
  rules: string[]
  samples?: PictureName[]
  templates?: Whole<MaterialTemplate>[]
}

const material = (
  id: number,
  name: string,
  cover_image: string,
  { rules, samples, templates = [] }: Particulars,
): Whole<Material> => ({
  id,
  name,
  cover_image,
  details_description: `<ol>${rules.map((rule) => `<li>${rule}</li>`).join('')}</ol>`,
  material_sample: JSON.stringify(samples?.map(photo) ?? null),
  material_document_template: templates,
  user_materials: [],
})

const passport = material(11, '护照首页', picture('material-passport'), {
  rules: ['有效期在六个月以上，至少有两页空白页', '四角完整，文字清晰，没有反光'],
  samples: ['sample-passport'],
})
const portrait = material(12, '白底证件照', picture('material-photo'), {
  rules: ['六个月内拍摄，35 × 45 毫米', '露出额头和双耳，不戴眼镜，不要美颜'],
  samples: ['sample-photo'],
})
const identityCard = material(13, '身份证正反面', picture('material-identity-card'), {
  rules: ['须在有效期内，正反两面都要上传'],
  samples: ['sample-identity-card'],
})
export const applicationForm = material(14, '签证申请表', picture('material-application-form'), {
  rules: ['下载模板，如实填写每一项', '末页由本人签名，未成年人由监护人代签'],
  samples: ['sample-application-form'],
  templates: [
    templateOf('签证申请表.pdf'),
    { type: FileType.picture, name: '签证申请表（图片）', url: picture('template-application-form') },
  ],
})
const employment = material(15, '在职证明', picture('material-employment-letter'), {
  rules: ['用单位抬头纸打印，加盖公章', '写明职位、收入和准假日期'],
  samples: ['sample-employment-letter'],
  templates: [templateOf('在职证明.pdf')],
})
const bankStatement = material(16, '近一年银行流水', picture('material-bank-statement'), {
  rules: ['本人名下的借记卡，须有银行盖章', '余额建议在五万元以上'],
  samples: ['sample-bank-statement'],
})
const pension = material(17, '退休证', icon('teacup-without-handle', 'green'), {
  rules: ['上传有照片和发证单位盖章的那一页'],
})
const enrolment = material(18, '在读证明', icon('graduation-cap', 'blue'), {
  rules: ['由学校开具并盖章，也可以用学生证代替'],
})
const household = material(19, '户口本', icon('closed-book', 'orange'), {
  rules: ['上传整本所有有内容的页面', '集体户口只需首页和本人页'],
})
const property = material(20, '房产证明', icon('house', 'yellow'), {
  rules: ['本人或配偶名下的房产证、购房合同均可'],
})
const flights = material(21, '往返机票行程单', icon('airplane', 'aqua'), {
  rules: ['预订单即可，出签前请勿购买不可退改的机票'],
})
const birth = material(22, '出生医学证明', icon('baby-bottle', 'pink'), {
  rules: ['父母的姓名须与其证件一致'],
})

const basics = [passport, portrait, identityCard, applicationForm]

/** By the id of the kind of applicant. */
export const materialsByVocation: Record<number, [necessary: Whole<Material>[], supplementary: Whole<Material>[]]> = {
  1: [
    [...basics, employment, bankStatement],
    [household, property, flights],
  ],
  2: [
    [...basics, bankStatement],
    [property, flights],
  ],
  3: [[...basics, pension], []],
  4: [[passport, portrait, applicationForm, enrolment, household], [birth]],
  5: [[], [birth, household, passport]],
}
