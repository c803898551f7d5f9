/*
 * Builds the seeded video notes by crossing a few clips with the texts that several people wrote
 * about them. The clips hold what such notes share, namely video, place, tag and tours, and
 * videoNotes goes through them in rounds, taking the next title and text of each clip in every
 * round. Ids, authors and stills follow from the position alone, so the order of the clips is part
 * of the data: adding or moving one changes which note has which id.
 */
import type { PictureName, VideoName } from '../../../base/pictureNames.ts'
import type { PlaceName } from '../../../base/places.ts'
import { nth, seededRandom } from '../../../base/seededRandom.ts'
import type { NoteSeed, NoteTag } from './seed.ts'

interface Clip {
  /**
   * Serves as the note's cover too: videoNotes copies this name into picture.
   */
  readonly video: VideoName
  /** Pictures of the same day, which people put on their cards. */
  readonly stills: readonly PictureName[]
  /**
   * Where the clip was filmed. It reaches the note through the spread in videoNotes, where the
   * variable of the same name is a position in the feed.
   */
  readonly place: PlaceName
  readonly tag: NoteTag
  readonly tours: readonly number[]
  /** The notes that different people wrote with this clip. */
  readonly takes: readonly (readonly [title: string, text: string])[]
}

/**
 * Every clip has four takes, one for each round of videoNotes. The stills number from two to four,
 * so in some clips a still serves more than one take.
 */
export const clips: readonly Clip[] = [
  {
    video: 'window-seat',
    stills: ['plane-window-clouds', 'plane-in-the-air', 'airport-hall'],
    place: '普吉岛',
    tag: '海岛',
    tours: [],
    takes: [
      ['一万米高空的日出', '红眼航班唯一的补偿。空乘把灯调暗，半个机舱的人都醒了。'],
      ['请了三天假，飞去过夏天', '出发时穿羽绒服，落地换短袖。五个小时，两个季节。'],
      ['妈妈第一次坐飞机', '她盯着窗外看了一路，说云比棉花还白。'],
      ['落地前别睡着', '广播说开始下降的时候把遮光板打开，你会谢我的。'],
    ],
  },
  {
    video: 'jungle-fall',
    stills: ['jungle-waterfall', 'jungle-hanging-bridge'],
    place: '考索',
    tag: '小众秘境',
    tours: [14, 25],
    takes: [
      ['戴上耳机，听三十秒雨林', '没有配乐，水声和鸟叫都是现场的。'],
      ['三十五度的天，这里只有二十二度', '水雾扑到脸上的那一刻，觉得汗没有白流。'],
      ['向导说这个潭没有名字', '那就叫它星期三吧，我们是星期三来的。'],
      ['雨季来才看得到的水量', '路是滑了点，登山杖在入口可以借。'],
    ],
  },
  {
    video: 'sunset-swing',
    stills: ['sunset-palm-swing', 'stilt-villas', 'infinity-pool'],
    place: '卡塔海滩',
    tag: '海岛',
    tours: [13, 18],
    takes: [
      ['冲完浪，荡一会儿再回去', '胳膊已经抬不起来了，但是舍不得走。'],
      ['今天的晚霞是葡萄味的', '连着来了四天，每天的颜色都不一样'],
      ['三十岁生日，一个人来看海', '没有蛋糕，有一整片粉色的天。'],
      ['没有滤镜，真的没有', '朋友都不信，只好把视频发上来。'],
    ],
  },
  {
    video: 'reef-turtle',
    stills: ['diving-mask', 'banner-manta-reef', 'coral-garden-turtle', 'fins'],
    place: '斯米兰群岛',
    tag: '潜水',
    tours: [2, 46],
    takes: [
      ['水下八米，堵车了', '前面是一只不着急的海龟，后面是一群更不着急的鱼。'],
      ['不会游泳的我也看到了', '全程抓着教练的浮板，低头就是另一个世界。'],
      ['第一百潜，老朋友来了', '右后脚缺一小块的那只，三年前也是在这里遇见它。'],
      ['珊瑚比去年长好了', '封岛半年真的有用。大家下水记得别踩、别摸。'],
    ],
  },
  {
    video: 'golden-bay',
    stills: ['catamaran', 'yacht', 'wooden-junk'],
    place: '苏梅岛',
    tag: '海岛',
    tours: [44, 43],
    takes: [
      ['把晚饭搬到海上吃', '船开得很慢，菜上得也很慢，刚好配得上这个日落。'],
      ['风停了，帆船也不走了', '船长说那就等等吧，于是我们多看了二十分钟。'],
      ['蜜月最后一个傍晚', '说好了十周年再来，先存在这里。'],
      ['岛的西边，人少一半', '骑车过去四十分钟，路上记得加满油。'],
    ],
  },
  {
    video: 'lantern-night',
    stills: ['golden-temple-hill', 'sky-lantern-river', 'night-market-tents'],
    place: '清迈',
    tag: '城市漫步',
    tours: [9, 12],
    takes: [
      ['抬头的那一秒，眼泪就下来了', '照片看过一百遍，到了现场还是没忍住。'],
      ['河里是灯，天上也是灯', '水灯是自己用芭蕉叶折的，歪歪扭扭，漂得倒很远。'],
      ['和外婆一起许的愿', '她不肯告诉我写了什么，只说和我有关。'],
      ['在河对岸看，不用挤', '过了铁桥往北走三百米，有一段没人的河堤。'],
    ],
  },
  {
    video: 'emerald-bay',
    stills: ['sea-cave-longtail', 'mangrove-kayaks', 'long-tail-boat'],
    place: '攀牙湾',
    tag: '小众秘境',
    tours: [1, 7],
    takes: [
      ['坐早班长尾船，洞口一个人都没有', '七点出发，能比大船早到两个小时，船夫还让我们多停了一会儿。'],
      ['这片水的颜色，调不出来', '画了十年水彩，今天认输。'],
      ['涨潮才进得去的海湾', '船夫看了一眼石头上的水线，说我们还有四十分钟。'],
      ['船头的彩带是做什么的', '问了船夫，是献给船神的，每年换一次，保佑出海平安。'],
    ],
  },
  {
    video: 'harbour-fireworks',
    stills: ['night-harbour-junk', 'city-tower'],
    place: '香港',
    tag: '城市漫步',
    tours: [27],
    takes: [
      ['倒数到一的时候', '整条船的陌生人都在互相说新年快乐。'],
      ['红帆船和烟花同框了', '等了三场才等到它从正中间开过。'],
      ['小朋友捂着耳朵看完全场', '回酒店的路上问我，明天还放吗。'],
      ['转机十二小时，赶上一场烟花', '机场快线进城只要二十四分钟，行李寄存在车站。'],
    ],
  },
  {
    video: 'beach-above',
    stills: ['speedboat', 'beach-villa', 'beach-from-above'],
    place: '皇帝岛',
    tag: '海岛',
    tours: [16],
    takes: [
      ['找找看，哪把伞下面是我', '提示：黄色的，旁边有两个椰子。'],
      ['坐早船来，沙滩是空的', '十一点以后人就多了，那时候我们已经在吃午饭。'],
      ['浪花给沙滩镶了一道边', '可以盯着看一下午，什么都不想。'],
      ['船像浮在空气里', '水太清了，影子直接落在海底。'],
    ],
  },
  {
    video: 'ferry-crossing',
    stills: ['island-ferry', 'emerald-bay-longtail', 'big-ferry', 'twin-bay-viewpoint'],
    place: '皮皮岛',
    tag: '亲子',
    tours: [3],
    takes: [
      ['慢船有慢船的好', '两个小时，够吃一个菠萝，看半本书，睡一小觉。'],
      ['孩子数了一路的岛', '船上有儿童救生衣。数到第十九座睡着了，醒来正好靠岸。'],
      ['上层甲板，左边不晒', '上午去程坐左边，下午回程还是左边。'],
      ['下一站，没有汽车的小岛', '行李有小推车来接，人只管跟着走。'],
    ],
  },
]

/**
 * Ids of accounts. Twelve authors against ten clips put the takes of one clip at different
 * authors: the first clip comes at places 0, 10, 20 and 30, which fall on entries 0, 10, 8 and 6.
 * With ten authors, one person would have written all four.
 */
const AUTHORS = [4, 7, 10, 3, 11, 2, 8, 5, 13, 6, 12, 9]
/**
 * The number of rounds through the clips, so ten clips give 40 notes with the ids 101 to 140. A
 * fifth take in a clip stays unused until this is raised, and then every clip needs one.
 */
const TAKES = 4

/** Clip after clip, so that no two neighbours in the feed are alike. */
export const videoNotes: readonly NoteSeed[] = Array.from({ length: clips.length * TAKES }, (_, place) => {
  // Place runs past the ten clips, so this relies on nth to start again from the front. Tag and
  // stills are taken out because a note has them in another form; whatever else a clip holds is
  // copied into the note.
  const { takes, tag, stills, ...clip } = nth(clips, place)
  // The round, from 0 to 3. Place 23 is clip 3, the turtle, in round 2: its third take and third
  // still, with the id 124 and the author 9.
  const take = Math.floor(place / clips.length)
  const [title, text] = nth(takes, take)
  return {
    ...clip,
    id: 101 + place,
    title,
    text,
    author: nth(AUTHORS, place),
    picture: clip.video,
    still: nth(stills, take),
    cardHeight: 560 + 50 * seededRandom(place, 'height', 5),
    tags: [tag],
    likes: 40 + seededRandom(place, 'likes', 4000),
  }
})
