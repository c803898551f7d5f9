const CODE = 'sharedCode'

const codeInAddress = () => new URLSearchParams(location.search).get('share') ?? undefined

/**
 * The link of something shared opens the app itself: "/?share=MS0xMjM%3D". This tab keeps its code until the home page opens:
 * others may be opening something else. It stays in the address, which another browser may be sent; that no reload opens the
 * thing again, the history's state tells.
 */
export function keepSharedCode(): void {
  const code = codeInAddress()
  try {
    if (code && history.state === null) sessionStorage.setItem(CODE, code)
  } catch {
    // Where nothing is stored, each start opens it.
  }
}

/** For whoever has read this storage already. */
export const hasSharedCode = (): boolean => sessionStorage.getItem(CODE) !== null

export function takeSharedCode(): string | undefined {
  try {
    const code = sessionStorage.getItem(CODE) ?? undefined
    sessionStorage.removeItem(CODE)
    return code
  } catch {
    return codeInAddress()
  }
}
