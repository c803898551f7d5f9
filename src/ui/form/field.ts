import { type InjectionKey, inject } from 'vue'

/** A row's label belongs to the field in it: a tap on the word reaches the field, and a screen reader names it. */
export const fieldIdKey: InjectionKey<string> = Symbol('field')

export function useFieldId(): string | undefined {
  return inject(fieldIdKey, undefined)
}
