import { Pager, rowsIn } from '@/app/state/Pager'
import type { Promotion } from '@/component/promotion/promotion'
import { Controller } from '@/navigation/controller'
import type { Paged } from '@/service/api/common'
import * as MainService from '@/service/MainService'
import type { ServiceAnswer } from '@/service/model/ServiceAnswer'

type Kind = Promotion['kind']
/** A promotion with its id, by which the pager tells the rows apart. */
type Row = Promotion & { readonly id?: number }

export const TABS: readonly { value: Kind; label: string }[] = [
  { value: 'deal', label: '团购秒杀' },
  { value: 'combo', label: '折扣优惠' },
  { value: 'redEnvelope', label: '现金红包' },
]

function rowsOf<Item extends { id?: number }>(
  answer: Promise<ServiceAnswer<Paged<Item> | null>>,
  read: (item: Item) => Promotion,
) {
  return rowsIn(answer, (data) => ({
    result: data.result?.map((item): Row => ({ ...read(item), id: item.id })),
    total: data.total ?? 0,
  }))
}

const LISTS = {
  deal: (page: number) => rowsOf(MainService.activityList({ page }), (item) => ({ kind: 'deal', item })),
  combo: (page: number) => rowsOf(MainService.offerList({ page }), (item) => ({ kind: 'combo', item })),
  redEnvelope: (page: number) => rowsOf(MainService.redList({ page }), (item) => ({ kind: 'redEnvelope', item })),
}

export class PromotionListController extends Controller<'/home/marketingMain'> {
  tab: Kind = 'deal'
  readonly promotions = new Pager((page) => LISTS[this.tab](page))

  override onInit() {
    void this.promotions.load()
  }

  chooseTab(tab: Kind): void {
    this.tab = tab
    void this.promotions.load({ clear: true })
  }
}
