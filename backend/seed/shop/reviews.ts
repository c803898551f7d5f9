/*
 * Prepares review seeds for the goods by handing each plan's pictures, the shared praise and the
 * question-and-answer pairs to `reviewsSaying`.
 */
import { photo } from '../../base/picture.ts'
import type { ReviewSeed } from '../../review/index.ts'
import { type Exchange, reviewsSaying } from '../reviews.ts'
import { goodsPlans } from './goods.ts'

const praise = [
  '在岛上没买够，回来居然在这里找到了，和当地的一模一样。',
  '第三天就到了，包装很仔细，还夹了一张手写的小卡片。',
  '实物比图片好看，同事看到都来问链接。',
  '出发前一周下的单，正好赶上，整趟旅行都很满意。',
  '第二次回购了，这次多带了两份送人。',
  '价格比机场便宜不少，也省得自己背回来。',
  '东西不错，就是快递盒子压了一个角，客服马上补了优惠券。',
  '给妈妈买的，她很喜欢，说下次要跟我一起去。',
  '一拆开就想起在海边的那几天，值了。',
]

const exchanges: Exchange[] = [
  ['请问几天能到呀？', '我在杭州，三天就到了。'],
  ['送人合适吗？', '合适的，包装挺好看，还有手提袋。'],
  ['和图片差别大吗？', '几乎没差别，我的图没加滤镜。'],
  ['看完就下单了，谢谢分享。', '不客气，希望你也喜欢！'],
]

/**
 * The id is the plan's place plus one, so it relies on the order of `goodsPlans`. Goods with zero
 * sales are passed on as not reviewed.
 */
export const goodsReviews = (): ReviewSeed[] =>
  reviewsSaying(
    goodsPlans.map(({ sales, pictures }, place) => ({
      id: place + 1,
      isReviewed: sales > 0,
      photos: pictures.map(photo),
      praise,
    })),
    exchanges,
  )
