import { beforeEach, expect, test, vi } from 'vitest'
import { preferences } from '@/platform/storage/preferences'
import { connectApp } from '@/service/connection/app'
import { AppInfo, checkVersion, rememberOrigin } from './AppInfo'

vi.mock('@/platform/phone/device', () => ({ buildNumber: 12 }))

beforeEach(() => {
  for (const key of ['installChannel', 'invitationUid', 'serverPackInfo']) preferences.remove(key)
})

test.each([
  ['?invite=345&channel=12', '12', '345'],
  ['?invite=345', '1', '345'],
  ['?invite=me&channel=-', '1', '0'],
  ['', '1', '0'],
])('opened with "%s" the app came through channel %s from user %s', (search, channel, inviter) => {
  rememberOrigin(search)
  rememberOrigin('')
  expect([preferences.getText('installChannel'), preferences.getText('invitationUid')]).toEqual([channel, inviter])
})

test.each([
  [{ version_code: 10, audit: 0 }, true],
  [{ version_code: 12, audit: 0 }, false],
  [{ version_code: 12, audit: 1 }, true],
])('with %j as the newest version, under review: %s', async (version, isAudit) => {
  vi.stubEnv('DEV', false)
  connectApp({ hasConsented: () => false, translate: (key: string) => key } as never)
  const domains = { data: [], socket: '', file_upload: '', image_address: '' }
  const answer = async (address: string) => {
    return Response.json({ code: 20000, data: address.endsWith('/domain/list') ? domains : version })
  }
  vi.stubGlobal('fetch', answer)
  await checkVersion()
  expect(AppInfo.isAudit).toBe(isAudit)
  // Without a connection, the last answer still holds.
  AppInfo.isAudit = !isAudit
  vi.stubGlobal('fetch', () => Promise.reject(new Error('offline')))
  await checkVersion()
  expect(AppInfo.isAudit).toBe(isAudit)
})
