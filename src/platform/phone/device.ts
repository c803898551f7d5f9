import { version } from '../../../package.json'
import { toHex } from '../hex'
import { preferences } from '../storage/preferences'

/** The version that people read, such as "1.0.0". */
export const appVersion: string = version

/** The version as a number that grows with it: 1.2.3 is 10203. */
export const buildNumber = version.split('.').reduce((number, part) => number * 100 + Number.parseInt(part, 10), 0)

/** One random name for this installation, made when it is first asked for: ask only after the user has consented. */
export function installationId(): string {
  const known = preferences.getText('installationId')
  if (known) return known
  const id = toHex(crypto.getRandomValues(new Uint8Array(16)))
  preferences.set('installationId', id)
  return id
}

interface UserAgentData {
  getHighEntropyValues(hints: string[]): Promise<{ model?: string }>
}

/** The phone's model where the browser tells it, else an empty text. */
export async function deviceModel(): Promise<string> {
  const { userAgentData }: Navigator & { userAgentData?: UserAgentData } = navigator
  const told = await userAgentData?.getHighEntropyValues(['model']).catch(() => undefined)
  return told?.model ?? /iPhone|iPad/.exec(navigator.userAgent)?.[0] ?? ''
}
