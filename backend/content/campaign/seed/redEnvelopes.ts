import { fromDayToDay, type Period } from '../../../base/period.ts'
import { hasPassed } from '../../../base/time.ts'

export interface Envelope extends Period {
  readonly id: number
  readonly name: string
  /** What counts: yuan spent, or friends invited. */
  readonly way: 'spend' | 'invite'
  /** What each person has to reach to get a part, and all people together. */
  readonly threshold: number
  readonly target: number
  /** What people whom this back end doesn't know have brought, and how many they are. */
  readonly brought: number
  readonly joined: number
  /** The yuan that are shared out, once. */
  readonly pot: number
  readonly isPaid: boolean
}

type Row = [
  name: string,
  Envelope['way'],
  threshold: number,
  target: number,
  brought: number,
  joined: number,
  pot: number,
  Period,
]

export function seededEnvelopes(): Envelope[] {
  const rows: Row[] = [
    ['邀五位好友，瓜分两万元旅行金', 'invite', 5, 2000, 1639, 1286, 20_000, fromDayToDay(-1, 6)],
    ['出游满两千，一起分五万元红包', 'spend', 2000, 500_000, 318_460, 842, 50_000, fromDayToDay(-2, 18)],
    ['周末召集令，三位好友就能分', 'invite', 3, 800, 0, 0, 3000, fromDayToDay(2, 5)],
    ['上月海岛季消费红包', 'spend', 1000, 200_000, 236_900, 517, 10_000, fromDayToDay(-45, -15)],
    ['老带新挑战，十人成队', 'invite', 10, 5000, 3126, 934, 30_000, fromDayToDay(-30, -16)],
  ]
  return rows.map(([name, way, threshold, target, brought, joined, pot, period], place) => ({
    id: place + 1,
    name,
    way,
    threshold,
    target,
    brought,
    joined,
    pot,
    isPaid: hasPassed(period.end_time) && brought >= target,
    ...period,
  }))
}

export function envelopeRules({ way, threshold, target, start_time, end_time }: Envelope): string {
  const [own, all, counted] =
    way === 'spend'
      ? [`消费满 ${threshold} 元`, `消费满 ${target} 元`, '按活动期间的实付金额计算，已退款的订单不计入。']
      : [`邀请 ${threshold} 位好友`, `邀请 ${target} 位好友`, '好友须在活动期间通过你的链接注册，且此前没有沐程账号。']
  return `
<h3>活动时间</h3><p>${start_time.slice(0, 16)} 至 ${end_time.slice(0, 16)}</p>
<h3>怎么分红包</h3>
<ol><li>你自己${own}，就获得瓜分资格。</li><li>所有人合计${all}，活动即告成功，红包由获得资格的人平分。</li><li>${counted}</li></ol>
<h3>怎么到账</h3><p>活动成功后，红包会在 7 个工作日内存入你的钱包；没有达成总目标则不发放。</p>`
}
