import { Loader } from '@/app/state/Loader'
import { writeComment } from '@/component/comment/writeComment'
import { ContentActions } from '@/component/content/ContentActions'
import { GUIDE, VIDEO_GUIDE } from '@/component/content/contentKinds'
import { Controller } from '@/navigation/controller'
import { navigator } from '@/navigation/Navigator'
import { appLog, LogAction } from '@/service/LogService'
import * as MainService from '@/service/MainService'
import CommentSheet from '../CommentSheet.vue'

/** The page of a guide, whether it has pictures or a video. */
export class GuideController extends Controller<'/strategy/guideInfo' | '/strategy/guideVideoInfo'> {
  private readonly id = this.entry.argument

  readonly guide = new Loader(() => MainService.guideInfo({ id: this.id }))

  readonly actions = new ContentActions(this.entry.name === '/strategy/guideVideoInfo' ? VIDEO_GUIDE : GUIDE, {
    content: () => this.guide.data,
    source: this.guide,
  })

  override onInit() {
    void this.guide.load()
    void appLog(LogAction.bookingStarted, this.id)
  }

  toComment() {
    return writeComment(`guide ${this.id}`, (content) => MainService.guideComment({ id: this.id, content }))
  }

  showComments() {
    void navigator.sheet(CommentSheet, { kind: 'guide', id: this.id })
  }
}
