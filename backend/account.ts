import type { LoginToken } from '../src/service/api/account.ts'
import { sendCode, useCode } from './code.ts'
import { type Endpoints, refuse } from './endpoint.ts'
import { accounts, isPassword, openAccount, signIn } from './people.ts'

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
}
