import { navigator } from '@/navigation/Navigator'
import CodeDialog from '../overlay/CodeDialog.vue'
import OptionSheet from './OptionSheet.vue'

/** Never run: the type check fails when one of these mistakes compiles. */
export async function mistakes(options: { value: 'boat' | 'car'; label: string }[]) {
  const vehicle = await navigator.sheet(OptionSheet, { options, class: 'h-1/2' })
  void (vehicle satisfies 'boat' | 'car' | undefined)
  // @ts-expect-error: it can be a car too
  void (vehicle satisfies 'boat' | undefined)
  // @ts-expect-error: it needs options
  void navigator.sheet(OptionSheet, { title: '出行方式' })
  // @ts-expect-error: no such property
  void navigator.sheet(OptionSheet, { options, cancle: true })
  // @ts-expect-error: it needs a phone
  void navigator.dialog(CodeDialog)
}
