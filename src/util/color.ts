export const AppColor = {
  /** A colour of the back end (RRGGBB or AARRGGBB, with or without "#") for a style; nothing when it is none. */
  hex(text: string | null | undefined): string | undefined {
    const digits = text?.replaceAll('#', '') ?? ''
    if (!/^([\da-f]{6}|[\da-f]{8})$/i.test(digits)) return undefined
    return `#${digits.slice(-6)}${digits.slice(0, -6)}`
  },
}
