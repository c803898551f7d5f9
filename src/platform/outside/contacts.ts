export interface Contact {
  name: string
  phone: string
}

declare global {
  interface Navigator {
    /** Only Chrome on Android has this. */
    contacts?: { select(keys: ('name' | 'tel')[]): Promise<{ name?: string[]; tel?: string[] }[]> }
  }
}

const MOBILE_DIGITS = 11

export const hasContacts = (): boolean => navigator.contacts !== undefined

/** Lets the user pick one of the phone's contacts; nothing when they don't, or the phone refuses. */
export async function pickContact(): Promise<Contact | undefined> {
  const [picked] = (await navigator.contacts?.select(['name', 'tel']).catch(() => undefined)) ?? []
  if (!picked) return undefined
  // Numbers are kept as "+86 138 0013 8000".
  return { name: picked.name?.[0] ?? '', phone: (picked.tel?.[0] ?? '').replace(/\D/g, '').slice(-MOBILE_DIGITS) }
}
