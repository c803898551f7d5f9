import { preferences } from '@/platform/storage/preferences'

const CODE = 'sharedCode'

/**
 * The link of something shared opens the app itself: "/?share=MS0xMjM%3D". Its code is kept until the home page opens. It
 * stays in the address, which another browser may be sent; that no reload opens the thing again, the history's state tells.
 */
export function keepSharedCode(): void {
  const code = new URLSearchParams(location.search).get('share')
  if (code && history.state === null) preferences.set(CODE, code)
}

export const hasSharedCode = (): boolean => preferences.getText(CODE) !== undefined

export function takeSharedCode(): string | undefined {
  const code = preferences.getText(CODE)
  preferences.remove(CODE)
  return code
}
