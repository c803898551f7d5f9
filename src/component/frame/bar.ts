import type { InjectionKey, Ref } from 'vue'

/** Whether the app bar lies clear over a picture: then its buttons stand on dark squares. */
export const barIsClearKey: InjectionKey<Readonly<Ref<boolean>>> = Symbol('bar')
