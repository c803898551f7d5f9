import { md5 } from '@/platform/md5'
import { buildNumber, deviceModel, installationId } from '@/platform/phone/device'
import { preferences } from '@/platform/storage/preferences'
import { app } from './app'
import { session } from './session'

/** What every request carries. Nothing of the device goes out before the user has consented. */
export async function standardHeaders(needToken = false): Promise<Record<string, string>> {
  return {
    ...(needToken && session.token ? { token: session.token } : {}),
    ...(app.hasConsented() ? await deviceHeaders() : {}),
    terminal: '1',
    cid: preferences.getText('installChannel') ?? '1',
  }
}

let device: Promise<Record<string, string>> | undefined

function deviceHeaders(): Promise<Record<string, string>> {
  device ??= describeDevice()
  return device
}

/** The back end knows phones by three identifiers; a browser has none, so one random id stands for all. */
async function describeDevice(): Promise<Record<string, string>> {
  const id = installationId()
  const hash = md5(id)
  return {
    'version-code': String(buildNumber),
    'imei-md5': hash,
    imei: id,
    'os-type': '0',
    model: asciiOnly(await deviceModel()),
    'android-id-md5': hash,
    'android-id': id,
    'mac-md5': hash,
  }
}

/** A header with any other character makes the browser refuse the whole request. */
const asciiOnly = (text: string) => text.replace(/[^\x20-\x7e]/g, '')
