import { openOrder } from '@/app/jump/openOrder'
import { action } from '@/app/state/action'
import { Pager } from '@/app/state/Pager'
import { Application } from '@/app/user/Application'
import { findViewerId } from '@/app/user/findViewerId'
import { Controller } from '@/navigation/controller'
import { navigator } from '@/navigation/Navigator'
import type { Notice } from '@/service/api/message'
import * as MainService from '@/service/MainService'
import { MessageCategory, ProductType } from '@/service/model/kinds'
import { deleteNotice, noticeLists } from './notices'
import { openSubject } from './subjects'

export class NoticeListController extends Controller<'/NoticeList'> {
  readonly category = this.entry.argument
  readonly list = noticeLists[this.category] ?? { title: '消息' }
  readonly notices = new Pager((page) => MainService.msgListV2({ sub_type: this.category, page }))

  get viewerId(): number {
    return Application.viewerId
  }

  override onInit() {
    void this.notices.load()
    void findViewerId()
  }

  readonly openSubject = action((notice: Notice) => openSubject(notice, this.category, this.entry))

  async toDelete(notice: Notice) {
    if (await deleteNotice(notice)) this.notices.remove(({ id }) => id === notice.id)
  }

  /** Opens what the link at the foot of a card leads to. */
  follow(notice: Notice) {
    const { product_type: type, order_sn, product_id } = notice
    if (this.category === MessageCategory.activity) void navigator.open('/MessageActivityDetail', notice)
    else if (this.category === MessageCategory.report) void navigator.open('/MessageReportDetail', notice)
    else if (type && type in ProductType) void openOrder({ type, order_id: order_sn ?? '', product_id })
  }
}
