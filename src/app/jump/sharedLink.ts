import { preferences } from '@/platform/storage/preferences'

const CODE = 'sharedCode'

/**
 * The link of something shared opens the app itself: "/?share=MS0xMjM%3D". Its code leaves the address at once, so that
 * no reload and no step back opens the thing again, and is kept until the home page opens.
 */
export function keepSharedCode(): void {
  const address = new URL(location.href)
  const code = address.searchParams.get('share')
  if (!code) return
  preferences.set(CODE, code)
  address.searchParams.delete('share')
  history.replaceState(history.state, '', address)
}

export function takeSharedCode(): string | undefined {
  const code = preferences.getText(CODE)
  preferences.remove(CODE)
  return code
}
