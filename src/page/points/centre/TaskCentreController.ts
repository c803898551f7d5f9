import { succeeds } from '@/app/feedback/succeeds'
import { ToastUtil } from '@/app/feedback/ToastUtil'
import { Loader } from '@/app/state/Loader'
import * as MainService from '@/service/MainService'
import { SUCCESS } from '@/service/model/ServiceAnswer'
import type { ShowType } from '@/ui/EmptyView.vue'
import { TasksController } from './TasksController'

const GROUPS = [
  ['新手任务', 'type1'],
  ['每日任务', 'type2'],
] as const

export class TaskCentreController extends TasksController {
  private readonly tasks = new Loader(() => MainService.getTaskList())
  private isStarting = true

  get taskGroups() {
    return GROUPS.map(([taskName, key]) => ({
      taskName,
      taskList: this.tasks.data?.[key]?.filter(({ get }) => get !== 1) ?? [],
    })).filter(({ taskList }) => taskList.length > 0)
  }

  get showType(): ShowType {
    if (this.isStarting) return 'loading'
    return this.tasks.state === 'success' && this.taskGroups.length === 0 ? 'empty' : this.tasks.state
  }

  override onInit() {
    void this.load()
  }

  async load(): Promise<void> {
    this.isStarting = true
    await this.recountTasks()
    this.isStarting = false
  }

  async getTaskList(): Promise<void> {
    const answer = await this.tasks.load()
    if (answer && answer.code !== SUCCESS) ToastUtil.showToast(answer.message || '获取任务失败')
  }

  protected goToCheckIn(): void {
    this.entry.close()
  }

  protected afterClaim() {
    return this.getTaskList()
  }

  protected async recountTasks(): Promise<void> {
    await succeeds(MainService.refreshTaskList(), '获取任务失败')
    await this.getTaskList()
  }
}
