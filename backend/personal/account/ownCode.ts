import { consumeCode } from '../../base/code.ts'
import { type Call, refuse } from '../../base/endpoint.ts'
import type { Account } from '../../base/people.ts'

export const phoneOf = ({ phone }: Account) => phone || refuse('请先绑定手机')

/** Uses up the request's code, which must have been sent to the account's own phone. */
export function consumeOwnCode({ account, number }: Call, purpose: string): void {
  consumeCode(phoneOf(account), purpose, number('sms_code'))
}
