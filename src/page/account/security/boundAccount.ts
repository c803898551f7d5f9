import type { Bindings } from '@/service/api/account'
import { SignInType } from '@/service/model/kinds'

/** Who the user is at an outside service. */
export interface BoundAccount {
  readonly name: string
  readonly picture: string
}

const bound = (flag: 0 | 1 | undefined, name?: string, picture?: string): BoundAccount | undefined =>
  flag === 1 ? { name: name ?? '', picture: picture ?? '' } : undefined

const readers: Partial<Record<SignInType, (all: Bindings) => BoundAccount | undefined>> = {
  [SignInType.weChat]: (all) => bound(all.wx, all.wx_nickname, all.wx_icon),
  [SignInType.qq]: (all) => bound(all.qq, all.qq_nickname, all.qq_icon),
  [SignInType.apple]: (all) => bound(all.apple, all.apple_email),
  [SignInType.alipay]: (all) => bound(all.ali, all.ali_nickname, all.ali_icon),
}

/** The account at this service that is bound to the user's own, if there is one. */
export const boundAccount = (bindings: Bindings, type: SignInType) => readers[type]?.(bindings)
