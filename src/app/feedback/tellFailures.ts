import { watch } from 'vue'
import { ToastUtil } from './ToastUtil'

/**
 * Shows a toast whenever loading fails, also after people have pulled the list down or tapped the error view. Few pages need it:
 * `LoadedView` and `PagedList` show the failure anyway.
 */
export function tellFailures(loader: { readonly hasFailed: boolean }, failure: string): void {
  watch(
    () => loader.hasFailed,
    (hasFailed) => hasFailed && ToastUtil.showToast(failure),
  )
}
