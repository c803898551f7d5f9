import { navigator } from '@/navigation/Navigator'

/** What pages anywhere ask of the tab shell, which puts its own functions here when it opens. */
export const mainShell = {
  /** Closes the pages above the shell and chooses an entry of its bar: 0 home, 1 community, 3 videos, 4 me. */
  toIndex(_index: number): void {
    navigator.backTo('/main')
  },

  /** Offers the newest version; `isShowNewMsg` also tells that there is none, or that the check failed. */
  async checkUpdateVersion(_options?: { isShowNewMsg?: boolean }): Promise<void> {},
}
