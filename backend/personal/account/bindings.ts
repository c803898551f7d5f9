import type { Bindings } from '../../../src/service/api/account.ts'
import type * as api from '../../../src/service/MainService.ts'
import { SignInType } from '../../../src/service/model/kinds.ts'
import { ofAccount } from '../../base/belongings.ts'
import { consumeCode } from '../../base/code.ts'
import { type AnswerTo, type Endpoints, refuse, type Whole } from '../../base/endpoint.ts'
import { type Account, accounts, maskedPhone, ownerOf, plainNumber } from '../../base/people.ts'
import { picture } from '../../base/picture.ts'
import { type OutsideAccount, outsideAccountOf } from './login/outside.ts'

interface Binding extends OutsideAccount {
  readonly id: number
  readonly user_id: number
}

const bindings = ofAccount<Binding>('bindings', () =>
  (
    [
      [1, SignInType.weChat, 'oLinXiaoMan0521', '小满', 'avatar-straw-hat'],
      [1, SignInType.qq, '5D2F19960521C0A7', '满满的海', 'avatar-dog'],
      [1, SignInType.alipay, '2088102199605210', '林小满', 'avatar-straw-hat'],
      // An old binding without the identifier that withdrawals need: here the app asks people to bind WeChat again.
      [2, SignInType.weChat, '', '阿杉', 'avatar-flower-hair'],
    ] as const
  ).map(([user_id, type, openid, nickname, portrait], index) => ({
    id: index + 1,
    user_id,
    type,
    openid,
    nickname,
    icon: picture(portrait),
  })),
)

export function bindingsOf({ id, phone, email }: Account): Whole<Bindings> {
  const [wx, qq, ali] = [SignInType.weChat, SignInType.qq, SignInType.alipay].map((type) =>
    bindings.first({ user_id: id, type }),
  )
  return {
    phone,
    sPhone: maskedPhone(phone),
    email,
    wx: wx ? 1 : 0,
    wx_nickname: wx?.nickname ?? '',
    wx_icon: wx?.icon ?? '',
    wx_openid: wx?.openid || 0,
    qq: qq ? 1 : 0,
    qq_nickname: qq?.nickname ?? '',
    qq_icon: qq?.icon ?? '',
    apple: 0,
    apple_email: '',
    ali: ali ? 1 : 0,
    ali_nickname: ali?.nickname ?? '',
    ali_icon: ali?.icon ?? '',
    ali_openid: ali?.openid || 0,
  }
}

export function ownerOfOutside({ type, openid }: OutsideAccount): Account | undefined {
  const binding = bindings.first({ type, openid })
  return binding && accounts.find(binding.user_id)
}

/**
 * Binds an account of WeChat or another service. It may have an owner without a phone: somebody began to log in by that
 * service, and stopped before they gave a phone number. Then it is taken from there.
 */
export function bind(account: Account, outside: OutsideAccount): void {
  if (bindings.first({ user_id: account.id, type: outside.type })) refuse('已绑定其他账号，请先解绑')
  const owner = ownerOfOutside(outside)
  if (owner?.phone) refuse('该账号已绑定其他沐程账户')
  if (owner) unbind(owner, outside.type)
  bindings.add({ ...outside, user_id: account.id })
}

export function unbind(account: Account, type: SignInType): void {
  bindings.remove(bindings.first({ user_id: account.id, type }) ?? refuse('尚未绑定'))
}

export function refuseTaken(phone: string): void {
  if (ownerOf(phone)) refuse('手机号已存在，无法绑定')
}

export const endpoints: Endpoints = {
  'GET /user/bindInfo': ({ account }): AnswerTo<typeof api.bindInfo> => bindingsOf(account),

  'POST /user/bindThird': (call): AnswerTo<typeof api.bindThird> => {
    bind(call.account, outsideAccountOf(call))
    return bindingsOf(call.account)
  },

  // Only for the first number: changing it also needs a code sent to the old one.
  'POST /user/bindPhone': ({ account, text, number }) => {
    if (account.phone) refuse('已绑定手机号')
    const phone = plainNumber(text('phone'))
    consumeCode(phone, '绑定手机', number('sms_code'))
    refuseTaken(phone)
    accounts.change(account, { phone })
  },
}
