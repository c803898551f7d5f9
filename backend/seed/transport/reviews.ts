/*
 * Prepares review seeds for ferries and transfers. Each ride brings its own id and pictures and
 * gets the praise written for its type, while the exchanges are shared by both types.
 */
import { ProductType } from '../../../src/service/model/kinds.ts'
import { photo } from '../../base/picture.ts'
import type { ReviewSeed } from '../../review/index.ts'
import { reviewsSaying } from '../reviews.ts'
import type { Ride } from './plan.ts'

/**
 * `praise[type]` looks texts up by the ride's type, so a further type of ride needs a list here
 * too.
 */
const praise = {
  [ProductType.ferry]: [
    '准点开船，船员一直提醒穿好救生衣，带着爸妈也很安心。',
    '海水的颜色比照片还好看，一路上手机就没放下过。',
    '前一天客服把码头的位置和照片都发来了，到了直接上船。',
    '回程有点浪，容易晕船的记得坐后排，船上有免费的晕船药。',
    '船很干净，冰水管够。孩子说明年还要来。',
    '比在码头现买便宜，也不用排队讲价。',
    '船长看我们喜欢，特意绕了一段路去看海鹰。',
    '整体不错，就是码头人多，最好早到二十分钟。',
    '第二次订了，还是同一位船长，居然还记得我们。',
    '早上下雨，客服主动帮忙改到下午，结果碰上了彩虹。',
    '防晒一定要涂够，别的都不用操心。',
  ],
  [ProductType.transfer]: [
    '航班晚点一个小时，出来时司机还举着牌子在等，很感动。',
    '车里干净，空调很足，三个大箱子都放得下。',
    '比约定的时间早到十分钟，一路开得很稳。',
    '半夜落地也不慌，不用和出租车讲价，直接到酒店门口。',
    '司机会几句中文，还告诉我们哪里换钱划算。',
    '备注了儿童座椅，上车时已经装好了。',
    '出口人多，找了一会儿才看到牌子，其他都好。',
    '来回都订的这家，价格就是页面上的，没有另收钱。',
    '顺路在便利店停了五分钟让我们买电话卡，很贴心。',
  ],
}

/**
 * `as const` keeps each entry a pair of question and answer; without it the type would widen to
 * arrays of any length.
 */
const exchanges = [
  ['请问带三岁的孩子合适吗？', '合适的，我们同行就有小朋友。'],
  ['需要提前多久订呀？', '旺季最好提前三天，我是前一晚订的，差点没位子。'],
  ['要给小费吗？', '不强求，我们给了一百泰铢。'],
  ['雨季去会不会受影响？', '阵雨居多，一会儿就停了。'],
  ['看完就下单了，谢谢分享。', '玩得开心！'],
] as const

/** What has no price has no reviews. */
export const reviewsOn = (rides: readonly Ride[]): ReviewSeed[] =>
  reviewsSaying(
    rides.map(({ id, type, price, pictures }) => ({
      id,
      isReviewed: !!price,
      photos: pictures.map(photo),
      praise: praise[type],
    })),
    exchanges,
  )
