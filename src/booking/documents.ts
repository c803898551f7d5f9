import type { DocumentType, Traveller } from '@/service/api/person/traveller'

export const ADULT = 2
export const CHILD = 1
export const MALE = 1
export const FEMALE = 2

export const SEXES = [
  { value: MALE, label: '男' },
  { value: FEMALE, label: '女' },
] as const

export const PASSPORT = 1
export const IDENTITY_CARD = 4

const NAMES: Record<DocumentType, string> = { 1: '护照', 2: '港澳通行证', 3: '台湾通行证', 4: '身份证' }

export const documentName = (type: DocumentType | undefined): string => (type && NAMES[type]) || '证件'

/** "护照：EJ5208816": the main document of a traveller. */
export const documentLine = ({ id_type, id_no }: Traveller): string => `${documentName(id_type)}：${id_no || '未填写'}`

export const isChild = ({ type }: Pick<Traveller, 'type'>): boolean => type === CHILD
