import { ToastUtil } from '@/app/feedback/ToastUtil'
import { endWithOwner, Reactive } from '@/navigation/Reactive'
import type { MapGroup, MapMarker } from '@/service/api/map'
import * as MainService from '@/service/MainService'
import { SUCCESS } from '@/service/model/BaseModel'

export type Outcome = 'found' | 'nothing' | 'failed' | 'outdated'

/** The markers in their groups: all of the island, or what a word has found. Word and groups only change together. */
export class MapGroups extends Reactive {
  listData: MapGroup[] = []
  /** Empty for the whole map. */
  searchText = ''
  tabIndex = 0
  /** Why there are no groups, as long as there are none. */
  state: 'loading' | 'error' | 'empty' = 'loading'

  private requests = 0
  private shownRequest = 0
  private isOver = false

  constructor() {
    super()
    endWithOwner(() => {
      this.isOver = true
    })
  }

  get markerList(): MapMarker[] {
    return this.listData[this.tabIndex]?.list ?? []
  }

  /** `isWanted` is asked when the answer is there: whoever searched may have given up by then. */
  async load(word = '', isWanted = () => true): Promise<Outcome> {
    const request = ++this.requests
    if (!word) this.state = 'loading'
    const answer = await MainService.mapListDataV2(word ? { source: 2, entry: word } : { source: 1 })
    if (this.isOver || request < this.shownRequest || !isWanted()) return 'outdated'
    if (!word) this.state = answer.code === SUCCESS ? 'empty' : 'error'
    if (answer.code !== SUCCESS) {
      ToastUtil.showToast(answer.message ?? '请求失败')
      return 'failed'
    }
    if (!answer.data?.some(({ list }) => list?.length)) return 'nothing'

    this.shownRequest = request
    this.listData = answer.data
    this.searchText = word
    if (this.tabIndex >= answer.data.length) this.tabIndex = 0
    return 'found'
  }
}
