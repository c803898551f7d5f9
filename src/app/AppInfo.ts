import { buildNumber } from '@/platform/device'
import { preferences } from '@/platform/preferences'
import type { VersionModel } from '@/service/api/app'
import { SUCCESS } from '@/service/BaseModel'
import * as LogService from '@/service/LogService'
import * as MainService from '@/service/MainService'

let start: Promise<void> | undefined

export const AppInfo = {
  /** An app store reviews this version: links out of the app ask first. */
  isAudit: false,

  isAgreePrivacy(): boolean {
    return preferences.getFlag('isShowMainPermissionDialog')
  },

  setAgreePrivacy(): void {
    preferences.set('isShowMainPermissionDialog', true)
  },

  /** Finds out about this installation and reports the start, once per launch. Only after the user has consented. */
  init(): Promise<void> {
    start ??= introduce()
    return start
  },
}

async function introduce(): Promise<void> {
  preferences.set('devicePlatform', 'android')
  rememberOrigin(new URLSearchParams(globalThis.location?.search).get('from'))
  await checkVersion()
  void LogService.appStart()
}

/** Invitations open the app with "?from=12-345": the channel, and the user who invites. Later starts have no such note. */
export function rememberOrigin(origin: string | null): void {
  if (!origin && preferences.getText('installChannel')) return
  const [channel = '', inviter = '', ...others] = (origin ?? '').split('-')
  if (others.length > 0) return
  preferences.set('installChannel', wholeNumber(channel) ?? '1')
  preferences.set('invitationUid', wholeNumber(inviter) ?? '0')
}

const wholeNumber = (text: string) => (/^\d+$/.test(text) ? text : undefined)

export async function checkVersion(): Promise<void> {
  const answer = await MainService.getVersion()
  if (answer.code === SUCCESS && answer.data) preferences.set('serverPackInfo', JSON.stringify(answer.data))
  const newest = lastVersion()
  // A version that the operator doesn't know yet is under review as well.
  if (newest?.version_code) AppInfo.isAudit = newest.version_code < buildNumber || newest.audit === 1
}

/** What the back end said last, perhaps at an earlier start. An empty list is its way to know no version. */
function lastVersion(): Partial<VersionModel> | null {
  try {
    return JSON.parse(preferences.getText('serverPackInfo') ?? 'null')
  } catch {
    return null
  }
}
