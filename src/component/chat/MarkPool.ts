import { ToastUtil } from '@/app/feedback/ToastUtil'
import * as MainService from '@/service/MainService'
import { SUCCESS } from '@/service/model/BaseModel'

const MIN_MARKS = 6

/** The back end issues the ids of messages ahead, so that one has its name before it is sent. */
export class MarkPool {
  private readonly marks: string[] = []
  private refilling: Promise<void> | undefined

  /** All who wait share one request, and get their turn in the order in which they came. */
  async refill(): Promise<void> {
    if (this.marks.length < MIN_MARKS) this.refilling ??= this.fetch()
    await this.refilling
  }

  /** Returns `undefined` if there is none; the user has been told. */
  async take(): Promise<string | undefined> {
    await this.refill()
    return this.takeNow()
  }

  takeNow(): string | undefined {
    return this.marks.pop()
  }

  private async fetch(): Promise<void> {
    const answer = await MainService.getMessageMarks()
    this.refilling = undefined
    if (answer.code !== SUCCESS) ToastUtil.showToast(answer.message ?? '')
    else if (Array.isArray(answer.data?.marks)) this.marks.push(...answer.data.marks.map(String))
  }
}
