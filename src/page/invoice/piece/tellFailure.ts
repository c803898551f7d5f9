import { watch } from 'vue'
import type { Loader } from '@/app/Loader'
import { ToastUtil } from '@/app/ToastUtil'

/** Says these words whenever the record doesn't come, also after a retry. */
export function tellFailure(loader: Pick<Loader<unknown>, 'hasFailed'>, words: string): void {
  watch(
    () => loader.hasFailed,
    (hasFailed) => hasFailed && ToastUtil.showToast(words),
  )
}
