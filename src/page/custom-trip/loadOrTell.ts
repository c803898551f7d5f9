import { ToastUtil } from '@/app/ToastUtil'

interface Refreshing {
  refresh(options?: { clear?: boolean }): Promise<unknown>
  readonly hasFailed: boolean
}

/** Loads, and says so when that fails. */
export async function loadOrTell(loader: Refreshing, failure: string, options?: { clear?: boolean }): Promise<void> {
  await loader.refresh(options)
  if (loader.hasFailed) ToastUtil.showToast(failure)
}
