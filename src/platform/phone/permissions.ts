import { within } from '@/util/async/wait'

export type Permission = 'location' | 'storage'

/** A browser that takes longer to tell what it allows won't. */
const ANSWER_MS = 1000

/** Nothing where only the position itself tells, as in the browsers inside other apps. */
async function locationStatus(): Promise<PermissionStatus | undefined> {
  const query = async () => navigator.permissions.query({ name: 'geolocation' })
  const answer = query().catch(() => undefined)
  return within(ANSWER_MS, answer)
}

/** "prompt" is not yet decided, or not known. */
export async function permissionState(permission: Permission): Promise<PermissionState> {
  // What the app saves becomes a download, which needs no permission.
  if (permission === 'storage') return 'granted'
  return (await locationStatus())?.state ?? 'prompt'
}

/** Returns whether the app may, as far as the browser tells; asks the user when they haven't decided yet. */
export async function requestPermission(permission: Permission): Promise<boolean> {
  if (permission === 'storage') return true
  const status = await locationStatus()
  if (!status) return true
  return status.state === 'prompt' ? askForLocation(status) : status.state === 'granted'
}

/** A browser asks when the position itself is wanted. The answer may be known long before the position. */
async function askForLocation(status: PermissionStatus): Promise<boolean> {
  const isAllowed = await new Promise<boolean>((resolve) => {
    status.onchange = () => resolve(status.state === 'granted')
    navigator.geolocation.getCurrentPosition(
      () => resolve(true),
      (error) => resolve(error.code !== error.PERMISSION_DENIED),
    )
  })
  // The browser would keep a status that is listened to for as long as the app runs.
  status.onchange = null
  return isAllowed
}
