import { preferences } from '@/platform/storage/preferences'
import { type BaseModel, DISABLED, FAILED, SUCCESS, UNKNOWN_LOGIN } from '../model/BaseModel'
import { trackChange } from './changes'
import { host } from './host'
import type { Parameters } from './query'
import { type RequestOptions, request } from './request'
import { forgetUnanswered, newRequestNumber, sendOnce } from './sendOnce'
import { chosenServer } from './server'
import { isLogin, loginOut, session } from './session'

export type { Parameters, RequestOptions }

export const WITH_TOKEN: RequestOptions = { needToken: true }

/** For every request that changes something at the back end, whatever its method. */
export const WRITES: RequestOptions = { needToken: true, writes: true }

/** For a like, a star and other marks. */
export const MARKS: RequestOptions = { ...WRITES, isReaction: true }

/** For those of them that order, pay or send: after a lost answer, the next tap finds what the first one did. */
export const WRITES_ONCE: RequestOptions = { ...WRITES, isSentOnce: true }

export const COMMENTS: RequestOptions = { ...WRITES_ONCE, isReaction: true }

/** For lists of what was ordered or sent: once seen, the same order again is a new one. */
export const SHOWS_SENT: RequestOptions = { needToken: true, showsSent: true }

/** One of the back end's services. A request never throws: a failure of any kind is an answer with a code of its own. */
export class BaseService {
  /** `name` is the first part of the paths, such as "/main". */
  constructor(readonly name: string) {}

  get<T>(path: string, data?: Parameters, options?: RequestOptions): Promise<BaseModel<T>> {
    return this.httpRequest(path, data, { ...options, method: 'get' })
  }

  post<T>(path: string, data?: Parameters, options?: RequestOptions): Promise<BaseModel<T>> {
    return this.httpRequest(path, data, { ...options, method: 'post' })
  }

  async httpRequest<T>(path: string, data: Parameters = {}, options: RequestOptions = {}): Promise<BaseModel<T>> {
    const { token } = session
    const deliver = async (parameters: Parameters) =>
      send<T>((await chosenServer()) + this.name + path, parameters, options)
    const sent = options.isSentOnce
      ? sendOnce(path, data, deliver)
      : deliver(options.writes ? { ...data, request_number: newRequestNumber() } : data)
    const answer = await (options.writes ? trackChange(sent, options.isReaction) : sent)
    if (options.showsSent && answer.code === SUCCESS) forgetUnanswered()
    // A late answer to someone who has left meanwhile must not log out who is here now.
    const isStillHere = token === session.token
    if (answer.code === DISABLED && isStillHere) leaveDisabledAccount()
    if (answer.code === UNKNOWN_LOGIN && isStillHere && isLogin()) {
      loginOut()
      host.showToast(answer.message ?? '')
    }
    if (options.toastError && answer.code !== SUCCESS) host.showToast(answer.message ?? host.translate('httpError'))
    return answer
  }
}

async function send<T>(address: string, data: Parameters, options: RequestOptions): Promise<BaseModel<T>> {
  const cancellation = new AbortController()
  const hideLoading = options.showLoading && host.showLoading({ onClose: () => cancellation.abort() })
  try {
    return await request<T>(address, data, options, cancellation)
  } catch {
    return { code: FAILED, message: host.translate('httpError'), data: null }
  } finally {
    if (hideLoading) hideLoading()
  }
}

function leaveDisabledAccount(): void {
  loginOut()
  if (preferences.getFlag('showBaseDisableDialog')) return
  preferences.set('showBaseDisableDialog', true)
  host.accountDisabled()
}
