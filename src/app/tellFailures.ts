import { watch } from 'vue'
import { ToastUtil } from '@/app/feedback/ToastUtil'
import type { Loader } from '@/app/state/Loader'

/** Says these words whenever the record doesn't come, also after a retry. */
export function tellFailure(loader: Pick<Loader<unknown>, 'hasFailed'>, words: string): void {
  watch(
    () => loader.hasFailed,
    (hasFailed) => hasFailed && ToastUtil.showToast(words),
  )
}
