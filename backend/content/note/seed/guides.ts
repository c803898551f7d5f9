/*
 * Holds the seeded travel guides and the groups they are sorted into. A guide points to its group
 * by number and is either a text guide, whose details are HTML strings that part builds while the
 * module loads, or a video guide, which has only its summary to read. Inside the details, picture
 * names have already become addresses, while picture and video remain names for whoever reads the
 * list. Ids matter beyond this list: the seeded comments and notices refer to guide 2 by number.
 */
import type { Pastel } from '../../../base/icon.ts'
import { photo } from '../../../base/picture.ts'
import type { PictureName, VideoName } from '../../../base/pictureNames.ts'

/**
 * A guide's group refers to the id here. That field is a plain number, so a guide with group 6
 * would compile and belong to none of these. In the icon pair the type checks the colour, while
 * the icon's name may be any string.
 */
export const guideGroups: readonly { id: number; name: string; icon: readonly [string, Pastel] }[] = [
  { id: 1, name: '海岛玩法', icon: ['desert-island', 'aqua'] },
  { id: 2, name: '交通出行', icon: ['passenger-ship', 'blue'] },
  { id: 3, name: '节庆夜游', icon: ['red-paper-lantern', 'coral'] },
  { id: 4, name: '行前准备', icon: ['luggage', 'yellow'] },
  { id: 5, name: '签证入境', icon: ['passport', 'pink'] },
]

/**
 * The type doesn't keep details and video apart: both are optional, so an entry with neither or
 * with both would compile. In the list below each entry has exactly one of them.
 */
export interface Guide {
  /** A guide with a video has no id that a note has, too: a shared link to a video doesn't say which of them it means. */
  readonly id: number
  readonly group: number
  readonly name: string
  /**
   * Plain text, in contrast to the HTML of details. Line breaks are newline characters: guide 1
   * has one, and guide 305 joins six paragraphs with an empty line between them.
   */
  readonly summary: string
  /**
   * The video guides below repeat the name of their video here, so a video's name has to stand for
   * a picture as well.
   */
  readonly picture: PictureName | VideoName
  readonly cardHeight?: number
  /** A guide has either a text, by its parts, or a video. */
  readonly details?: readonly string[]
  readonly video?: VideoName
  /**
   * This also steers the seeded comments: talksUnder returns none at 0, as for guide 4, and adds
   * six to the usual number above 5000, as for guide 11 with 5640.
   */
  readonly likes: number
}

/**
 * Heading and text go into the HTML as they are, so a literal "<" or "&" in them would have to be
 * written as an entity. Each picture gets its own paragraph after the text; without pictures, as
 * in the last part of guide 16, nothing follows it. The join with an empty string keeps the commas
 * of an array out of the markup.
 */
const part = (heading: string, text: string, ...pictures: PictureName[]) =>
  `<h3>${heading}</h3><p>${text}</p>${pictures.map((name) => `<p><img src="${photo(name)}" alt=""></p>`).join('')}`

/**
 * An id is the guide's place in this list, plus 300 for a video: the fifth is 305, the seventh is
 * plain 7. Text guides may share an id with a note, so an id needs its kind beside it.
 */
export const guides: readonly Guide[] = [
  {
    id: 1,
    group: 1,
    name: '普吉周边六座岛，哪一座适合你',
    summary: '看水色、看沙滩还是看山？\n按船程从近到远排好了。',
    picture: 'twin-bay-viewpoint',
    cardHeight: 700,
    likes: 12345,
    details: [
      part(
        '半小时以内：珊瑚岛、皇帝岛',
        '船程短，水也浅，带老人和孩子首选。皇帝岛的沙更白，珊瑚岛的水上项目更多。坐八点半的早船，能独享一个多小时的沙滩。',
        'speedboat',
        'beach-villa',
      ),
      part(
        '一小时左右：攀牙湾、皮皮岛',
        '攀牙湾在内海，一年四季都平稳，看的是石灰岩和海蚀洞。皮皮岛值得住一晚，白天的游客走了以后才是它本来的样子。',
        'long-tail-boat',
        'catamaran',
      ),
      part(
        '再远一点：斯米兰、甲米',
        '斯米兰每年只开七个月，水色是这一带最好的。甲米适合顺路住两天，攀岩和皮艇都在这里。',
        'coral-garden-turtle',
        'yacht',
      ),
    ],
  },
  {
    id: 2,
    group: 1,
    name: '浮潜入门：十分钟学会用呼吸管',
    summary: '不会游泳也没关系，先学会慢慢呼吸。',
    picture: 'diving-mask',
    likes: 2871,
    details: [
      part(
        '先试面镜',
        '把头发拨开，面镜贴在脸上轻轻吸气，松手不掉就是合适的。起雾时用清水涮一下，不要用手擦。',
        'diving-mask',
      ),
      part(
        '再练呼吸',
        '咬嘴含住就好，不必用力。管里进了水，短促地吹一口气就能排出去。脚蹼从大腿发力，膝盖少弯。',
        'fins',
      ),
    ],
  },
  {
    id: 3,
    group: 1,
    name: '看日落的四个地方，和各自的最佳时间',
    summary: '海角、沙滩、山顶和船上，各有各的好。',
    picture: 'lighthouse-cape',
    cardHeight: 620,
    likes: 1930,
    details: [
      part(
        '岸上',
        '神仙半岛视野最开阔，日落前一小时就要到。卡塔海滩可以边吃边等，卡伦观景台能同时看到三个海湾。',
        'lighthouse-cape',
      ),
      part('海上', '帆船四点半出港，不用找车位，也没有人挡在前面。', 'yacht'),
    ],
  },
  {
    id: 4,
    group: 1,
    name: '红树林皮艇，什么潮水去最好',
    summary: '涨潮进洞，退潮看螃蟹。',
    picture: 'mangrove-kayaks',
    cardHeight: 760,
    likes: 0,
    details: [
      part('看潮汐表', '满潮前后两小时水道最宽，能划进最里面的泻湖。手机放进防水袋，别在猴子面前拿出食物。', 'dry-bag'),
    ],
  },
  {
    id: 305,
    group: 1,
    name: '跟着长尾船，穿过攀牙湾',
    picture: 'emerald-bay',
    cardHeight: 720,
    video: 'emerald-bay',
    likes: 12345,
    summary: [
      '从码头出发到回港一共六个小时，这条路线我们走了上百次，把最值得停的地方和最容易忽略的小事都记在这里。',
      '第一站是红树林水道。清晨水面没有一丝风，船夫会放慢速度，留意树根上的招潮蟹，运气好还能看到白腹海雕。这一段不晒，可以坐到船头去。',
      '第二站是海蚀洞。要换乘充气皮艇，由向导来划。洞顶最低的地方需要整个人躺平，穿过去以后是一片四面环山的泻湖，请放低声音，山壁会把每句话都送回来。',
      '第三站是水上渔村。整个村子建在木桩上，有学校，还有一块漂在海上的足球场。午饭在这里吃，村民信奉伊斯兰教，请不要带酒上岸，衣服遮住肩膀和膝盖。',
      '最后一站是一片没有名字的小沙滩，只在退潮时露出来。可以游泳，也可以什么都不做，船夫会切好菠萝和西瓜等你回来。',
      '长尾船的发动机比较响，怕吵的话坐前两排，或者带一副耳塞。船上没有洗手间，出发前在码头解决。雨季的阵雨通常二十分钟就停，雨后山腰挂着云，反而是最好看的时候。回程顺风，记得把帽子系好。',
    ].join('\n\n'),
  },
  {
    id: 306,
    group: 1,
    name: '遇见海龟时，应该怎么做',
    summary: '保持两米距离，不追，不摸，不喂。给它留出上浮换气的路。',
    picture: 'reef-turtle',
    cardHeight: 620,
    video: 'reef-turtle',
    likes: 4102,
  },
  {
    id: 7,
    group: 2,
    name: '从机场到海滩的四种走法',
    summary: '巴士最省，接机最快，深夜落地请提前订。',
    picture: 'airport-hall',
    likes: 3518,
    details: [
      part('巴士和拼车', '机场巴士沿西海岸一路向南，每小时一班。拼车坐满才走，会挨家酒店送。', 'car-coach'),
      part('出租车和接机', '接机按人计价，不用凑满一车。司机在出口举牌，航班晚点也会等。', 'car-seven-seat'),
    ],
  },
  {
    id: 8,
    group: 2,
    name: '快艇还是大船？晕船的人看这里',
    summary: '大船稳，快艇快，双体船两样都占一点。',
    picture: 'island-ferry',
    cardHeight: 720,
    likes: 2207,
    details: [
      part('选船', '浪高超过一米就选大船。孕妇和腰不好的朋友不要坐快艇。', 'big-ferry'),
      part('选座位', '越靠后、越靠下越稳。晕船药在开船前半小时吃，早饭吃七分饱。', 'speedboat'),
    ],
  },
  {
    id: 309,
    group: 2,
    name: '渡轮怎么坐：从取票到上岛',
    summary: '提前四十分钟到码头，凭订单换贴纸，大件行李放在船头。',
    picture: 'ferry-crossing',
    video: 'ferry-crossing',
    likes: 986,
  },
  {
    id: 310,
    group: 2,
    name: '选对座位，在飞机上看日出',
    summary: '往南飞的早班机，太阳在左边；回程的傍晚，还是左边。',
    picture: 'window-seat',
    cardHeight: 700,
    video: 'window-seat',
    likes: 1764,
  },
  {
    id: 11,
    group: 3,
    name: '水灯节的三个晚上怎么安排',
    summary: '第一晚看点烛，第二晚放灯，第三晚看花车。',
    picture: 'sky-lantern-river',
    cardHeight: 740,
    likes: 5640,
    details: [
      part('日期', '每年泰历十二月的月圆之夜，多在公历十一月。酒店提前三个月就会订满。', 'sky-lantern-river'),
      part('礼节', '进寺庙要遮住肩膀和膝盖。水灯请选芭蕉叶或面包做的。', 'golden-temple-hill'),
    ],
  },
  {
    id: 12,
    group: 3,
    name: '逛夜市，带多少现金才够',
    summary: '一个人五百铢，可以吃得很好。',
    picture: 'night-market-tents',
    cardHeight: 600,
    likes: 1288,
    details: [
      part(
        '换些零钱',
        '小吃大多二十到八十铢，摊主常常找不开一千的钞票。吃的不还价，衣服和手作可以商量。',
        'pad-thai',
        'grilled-fish',
      ),
    ],
  },
  {
    id: 313,
    group: 3,
    name: '天灯怎么放，才飞得又稳又高',
    summary: '两个人撑开，点燃后贴近地面等一分钟，觉得它往上拽了再松手。',
    picture: 'lantern-night',
    cardHeight: 720,
    video: 'lantern-night',
    likes: 3377,
  },
  {
    id: 14,
    group: 4,
    name: '一只登机箱，装下七天的海岛',
    summary: '衣服少带，防晒多带。',
    picture: 'suitcase',
    likes: 4096,
    details: [
      part('一定要带', '护照、防晒霜、长袖泳衣和常用药。充电宝随身带，不能托运。', 'sun-cream'),
      part('到了再买', '草帽、拖鞋和沙滩巾，当地又便宜又好看。', 'straw-hat'),
    ],
  },
  {
    id: 15,
    group: 4,
    name: '雨季能不能去？看完再决定',
    summary: '五月到十月，人少，房价只有一半。',
    picture: 'flower-street-after-rain',
    cardHeight: 720,
    likes: 871,
    details: [
      part(
        '雨是怎么下的',
        '多数是半小时的阵雨，很少下一整天。西海岸浪大，看到红旗不要下水；出海改去东边的攀牙湾。',
        'umbrella',
      ),
    ],
  },
  {
    id: 16,
    group: 5,
    name: '入境排队前，先备好这几样',
    summary: '护照放手边，地址写下来。',
    picture: 'airport-hall',
    likes: 1962,
    details: [
      part('出发前看一眼', '护照的有效期要在六个月以上。要不要签证，以出发时的规定为准。', 'plane-window-clouds'),
      part('柜台可能会问', '返程机票、第一晚酒店的地址。截一张图存在手机里，没有信号也拿得出来。'),
    ],
  },
]
