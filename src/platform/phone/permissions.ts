export type Permission = 'location' | 'storage'

/** "prompt" is not yet decided. */
export async function permissionState(permission: Permission): Promise<PermissionState> {
  // What the app saves becomes a download, which needs no permission.
  if (permission === 'storage') return 'granted'
  const { state } = await navigator.permissions.query({ name: 'geolocation' })
  return state
}

/** Returns whether the app may; asks the user when they haven't decided yet. */
export async function requestPermission(permission: Permission): Promise<boolean> {
  const state = await permissionState(permission)
  return state === 'prompt' ? askForLocation() : state === 'granted'
}

/** A browser asks when the position itself is wanted. The answer may be known long before the position. */
async function askForLocation(): Promise<boolean> {
  const status = await navigator.permissions.query({ name: 'geolocation' })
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
