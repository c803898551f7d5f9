import type { CountryModel, LoginToken, UserProfile } from '../src/service/api/account.ts'
import { DateUtl } from '../src/util/time.ts'
import { sendCode, useCode, validCodes } from './code.ts'
import { type Endpoints, refuse } from './endpoint.ts'
import type { Desk } from './operator.ts'
import { accounts, isPassword, openAccount, signIn } from './people.ts'
import { countries } from './seed/countries.ts'

/** Ways to send a code: for signing in, or for the purpose that is named. */
const TO_SIGN_IN = 3
const SIGNING_IN = '登录'

const CHINESE_MOBILE = /^1[3-9]\d{9}$/

const ownerOf = (phone: string) => accounts.first({ phone, disabled: false }) ?? accounts.first({ phone })

export const endpoints: Endpoints = {
  'POST /sms/send_code': ({ text, number }) => {
    const phone = text('phone')
    if (!CHINESE_MOBILE.test(phone)) refuse('请输入正确的手机号')
    sendCode(phone, number('method') === TO_SIGN_IN ? SIGNING_IN : text('operate'))
  },

  'POST /account/login': ({ text, number }): LoginToken => {
    const ways: Record<number, () => string> = {
      1: () => {
        const phone = text('phone')
        useCode(phone, SIGNING_IN, number('sms_code'))
        return signIn(ownerOf(phone) ?? openAccount(phone))
      },
      2: () => {
        const name = text('username', text('phone'))
        const account = accounts.first({ phone: name }) ?? accounts.first({ email: name })
        if (!account || !isPassword(account, text('password'))) refuse('账号或密码错误')
        return signIn(account)
      },
    }
    const logIn = ways[number('method')] ?? refuse('暂不支持这种登录方式')
    return { token: logIn() }
  },

  'GET /sms/countrylist': (): CountryModel[] => countries,

  'GET /user/profile': ({ account }): UserProfile => ({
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
