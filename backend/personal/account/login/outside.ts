// WeChat, QQ, Alipay and the phone's carrier, as far as signing in needs them. The app's stand-ins for them come here
// for their codes, and a login is accepted only with what was given out here.
import { createHash } from 'node:crypto'
import type { LoginProvider } from '../../../../src/service/api/account.ts'
import { SignInType } from '../../../../src/service/model/kinds.ts'
import { consumeTicket, giveTicket } from '../../../base/code.ts'
import { type Call, type Endpoints, refuse, type Whole } from '../../../base/endpoint.ts'
import { logo } from '../../../base/icon.ts'
import { maskedPhone } from '../../../base/people.ts'
import { picture } from '../../../base/picture.ts'

/** A user's account at an outside service. */
export interface OutsideAccount {
  readonly type: SignInType
  readonly openid: string
  readonly nickname: string
  readonly icon: string
}

export const loginProviders: Whole<LoginProvider>[] = [
  { id: 11, type: SignInType.weChat, name: '微信', icon: logo('wechat'), params: null },
  { id: 12, type: SignInType.qq, name: 'QQ', icon: logo('qq'), params: null },
  { id: 13, type: SignInType.apple, name: 'Apple', icon: logo('apple'), params: null },
  { id: 14, type: SignInType.alipay, name: '支付宝', icon: logo('alipay'), params: { appid: '2021000000000001' } },
]

/** `app` is the app's name for a service, and `proof` the field of its answer that proves who is logged in there. */
const services = [
  { app: 'wechat', type: SignInType.weChat, proof: 'code', nickname: '晚风吹过海', portrait: 'avatar-sunglasses' },
  { app: 'qq', type: SignInType.qq, proof: 'access_token', nickname: '橘子汽水', portrait: 'avatar-cat' },
  { app: 'alipay', type: SignInType.alipay, proof: 'code', nickname: '菠萝头', portrait: 'avatar-pineapple' },
] as const

const CARRIER = 'carrier'
/** The SIM card in every simulated phone. */
const OWN_NUMBER = '13800138000'

function readProof(data: string, key: string): string {
  try {
    return String(JSON.parse(data)[key])
  } catch {
    return refuse('授权信息有误')
  }
}

/** Whom a sign-in or a binding proves: `id` names the provider, `data` is what the service returned to the app. */
export function outsideAccountOf({ number, text }: Call): OutsideAccount {
  const provider = loginProviders.find(({ id }) => id === number('id'))
  const { app, type, proof, nickname, portrait } =
    services.find(({ type }) => type === provider?.type) ?? refuse('暂不支持这种登录方式')
  return { type, openid: consumeTicket(readProof(text('data'), proof), app), nickname, icon: picture(portrait) }
}

export const numberBehind = (carrierToken: string): string => consumeTicket(carrierToken, CARRIER)

/** Their paths begin with "/outside". */
export const endpoints: Endpoints = {
  // Each phone has an account of its own at each service.
  'POST /authorise': ({ text }) => {
    const { app } = services.find(({ app }) => app === text('app')) ?? refuse('没有这个应用')
    const openid = createHash('sha256')
      .update(`${app} ${text('device')}`)
      .digest('hex')
      .slice(0, 28)
    return { openid, code: giveTicket(openid, app), state: text('state', '') }
  },

  'POST /carrier': () => ({
    number: maskedPhone(OWN_NUMBER),
    operator: '中国移动',
    token: giveTicket(OWN_NUMBER, CARRIER),
  }),
}
