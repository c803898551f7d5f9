/*
 * Describes the tables with which the staff runs the points centre: check-in streaks, tasks,
 * lotteries and parcels to send. Each table pairs fixed columns with a rows function that reads
 * the stores whenever it is called, so a row shows the state after the last action. The cells have
 * to follow the order of the columns. The buttons in actions change data through the same
 * functions and stores that the rows read from.
 */
import { addressText } from '../../../src/booking/address.ts'
import { DeliveryStatus, TaskKind } from '../../../src/service/model/kinds.ts'
import type { StaffTable } from '../../base/operator.ts'
import { type Account, accounts, personOf } from '../../base/people.ts'
import { PERIOD_COLUMNS, periodActions, periodCells } from '../../base/period.ts'
import { newestFirst } from '../../base/time.ts'
import { addressRecord } from '../address/index.ts'
import { countCheckInDays, endStreak, lengthenStreak } from './dailyCheckIn.ts'
import { lotteries } from './draw.ts'
import type { Reward } from './seed/history.ts'
import { tasks } from './seed/tasks.ts'
import { rewards } from './store.ts'
import { countForTask, describeTask, isUndone } from './tasks.ts'

/** Those who have a phone to log in with. */
const users = () => accounts.list({ disabled: false }).filter(({ phone }) => phone)

/**
 * The answers reach run in the order of asks, first the carrier and then the tracking number.
 * Setting the status to sent also takes the parcel off the list below, which holds unsent ones
 * only.
 */
const send = (parcel: Reward) => ({
  asks: ['快递公司', '快递单号'],
  run: (company_name = '', tracking_number = '') =>
    rewards.change(parcel, { status: DeliveryStatus.sent, company_name, tracking_number }),
})

const sending: StaffTable = {
  title: '积分发货',
  columns: ['用户', '来源', '物品', '收货人', '地址', '留言'],
  rows: () =>
    newestFirst(rewards.list({ status: DeliveryStatus.unsent })).map((parcel) => {
      // Remarks are optional in a reward, so a missing one becomes an empty cell.
      const { id, user_id, prize_id, name, address, remarks = '' } = parcel
      // A parcel without an address gets no actions, so it can't be marked as sent before the user
      // has chosen one. The source is told by prize_id alone; a part of a pack has only a
      // parent_id and is shown as exchanged.
      return {
        id,
        cells: [
          personOf(user_id).nickname,
          prize_id ? '抽奖' : '兑换',
          name,
          address ? `${address.name} ${address.mobile}` : '',
          address ? addressText(addressRecord(address), '') : '等用户添加地址',
          remarks,
        ],
        actions: address && { 发货: send(parcel) },
      }
    }),
}

const streaks: StaffTable = {
  title: '签到',
  columns: ['昵称', '手机号', '积分', '连续天数'],
  rows: () =>
    users().map((user) => ({
      id: user.id,
      cells: [user.nickname, user.phone, user.points, countCheckInDays(user)],
      actions: { 加一天: () => lengthenStreak(user), 中断: () => endStreak(user) },
    })),
}

/** What the staff counts by hand, with the button for it. Signing in and sharing count by themselves. */
const BY_STAFF: Partial<Record<TaskKind, string>> = {
  [TaskKind.watch]: '观看',
  [TaskKind.like]: '点赞',
  [TaskKind.comment]: '评论',
  [TaskKind.other]: '资料',
}

/**
 * Leaves the tasks 11, 14, 15 and 3, in this order. The welcome gift is of the kind other too, but
 * its times of 0 keeps it out, as there is nothing to count.
 */
const staffTasks = tasks.filter(({ kind, times }) => BY_STAFF[kind] && times > 0)

/**
 * Finished tasks lose their button: at 2 of 5 videos it is there, at 3 of 3 likes it is gone. The
 * label is the key of the object, so two staff tasks of one kind would leave only the later one's
 * button.
 */
const stepsFor = (user: Account) =>
  Object.fromEntries(
    staffTasks
      .filter((task) => isUndone(user, task))
      .map((task) => [`${BY_STAFF[task.kind]}+1`, () => countForTask(user, task)]),
  )

/**
 * Columns and cells are both made from staffTasks, which keeps them aligned when a task is added.
 */
const taskTable: StaffTable = {
  title: '积分任务',
  columns: ['昵称', '手机号', ...staffTasks.map(({ kind }) => BY_STAFF[kind] ?? '')],
  rows: () =>
    users().map((user) => ({
      id: user.id,
      cells: [user.nickname, user.phone, ...staffTasks.map((task) => `${describeTask(user, task).curr}/${task.times}`)],
      actions: stepsFor(user),
    })),
}

const drawTable: StaffTable = {
  title: '积分抽奖',
  columns: ['名称', '每次积分', ...PERIOD_COLUMNS],
  // Ended lotteries are listed as well, and the new period that an action hands over is written to
  // the lottery of its row.
  rows: () =>
    lotteries.list().map((lottery) => ({
      id: lottery.id,
      cells: [lottery.name, lottery.cost, ...periodCells(lottery)],
      actions: periodActions(lottery, (period) => lotteries.change(lottery, period)),
    })),
}

export const staffTables = [streaks, taskTable, drawTable, sending]
