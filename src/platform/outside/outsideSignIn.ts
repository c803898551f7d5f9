import { toHex } from '../hex'
import { preferences } from '../storage/preferences'
import { handOver, isInstalled, type OutsideApp } from './outsideApps'

export type SignInApp = Extract<OutsideApp, 'wechat' | 'qq' | 'alipay'>

export interface SignInRequest {
  readonly scope: string
  /** The answer repeats this text, by which the caller knows that it belongs to this request. */
  readonly state?: string
  readonly appId?: string
}

export interface Grant {
  readonly code: string
  readonly openid: string
  readonly state?: string
}

export type Authorisation = Grant | 'cancelled' | 'refused' | 'failed'

/** The phone's own number, partly hidden, and the `token` by which the carrier proves it. */
export interface CarrierOffer {
  readonly number: string
  readonly operator: string
  readonly token: string
}

const TIMEOUT_MS = 10_000

/** The simulated apps' servers are part of the local back end, on the app's own origin. */
async function askService<Data>(path: string, body: object): Promise<Data | undefined> {
  try {
    const signal = AbortSignal.timeout(TIMEOUT_MS)
    const answer = await fetch(`/outside/${path}`, { method: 'POST', body: JSON.stringify(body), signal })
    return (await answer.json()).data ?? undefined
  } catch {
    return undefined
  }
}

/** A random id that stands for the user's accounts in the other apps of this phone. */
function deviceOwner(): string {
  const owner = preferences.getText('outsideAppsOwner') ?? toHex(crypto.getRandomValues(new Uint8Array(8)))
  preferences.set('outsideAppsOwner', owner)
  return owner
}

/** Asks the user, in an app that must be installed, to log in here with their account of that app. */
export async function authorise(app: SignInApp, request: SignInRequest): Promise<Authorisation> {
  const outcome = await handOver(app, '申请使用你的账号登录，获得你的昵称和头像')
  if (outcome !== 'agreed') return outcome
  return (await askService<Grant>('authorise', { ...request, app, device: deviceOwner() })) ?? 'failed'
}

/** Undefined if the phone can't log in with one tap. */
export async function askCarrier(): Promise<CarrierOffer | undefined> {
  return isInstalled('oneTap') ? askService<CarrierOffer>('carrier', {}) : undefined
}
