/*
 * Supplies the seeded travel notes as a fixed list of plain records. Places, pictures and videos
 * are given by name, and the imported name types make the compiler reject a misspelt one. An
 * author is a bare account number that nothing here checks, so a new number has to match an
 * account elsewhere. The list holds no dates and does no work of its own.
 */
import type { PictureName, VideoName } from '../base/pictureNames.ts'
import type { PlaceName } from './places.ts'

export interface Note {
  /**
   * Unique within the list, which runs from 1 to 14 without gaps.
   */
  readonly id: number
  readonly title: string
  readonly place: PlaceName
  /** The id of the account that wrote it. */
  readonly author: number
  /**
   * May differ from the name in `video`: note 1 pairs 'sunset-palm-swing' with the video
   * 'sunset-swing', while note 3 uses 'reef-turtle' for both.
   */
  readonly picture: PictureName | VideoName
  /**
   * Independent of `video`: note 5 has a height and no video, note 10 a video and no height. Code
   * that reads it has to cope with its absence.
   */
  readonly cardHeight?: number
  readonly video?: VideoName
  readonly likes: number
}

/**
 * `readonly` holds at compile time alone, as the array isn't frozen. Sort a copy, not the list
 * itself.
 */
export const notes: readonly Note[] = [
  {
    id: 1,
    title: '椰树下荡秋千，等一场粉紫色的日落',
    place: '卡塔海滩',
    author: 2,
    picture: 'sunset-palm-swing',
    cardHeight: 740,
    video: 'sunset-swing',
    likes: 12043,
  },
  {
    id: 2,
    title: '雨停了十分钟，花店门口出了彩虹',
    place: '普吉老城',
    author: 3,
    picture: 'flower-street-after-rain',
    likes: 864,
  },
  {
    id: 3,
    title: '第一次下水就遇到它，从我面前慢慢飞过去',
    place: '斯米兰群岛',
    author: 4,
    picture: 'reef-turtle',
    cardHeight: 720,
    video: 'reef-turtle',
    likes: 5321,
  },
  {
    id: 4,
    title: '靠窗的位置，请一定选右边',
    place: '普吉岛',
    author: 5,
    picture: 'plane-window-clouds',
    likes: 2306,
  },
  {
    id: 5,
    title: '二十铢一个的青椰，我一天喝了四个',
    place: '普吉岛',
    author: 6,
    picture: 'tropical-fruit-coconut',
    cardHeight: 640,
    likes: 1479,
  },
  {
    id: 6,
    title: '天灯升起来的时候，整条河都安静了',
    place: '清迈',
    author: 7,
    picture: 'lantern-night',
    cardHeight: 720,
    video: 'lantern-night',
    likes: 9872,
  },
  {
    id: 7,
    title: '走了两小时山路，瀑布下面只有我们',
    place: '考索',
    author: 8,
    picture: 'jungle-fall',
    cardHeight: 700,
    video: 'jungle-fall',
    likes: 3185,
  },
  {
    id: 8,
    title: '芒果糯米饭地图：我吃过最好的五家',
    place: '普吉老城',
    author: 9,
    picture: 'mango-sticky-rice',
    likes: 4410,
  },
  {
    id: 9,
    title: '从天上看，海滩是一条彩色的拉链',
    place: '皇帝岛',
    author: 10,
    picture: 'beach-above',
    cardHeight: 680,
    video: 'beach-above',
    likes: 2764,
  },
  {
    id: 10,
    title: '带爸妈坐船去看海，他们比我还兴奋',
    place: '珊瑚岛',
    author: 11,
    picture: 'ferry-crossing',
    video: 'ferry-crossing',
    likes: 1986,
  },
  {
    id: 11,
    title: '跨年夜的维港，船头离烟花最近',
    place: '香港',
    author: 12,
    picture: 'harbour-fireworks',
    cardHeight: 700,
    video: 'harbour-fireworks',
    likes: 6630,
  },
  {
    id: 12,
    title: '老城咖啡馆的拉花，每天只画一种叶子',
    place: '普吉老城',
    author: 13,
    picture: 'coffee',
    likes: 735,
  },
  {
    id: 13,
    title: '碧绿的水，慢慢的船，手机别拿出来',
    place: '攀牙湾',
    author: 3,
    picture: 'emerald-bay',
    cardHeight: 720,
    video: 'emerald-bay',
    likes: 7752,
  },
  {
    id: 14,
    title: '金色的那半小时，帆船刚好经过',
    place: '苏梅岛',
    author: 5,
    picture: 'golden-bay',
    video: 'golden-bay',
    likes: 3097,
  },
]
