import { ToastUtil } from '@/app/feedback/ToastUtil'
import { action } from '@/app/state/action'
import { Loader } from '@/app/state/Loader'
import type { ShowType } from '@/component/EmptyView.vue'
import { navigator } from '@/navigation/Navigator'
import type { PointsTask } from '@/service/api/payment/points'
import * as MainService from '@/service/MainService'
import { type BaseModel, SUCCESS } from '@/service/model/BaseModel'
import { openAddresses, openDescription, openHistory, showMore } from '../more'
import SignRuleDialog from './SignRuleDialog.vue'
import SignSuccessDialog from './SignSuccessDialog.vue'
import { nextReward } from './signStrip'
import { TasksController } from './TasksController'

const SHOWN_TASKS = 5

/** Those with a reward waiting are asked for first, so that open ones never crowd them out. */
async function loadFirstTasks(): Promise<BaseModel<PointsTask[]>> {
  const answer = await MainService.getBeforeFiveTaskList({ state: 1, limit: SHOWN_TASKS })
  if (answer.code !== SUCCESS) return answer
  const waiting = answer.data?.list ?? []
  const limit = SHOWN_TASKS - waiting.length
  const filling = limit > 0 ? await MainService.getBeforeFiveTaskList({ state: 2, limit }) : undefined
  const open = filling?.code === SUCCESS ? filling.data?.list : undefined
  return { ...answer, data: [...(open ?? []), ...waiting] }
}

export class PointsCenterPageController extends TasksController {
  readonly config = new Loader(() => MainService.getSignConfig())
  readonly tasks = new Loader(loadFirstTasks)
  showType: ShowType = 'loading'

  readonly toSign = action(async () => {
    if (!this.config.data) return
    if (this.todayIsSignIn) return ToastUtil.showToast('今日已经签到过了')
    const reward = nextReward(this.config.data)?.show_name
    const { code, message } = await MainService.pointsSign()
    if (code !== SUCCESS) return message ? ToastUtil.showToast(message) : undefined
    void this.tasks.refresh()
    await this.config.refresh()
    if (this.entry.isOpen) void navigator.dialog(SignSuccessDialog, { days: this.config.data?.day_num ?? 0, reward })
  })

  get todayIsSignIn(): boolean {
    return this.config.data?.today_is_sign_in ?? false
  }

  override onInit() {
    void this.bindData()
  }

  async bindData(): Promise<void> {
    this.showType = 'loading'
    const [, hasTasks] = await Promise.all([this.config.refresh(), this.renewTasks()])
    this.showType = this.config.data && hasTasks ? 'success' : 'error'
  }

  /** Points are spent or earned there; the mall, too, leads on to the tasks. */
  async visit(name: '/me/integral/shopping' | '/me/points_draw/pointsDraw' | '/me/task_center/taskCenter') {
    await navigator.open(name)
    if (this.entry.isOpen) await Promise.all([this.config.refresh(), this.renewTasks()])
  }

  showMore(): void {
    void showMore({
      我的收货地址: openAddresses,
      积分明细: openHistory,
      积分说明: openDescription,
      签到规则: () => navigator.dialog(SignRuleDialog),
    })
  }

  protected goToSign(): unknown {
    return this.todayIsSignIn ? ToastUtil.showToast('今日已签到，明日再来吧') : this.toSign()
  }

  protected afterClaim() {
    void this.config.refresh()
    return this.tasks.refresh()
  }

  /** Answers whether both went well. */
  protected async renewTasks(): Promise<boolean> {
    const answers = [await MainService.refreshTaskList(), await this.tasks.refresh()]
    return answers.every((answer) => answer?.code === SUCCESS)
  }
}
