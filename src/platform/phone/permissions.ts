import { within } from '@/util/async/wait'

export type Permission = 'location' | 'storage'

/** Some browsers never answer what they allow. After this time it counts as unknown. */
const ANSWER_MS = 1000

/** Undefined where the browser doesn't tell, as inside other apps: only a request for the position shows it there. */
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

/** Returns whether the app may, or may try because the browser doesn't tell. Asks the user if they haven't decided yet. */
export async function requestPermission(permission: Permission): Promise<boolean> {
  if (permission === 'storage') return true
  const status = await locationStatus()
  if (!status) return true
  return status.state === 'prompt' ? askForLocation(status) : status.state === 'granted'
}

/** Browsers ask the user when the position is requested. `status` tells the answer, often long before the position is found. */
async function askForLocation(status: PermissionStatus): Promise<boolean> {
  const isAllowed = await new Promise<boolean>((resolve) => {
    status.onchange = () => resolve(status.state === 'granted')
    navigator.geolocation.getCurrentPosition(
      () => resolve(true),
      (error) => resolve(error.code !== error.PERMISSION_DENIED),
    )
  })
  // With a listener, the browser would keep the status in memory for as long as the app runs.
  status.onchange = null
  return isAllowed
}
