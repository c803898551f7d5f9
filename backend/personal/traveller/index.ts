import type { TravellerDetail, TravellerDocument } from '../../../src/service/api/traveller.ts'
import type * as api from '../../../src/service/MainService.ts'
import { DocumentType, Sex, TravellerType } from '../../../src/service/model/kinds.ts'
import { paperOf } from '../../../src/service/model/shared.ts'
import { numbersIn } from '../../../src/util/record.ts'
import { StringUtil } from '../../../src/util/text.ts'
import { parseTime } from '../../../src/util/time.ts'
import { ofAccount } from '../../base/belongings.ts'
import { type AnswerTo, type Call, type Endpoints, readText, refuse, type Whole } from '../../base/endpoint.ts'
import type { Account } from '../../base/people.ts'
import { refuseChanged } from '../../base/shown.ts'
import { type KeptTraveller, type Particulars, seededTravellers, vocations } from './seed/travellers.ts'

export const travellers = ofAccount<KeptTraveller>('travellers', seededTravellers)

/** Somebody else's traveller is as unknown as a deleted one. */
export const ownTraveller = (account: Account, id: number): KeptTraveller =>
  travellers.first({ id, user_id: account.id }) ?? refuseChanged('游客信息不存在')

const mainNumber = ({ info }: KeptTraveller) => info[0]?.id_no

/**
 * Those whom an order names by their ids: at least one, and nobody twice. `numberOf` gives the number of the document that
 * the order form shows for a traveller.
 */
export function orderedTravellers({ account, list }: Call, ids: string, numberOf = mainNumber): KeptTraveller[] {
  const named = list(ids).map((id) => ownTraveller(account, Number(id)))
  if (!named.length) refuse('请选择出行人')
  if (new Set(named).size < named.length) refuse('出行人不能重复')
  const shown = list('shown_travellers')
  const changed = named.find((one, place) => shown.length && shown[place] !== paperOf(one.name, numberOf(one)))
  return changed ? refuseChanged(`${changed.name}的信息已在别处修改，请核对后重新提交`) : named
}

/** The first document is the main one. */
function describeTraveller({ user_id: _, ...traveller }: KeptTraveller): Whole<TravellerDetail> {
  const [main] = traveller.info
  return {
    ...traveller,
    id_type: main?.id_type ?? null,
    id_no: main?.id_no ?? '',
    birthday: traveller.birthdate,
    visa_personnel_id: traveller.visa_personnel_id ?? null,
    personnel_name: vocations.find(({ id }) => id === traveller.visa_personnel_id)?.name ?? '',
  }
}

function makeDefault(traveller: KeptTraveller): void {
  for (const other of travellers.list({ user_id: traveller.user_id, is_default: 1 })) {
    travellers.change(other, { is_default: 0 })
  }
  travellers.change(traveller, { is_default: 1 })
}

const oneOf = <Value>(values: readonly Value[], value: unknown, refusal: string): Value =>
  values.find((one) => one === value) ?? refuse(refusal)

const day = (text: string, refusal: string) => (parseTime(text) ? text : refuse(refusal))

function readDocument(entry: unknown): TravellerDocument {
  const fields: Record<string, unknown> = Object(entry)
  const text = (name: keyof TravellerDocument) => readText(fields[name])
  return {
    id_type: oneOf(numbersIn(DocumentType), fields.id_type, '证件类型有误'),
    id_no: text('id_no') || refuse('请填写证件号码'),
    card_expired: day(text('card_expired'), '证件有效期有误'),
    issue_at: text('issue_at'),
    card_issue_place: text('card_issue_place'),
  }
}

function readParticulars({ text, number, phone, parameters }: Call): Particulars {
  const vocation = number('visa_personnel_id', 0)
  return {
    type: oneOf(numbersIn(TravellerType), number('type'), '旅客类型有误'),
    name: text('name'),
    en_surname: text('en_surname'),
    en_name: text('en_name'),
    sex: oneOf(numbersIn(Sex), number('sex'), '性别有误'),
    birthdate: day(text('birthdate'), '生日有误'),
    phone: phone('phone', undefined, text('phone_code', '+86')),
    phone_code: text('phone_code', '+86'),
    email: StringUtil.isEmail(text('email')) ? text('email') : refuse('请输入正确的邮箱'),
    country: text('country', '中国大陆'),
    nationality: text('nationality', 'CN'),
    info: [parameters.info ?? []].flat().map(readDocument),
    visa_personnel_id: vocation
      ? (vocations.find(({ id }) => id === vocation) ?? refuse('职业类型有误')).id
      : undefined,
  }
}

const DEFAULTS = { en_surname: '', en_name: '', email: '', phone_code: '+86', country: '中国大陆', nationality: 'CN' }

/** For the short form of the reservation by steps. It has only the main document: what it lacks stays as it was. */
function readOlderParticulars({ text, number, phone }: Call, kept?: KeptTraveller): Particulars {
  const name = text('name', kept?.name)
  return {
    ...(kept ?? DEFAULTS),
    // The old name's spelling would get onto tickets.
    ...(name !== kept?.name && { en_surname: '', en_name: '' }),
    type: oneOf(numbersIn(TravellerType), number('type', kept?.type), '旅客类型有误'),
    name,
    sex: oneOf(numbersIn(Sex), number('sex', kept?.sex), '性别有误'),
    birthdate: day(text('birthday', kept?.birthdate), '生日有误'),
    phone: phone('phone', kept?.phone, kept?.phone_code),
    info: withMainDocument(
      kept?.info ?? [],
      text('id_no', ''),
      number('id_type', kept?.info[0]?.id_type ?? DocumentType.identityCard),
    ),
  }
}

function withMainDocument(documents: TravellerDocument[], id_no: string, type: number): TravellerDocument[] {
  if (!id_no) return documents
  const id_type = oneOf(numbersIn(DocumentType), type, '证件类型有误')
  const known = documents.find((document) => document.id_type === id_type)
  const main = { card_expired: '', issue_at: '', card_issue_place: '', ...known, id_type, id_no }
  return [main, ...documents.filter((document) => document !== known)]
}

export const endpoints: Endpoints = {
  'GET /user/info/list': ({ account, number }): AnswerTo<typeof api.userList> =>
    travellers
      .list({ user_id: account.id, ...(number('is_default', 0) === 1 && { is_default: 1 }) })
      .map(describeTraveller),

  'GET /user/info': ({ account, number }): AnswerTo<typeof api.userInfo> =>
    describeTraveller(ownTraveller(account, number('id'))),

  'POST /user/info/saveV2': (call) => {
    const { account } = call
    const id = call.number('id', 0)
    if (id) travellers.change(ownTraveller(account, id), readParticulars(call))
    else travellers.add({ ...readParticulars(call), user_id: account.id, is_default: 0 })
  },

  'POST /user/info/save': (call) => {
    const { account, number } = call
    const kept = number('id', 0) ? ownTraveller(account, number('id')) : undefined
    const particulars = { ...readOlderParticulars(call, kept), is_default: 0 } as const
    const saved = kept ? travellers.change(kept, particulars) : travellers.add({ ...particulars, user_id: account.id })
    if (number('is_default', kept?.is_default ?? 0) === 1) makeDefault(saved)
  },

  'GET /user/info/remove': ({ account, number }) => travellers.remove(ownTraveller(account, number('id'))),

  'GET /user/info/default': ({ account, number }) => makeDefault(ownTraveller(account, number('id'))),

  'GET /visa/personnel/list': (): AnswerTo<typeof api.getVisaTypeList> => vocations,
}
