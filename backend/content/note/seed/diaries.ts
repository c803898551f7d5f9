import type { VideoName } from '../../../base/pictureNames.ts'
import { nth, seededRandom } from '../../../base/seededRandom.ts'
import type { NoteSeed } from './seed.ts'
import { clips } from './videos.ts'

/** The titles that seven travellers gave to the same clip in their diaries. */
const entries: Partial<Record<VideoName, readonly string[]>> = {
  'window-seat': [
    '起飞了，工作群再见',
    '云层上面永远是晴天',
    '机翼尖上挂着太阳',
    '订好了泳池酒店，一路都在笑',
    '邻座也是去跳岛的',
    '舍不得放下遮光板',
    '还有一小时就到海边',
  ],
  'jungle-fall': [
    '从大象保护营出来，顺路看瀑布',
    '鞋湿了，心情很好',
    '雨林里没有信号，正好',
    '蹚过三条小溪才到',
    '潭水凉得人直跳脚',
    '听见长臂猿在对面叫',
    '在石头上吃完了午饭',
  ],
  'sunset-swing': [
    '看日落不用去山顶',
    '排了十分钟的秋千',
    '等天黑透了就去夜市',
    '泳池酒店门口就是这片海',
    '粉色只有七分钟',
    '海风把一天都吹慢了',
    '今天什么也没干，很满意',
  ],
  'reef-turtle': [
    '浮潜第一次下水就中奖',
    '它看了我一眼',
    '跟着海龟游了五十米',
    '面镜里全是蓝色',
    '浮潜到手指起皱才上船',
    '原来海底这么热闹',
    '憋着气，不敢惊动它',
  ],
  'golden-bay': [
    '在船上看日落，四面都是金色',
    '收帆之前的最后一段',
    '海面像化开的蜂蜜',
    '船长让我掌了一会儿舵',
    '躺在甲板上等星星',
    '这一刻没人说话',
    '回港的路希望再长一点',
  ],
  'lantern-night': [
    '为了水灯节改签了机票',
    '我的那一盏飞得最歪',
    '逛完夜市，一抬头',
    '愿望写得太满，差点飞不动',
    '水灯节的河比白天还亮',
    '和陌生人一起放了一盏灯',
    '古城今晚不睡觉',
  ],
  'emerald-bay': [
    '跳岛第一站，已经不想走了',
    '山是从海里长出来的',
    '船夫关了马达让我们听',
    '绿得像一块果冻',
    '拐过这座山还有一座',
    '早起换来的空海湾',
    '把脚伸进海里坐了一路',
  ],
  'beach-above': [
    '沙子细得像面粉',
    '租一把伞，躺一整天',
    '从岸边就能浮潜',
    '换个高度看今天的海',
    '数了数，海有五种蓝',
    '防晒霜用掉了半瓶',
    '末班船开走以前',
  ],
  'ferry-crossing': [
    '去皮皮岛的早班船',
    '跳岛全靠它',
    '岛在身后越来越小',
    '甲板上的泡面特别香',
    '没晕船，值得记一笔',
    '海鸥跟了我们一路',
    '最后一程，下次再见',
  ],
}

const WRITERS = [3, 6, 8, 10, 11, 12, 13]
const days = clips.filter(({ video }) => entries[video])

/** Older videos: seven diaries of one round trip, enough for a second page of search results. */
export const diaryNotes: readonly NoteSeed[] = Array.from({ length: WRITERS.length * days.length }, (_, place) => {
  const { video, stills, tag, tours, place: where } = nth(days, place)
  const diary = Math.floor(place / days.length)
  const title = nth(entries[video] ?? [], diary)
  return {
    id: 401 + place,
    title,
    text: `泰国旅行日记第 ${(place % days.length) + 1} 天，${where}。${title}。`,
    place: where,
    author: nth(WRITERS, diary),
    picture: video,
    still: nth([video, ...stills], diary),
    cardHeight: 560 + 50 * seededRandom(place, 'diary', 5),
    video,
    tags: /[岛湾]$/.test(where) ? [tag, '跳岛季'] : [tag],
    tours,
    likes: seededRandom(place, 'diary likes', 900),
  }
})
