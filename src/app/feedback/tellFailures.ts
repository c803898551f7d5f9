import { watch } from 'vue'
import { ToastUtil } from './ToastUtil'

/** Says so whenever a load fails, also one that a pull or the error view started. */
export function tellFailures(loader: { readonly hasFailed: boolean }, failure: string): void {
  watch(
    () => loader.hasFailed,
    (hasFailed) => hasFailed && ToastUtil.showToast(failure),
  )
}
