import type { CountryModel, LoginToken, UserProfile } from '../src/service/api/account.ts'
import { sendCode, useCode } from './code.ts'
import { type Endpoints, refuse } from './endpoint.ts'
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
