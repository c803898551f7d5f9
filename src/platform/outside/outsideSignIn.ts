import { toHex } from '../hex'
import { preferences } from '../storage/preferences'
import { handOver, isInstalled, type OutsideApp } from './outsideApps'

export type SignInApp = Extract<OutsideApp, 'wechat' | 'qq' | 'alipay'>

export interface SignInRequest {
  readonly scope: string
  /** Comes back with the answer, which it matches to this request. */
  readonly state?: string
  readonly appId?: string
}

export interface Grant {
  readonly code: string
  readonly openid: string
  readonly state?: string
}

export type Authorisation = Grant | 'cancelled' | 'refused' | 'failed'

/** The number of the SIM card as it may be shown, and the carrier's proof of it. */
export interface CarrierOffer {
  readonly number: string
  readonly operator: string
  readonly token: string
}

const TIMEOUT_MS = 10_000

/** The simulated apps have their servers beside the page, in the local back end. */
async function askService<Data>(path: string, body: object): Promise<Data | undefined> {
  try {
    const signal = AbortSignal.timeout(TIMEOUT_MS)
    const answer = await fetch(`/outside/${path}`, { method: 'POST', body: JSON.stringify(body), signal })
    return (await answer.json()).data ?? undefined
  } catch {
    return undefined
  }
}

/** Stands for whoever is logged in to the other apps of this phone. */
function deviceOwner(): string {
  const owner = preferences.getText('outsideAppsOwner') ?? toHex(crypto.getRandomValues(new Uint8Array(8)))
  preferences.set('outsideAppsOwner', owner)
  return owner
}

/** Asks the person, in an installed app, to let us know who they are there. */
export async function authorise(app: SignInApp, request: SignInRequest): Promise<Authorisation> {
  const outcome = await handOver(app, '申请使用你的账号登录，获得你的昵称和头像')
  if (outcome !== 'agreed') return outcome
  return (await askService<Grant>('authorise', { ...request, app, device: deviceOwner() })) ?? 'failed'
}

/** Nothing where the phone can't log in with one tap. */
export async function askCarrier(): Promise<CarrierOffer | undefined> {
  return isInstalled('oneTap') ? askService<CarrierOffer>('carrier', {}) : undefined
}
