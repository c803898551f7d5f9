import type { Traveller } from '@/service/api/traveller'
import { DocumentType, Sex, TravellerType } from '@/service/model/kinds'

export const SEXES = [
  { value: Sex.male, label: '男' },
  { value: Sex.female, label: '女' },
] as const

const NAMES: Record<DocumentType, string> = {
  [DocumentType.passport]: '护照',
  [DocumentType.hongKongPermit]: '港澳通行证',
  [DocumentType.taiwanPermit]: '台湾通行证',
  [DocumentType.identityCard]: '身份证',
}

export const documentName = (type: Traveller['id_type']): string => (type && NAMES[type]) || '证件'

/** "护照：EJ5208816": the main document of a traveller. */
export const documentLine = ({ id_type, id_no }: Traveller): string => `${documentName(id_type)}：${id_no || '未填写'}`

export const isChild = ({ type }: Pick<Traveller, 'type'>): boolean => type === TravellerType.child
