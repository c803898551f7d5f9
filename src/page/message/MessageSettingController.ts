import { Loader } from '@/app/state/Loader'
import { keepLetterReminder } from '@/app/user/letterReminder'
import { Controller } from '@/navigation/controller'
import type { Reminder } from '@/service/api/social/message'
import * as MainService from '@/service/MainService'
import { SUCCESS } from '@/service/model/BaseModel'
import { MessageCategory } from '@/service/model/kinds'

export class MessageSettingController extends Controller<'/MessageSetting'> {
  readonly reminders = new Loader(() => MainService.msgSetting())
  /** The categories whose switch waits for the back end. */
  readonly changing = new Set<MessageCategory>()

  override onInit() {
    void this.bindData()
  }

  async bindData() {
    await this.reminders.refresh()
    for (const reminder of this.reminders.data ?? []) this.keep(reminder)
  }

  /** The request names no position: each one that succeeds has turned the switch over. */
  async msgSet(reminder: Reminder) {
    const { sub_type } = reminder
    this.changing.add(sub_type)
    const { code } = await MainService.msgSet({ sub_type })
    this.changing.delete(sub_type)
    if (code !== SUCCESS) return
    reminder.is_remind = !reminder.is_remind
    this.keep(reminder)
  }

  private keep({ sub_type, is_remind }: Reminder) {
    if (sub_type === MessageCategory.letter) void keepLetterReminder(is_remind)
  }
}
