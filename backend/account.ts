import type * as api from '../src/service/MainService.ts'
import { DateUtl } from '../src/util/time.ts'
import { sendCode, useCode, validCodes } from './base/code.ts'
import { type AnswerTo, type Call, type Endpoints, refuse, refuseDisabled } from './base/endpoint.ts'
import type { Desk } from './base/operator.ts'
import { type Account, accounts, isPassword, openAccount, signIn } from './base/people.ts'
import { countries } from './seed/countries.ts'

/** Ways to send a code: for signing in, or for the purpose that is named. */
const TO_SIGN_IN = 3
const SIGNING_IN = '登录'

const CHINESE_MOBILE = /^1[3-9]\d{9}$/

/** A phone number may have had another owner, whose account was closed. */
const ownerOf = (phone: string) => accounts.first({ phone, disabled: false }) ?? accounts.first({ phone })

/** The ways to log in, by the number that the app sends; each finds the account or refuses. */
const logInWays: Record<number, (call: Call) => Account> = {
  1: ({ text, number }) => {
    const phone = text('phone')
    useCode(phone, SIGNING_IN, number('sms_code'))
    return ownerOf(phone) ?? openAccount(phone)
  },
  2: ({ text }) => {
    const name = text('phone')
    const account = ownerOf(name) ?? accounts.first({ email: name })
    return account && isPassword(account, text('password')) ? account : refuse('账号或密码错误')
  },
}

export const endpoints: Endpoints = {
  'POST /sms/send_code': ({ text, number }) => {
    const phone = text('phone')
    if (!CHINESE_MOBILE.test(phone)) refuse('请输入正确的手机号')
    sendCode(phone, number('method') === TO_SIGN_IN ? SIGNING_IN : text('operate'))
  },

  'POST /account/login': (call): AnswerTo<typeof api.login> => {
    const findAccount = logInWays[call.number('method')] ?? refuse('暂不支持这种登录方式')
    return { token: signIn(refuseDisabled(findAccount(call))) }
  },

  'GET /sms/countrylist': (): AnswerTo<typeof api.countryList> => countries,

  'GET /user/profile': ({ account }): AnswerTo<typeof api.profile> => ({
    user_id: account.id,
    nickname: account.nickname,
    realname: account.realname,
    avatar: account.avatar,
    sex: account.sex,
    phone: account.phone,
    sPhone: account.phone.replace(/^(\d{3})\d+(\d{4})$/, '$1****$2'),
    sms_code: '+86',
    birth: account.birth,
    area: account.area,
    wallet: account.wallet.toFixed(2),
  }),
}

export const desks: Desk[] = [
  {
    title: '验证码',
    columns: ['发送到', '用途', '验证码', '有效期至'],
    rows: () =>
      validCodes().map(({ to, purpose, code, until }) => ({
        id: code,
        cells: [to, purpose, code, DateUtl.format(new Date(until), 'HH:mm:ss')],
      })),
  },
  {
    title: '账号',
    columns: ['昵称', '手机号', '余额', '积分', '状态'],
    rows: () =>
      accounts.list().map((account) => ({
        id: account.id,
        cells: [
          account.nickname,
          account.phone,
          account.wallet.toFixed(2),
          account.points,
          account.disabled ? '已停用' : '正常',
        ],
        actions: {
          [account.disabled ? '启用' : '停用']: () => accounts.change(account, { disabled: !account.disabled }),
        },
      })),
  },
]
