import { ToastUtil } from '@/app/feedback/ToastUtil'
import { AppTime } from '@/app/time/AppTime'
import { toHex } from '@/platform/hex'
import { isInstalled } from '@/platform/outside/outsideApps'
import { authorise, type Grant } from '@/platform/outside/outsideSignIn'
import type { LoginProvider } from '@/service/api/account'
import { SignInType } from '@/service/model/kinds'

type Proof = Record<string, string>

/**
 * An outside service by which people can log in, such as WeChat. It keeps no state: after a cancelled binding, the next
 * authorisation may be a login.
 */
export interface Sdk {
  isInstalled(): boolean
  /** The message if its app isn't installed. */
  readonly missing: string
  /** The message after its account was bound, if there is one. */
  readonly bound?: string
  /** Asks in the service's app who the user is, and returns the proof. If there is none, the user already knows why. */
  authorise(provider: LoginProvider): Promise<Proof | undefined>
}

const randomBytes = (count: number) => crypto.getRandomValues(new Uint8Array(count))

function tell(text: string | undefined): undefined {
  if (text) ToastUtil.showToast(text)
}

/**
 * The answer must bring back the random `state` that was sent. Otherwise somebody could slip in an answer of their own,
 * and the user would be logged in to a stranger's account.
 */
const codeOf = (grant: Grant, state: string): Proof | undefined =>
  grant.state === state ? { code: grant.code ?? '' } : tell('授权校验失败，请重试')

const WECHAT_ENDS = { refused: '用户拒绝授权', cancelled: '用户取消授权', failed: undefined }

const WxSdk: Sdk = {
  isInstalled: () => isInstalled('wechat'),
  missing: '没有安装微信，请安装微信后使用该功能',
  bound: '绑定成功',
  async authorise() {
    const state = `wechat_login_${Math.floor(AppTime.milliServerNow)}_${toHex(randomBytes(8))}`
    const answer = await authorise('wechat', { scope: 'snsapi_userinfo', state })
    return typeof answer === 'string' ? tell(WECHAT_ENDS[answer]) : codeOf(answer, state)
  },
}

const QqSdk: Sdk = {
  isInstalled: () => isInstalled('qq'),
  missing: '没有安装QQ，请安装QQ后使用该功能',
  async authorise() {
    const answer = await authorise('qq', { scope: 'get_simple_userinfo' })
    if (typeof answer === 'string') return tell('用户取消授权')
    return { openid: answer.openid ?? '', access_token: answer.code ?? '' }
  },
}

const AlipaySdk: Sdk = {
  isInstalled: () => isInstalled('alipay'),
  missing: '应用未安装，请安装后使用',
  async authorise({ params }) {
    const state = btoa(String.fromCharCode(...randomBytes(45)))
    const answer = await authorise('alipay', { scope: 'auth_user', state, appId: params?.appid })
    return typeof answer === 'string' ? undefined : codeOf(answer, state)
  },
}

const AppleSdk: Sdk = {
  isInstalled: () => false,
  missing: 'iphone或ipad上才能进行苹果登录',
  authorise: async () => undefined,
}

export const sdks: Partial<Record<SignInType, Sdk>> = {
  [SignInType.weChat]: WxSdk,
  [SignInType.qq]: QqSdk,
  [SignInType.apple]: AppleSdk,
  [SignInType.alipay]: AlipaySdk,
}
