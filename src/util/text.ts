const EMAIL =
  /^(?:[^\s<>()[\]\\.,;:@"]+(?:\.[^\s<>()[\]\\.,;:@"]+)*|".+")@(?:\[\d{1,3}(?:\.\d{1,3}){3}\]|(?:[a-z\d-]+\.)+[a-z]{2,})$/i
const MOBILE = /^1[3-9]\d{9}$/
const PHONE_NUMBER = /^(?=.{9,16}$)\+*\(?\d{1,4}\)?[\d\s./-]*$/s

/** A mobile number of the mainland as phones keep it in their contacts, "+86 138 0013 8000", with unseen marks around it. */
const KEPT_MOBILE = /^[\s\u202a-\u202e]*(?:\+86)?\s*(1[3-9]\d)[\s-]?(\d{4})[\s-]?(\d{4})[\s\u202a-\u202e]*$/

/** Reduces a mainland mobile number that was copied from the contacts to its eleven digits. Any other text stays as it is. */
export const plainMobile = (text: string): string => text.replace(KEPT_MOBILE, '$1$2$3')

/** What nearly all forms take for a phone number: one of any country, as people write it. */
export const isPhoneNumber = (text: string): boolean => PHONE_NUMBER.test(text)

/** Neither an e-mail address nor a number with its calling code. */
const LOCAL_NUMBER = /^[\d\s()./-]+$/

/**
 * Joins a calling code and the number that was typed behind it, for requests that have one field for both: without its code,
 * the number could be one of another country. Chinese numbers need none. A zero at the beginning is dialled only within the
 * country, and left out.
 */
export const withCallingCode = (text: string, code: string): string =>
  code !== '+86' && LOCAL_NUMBER.test(text) ? code + text.replace(/\D/g, '').replace(/^0/, '') : text

/** The message for a number from Hong Kong or Macao without its calling code, which nobody could call. */
export const askForCallingCode = (text: string): string | undefined =>
  /^[2-9]\d{6,7}$/.test(text) ? '请在手机号前加上区号，如+852' : undefined

/** What is wrong with a number in a field without a calling code beside it, if anything. */
export const complaintAboutPhone = (text: string): string | undefined =>
  isPhoneNumber(text) ? undefined : (askForCallingCode(text) ?? '请输入正确的手机号')

/** Whether this is a mobile number of the mainland, or the beginning of one. People write those without their +86. */
export const isMainlandNumber = (text: string): boolean => /^(1[\d\s-]*)?$/.test(text.trim())

/** A mobile number of the mainland, or one from abroad. */
export const isContactPhone = (text: string): boolean =>
  isMainlandNumber(text) ? StringUtil.isPhone(text) : isPhoneNumber(text)

/**
 * What a field for an SMS code holds after an input. If the phone fills in six digits at once, or people paste them with the
 * whole message, they replace what was there before.
 */
export function takeCode(typed: string, before: string): string {
  const added = typed.startsWith(before) ? typed.slice(before.length) : typed
  return /(?<!\d)\d{6}(?!\d)/.exec(added)?.[0] ?? typed
}

export const StringUtil = {
  isEmail: (text: string): boolean => EMAIL.test(text),
  /** Only for the forms that ask for a mobile number of the mainland. */
  isPhone: (text: string): boolean => MOBILE.test(text),
}

type MaybeText = string | null | undefined

export const TextUtil = {
  /** The back end writes some missing texts as "null". */
  isEmpty(text: MaybeText): boolean {
    const trimmed = text?.trim()
    return !trimmed || trimmed === 'null'
  },

  /** The back end's words for a coupon that was received, or the app's own if it sends none. */
  isEmptyWith(text: MaybeText): string {
    return TextUtil.isEmpty(text) ? '领取成功' : (text ?? '').trim()
  },
}

export const Base64Util = {
  encode(text: string): string {
    const bytes = new TextEncoder().encode(text)
    return btoa(Array.from(bytes, (byte) => String.fromCharCode(byte)).join(''))
  },

  /** Nothing for what isn't Base64. */
  decode(code: string): string | undefined {
    try {
      return new TextDecoder().decode(Uint8Array.from(atob(code), (byte) => byte.charCodeAt(0)))
    } catch {
      return undefined
    }
  },
}

let characters: Intl.Segmenter | undefined

/** The characters as people see them: an emoji is one, however many codes it takes. */
export function charactersOf(text: string): string[] {
  characters ??= new Intl.Segmenter('zh', { granularity: 'grapheme' })
  return Array.from(characters.segment(text), ({ segment }) => segment)
}

/** Whether a counter isn't zero. Some records have it in short already, such as "1.2万". */
export const isCounted = (count: number | string | null | undefined): boolean =>
  !['', '0'].includes(String(count ?? ''))

/** A counter in short: 9999, 1.2万, 999+万. */
export function shortCount(count: number | null | undefined): string {
  if (!count) return '0'
  if (count < 10_000) return String(count)
  return count < 10_000_000 ? `${(count / 10_000).toFixed(1)}万` : '999+万'
}
