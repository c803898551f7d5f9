import { requestPermission } from '@/platform/phone/permissions'
import { keptFiles } from '@/platform/storage/files'
import { preferences } from '@/platform/storage/preferences'
import { Application } from '../user/Application'
import { getImgUrl } from './getImgUrl'

/** The avatar that `Application.avatarLocalPath` shows. */
let shown = ''

/**
 * Keeps a copy of the user's own avatar on the phone, and its address in `Application.avatarLocalPath`. Returns that address,
 * or an empty text if there is no copy.
 */
export async function userAvatarCache(avatar: string): Promise<string> {
  const { user_id } = Application.userInfo
  if (avatar && avatar === shown && Application.avatarLocalPath) return Application.avatarLocalPath
  const copy = avatar && user_id ? await copyOf(avatar, `avatar_${user_id}.png`).catch(() => undefined) : undefined
  // Another user may be here by now.
  if (user_id !== Application.userInfo.user_id) return ''
  URL.revokeObjectURL(Application.avatarLocalPath)
  shown = avatar
  Application.avatarLocalPath = copy ? URL.createObjectURL(copy) : ''
  return Application.avatarLocalPath
}

async function copyOf(avatar: string, name: string): Promise<Blob | undefined> {
  if (!(await requestPermission('storage'))) return undefined
  const kept = preferences.getText('userAvatarUrlPath') === avatar ? await keptFiles.get(name) : undefined
  if (kept) return kept
  const answer = await fetch(getImgUrl(avatar))
  if (!answer.ok) return undefined
  const picture = await answer.blob()
  await keptFiles.put(name, picture)
  preferences.set('userAvatarUrlPath', avatar)
  return picture
}
