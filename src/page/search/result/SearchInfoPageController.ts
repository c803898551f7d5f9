import { Loader } from '@/app/state/Loader'
import { Controller } from '@/navigation/controller'
import type { Findings } from '@/service/api/search'
import * as MainService from '@/service/MainService'
import { dataOf, SUCCESS } from '@/service/model/BaseModel'
import { GENERAL_SEARCH } from '../searches'

/** What is found, in the order of the tabs. */
export const KINDS = ['package', 'area', 'strategy'] as const

/** The tours, destinations and notes that one word finds. */
export class SearchInfoPageController extends Controller<'/SearchInfoPage'> {
  readonly findings = new Loader(() => this.find())
  /** What stands in the field. */
  searchText = this.entry.argument
  tabIndex = 0

  private word = ''

  override onInit() {
    void this.search()
  }

  get state() {
    return this.word ? this.findings.state : 'empty'
  }

  async search() {
    const word = this.searchText
    this.word = word
    if (!word) return
    const answer = await this.findings.refresh({ clear: true })
    if (answer?.code === SUCCESS) GENERAL_SEARCH.history.add(word)
  }

  private async find() {
    const answer = await MainService.search({ entry: this.word })
    // Rows that are only read again stay in sight.
    if (!this.findings.data) this.showFound(dataOf(answer) ?? {})
    return answer
  }

  private showFound(found: Findings) {
    const hasAny = (kind: keyof Findings | undefined) => !!kind && !!found[kind]?.length
    if (!hasAny(KINDS[this.tabIndex])) this.tabIndex = Math.max(0, KINDS.findIndex(hasAny))
  }

  beginAnew() {
    void this.entry.replace(GENERAL_SEARCH.entry)
  }
}
