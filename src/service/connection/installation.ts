import { preferences } from '@/platform/storage/preferences'

/** The back end takes these numbers as text; whatever is no whole number becomes the number given instead. */
function wholeNumber(text: string, otherwise: number): string | number {
  return /^[+-]?\d+$/.test(text) ? text : otherwise
}

/** The channel that the app was installed through. */
export const channelId = () => wholeNumber(preferences.getText('installChannel') ?? '1', 1)

/** The user who invited this one. */
export const inviteCode = () => wholeNumber(preferences.getText('invitationUid') ?? '0', 0)

/** The kind of device, known once the user has consented. */
export const devicePlatform = () => preferences.getText('devicePlatform')
