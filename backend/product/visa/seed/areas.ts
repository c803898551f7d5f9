import type { PictureName } from '../../../base/pictureNames.ts'

export interface Area {
  readonly id: number
  readonly title: string
  /** The first is its cover. */
  readonly pictures: readonly [PictureName, ...PictureName[]]
  readonly isHot: boolean
  /** Of the usual tourist visa: the consulate's fee in yuan, the working days, and the days that one may stay. */
  readonly fee: number
  readonly days: number
  readonly stay: number
}

const HOT = 8

const rows: [title: string, fee: number, days: number, stay: number, cover: PictureName, ...more: PictureName[]][] = [
  ['日本', 200, 8, 15, 'japan', 'castle-cherry-blossom', 'snow-hot-spring', 'bamboo-path-red-umbrella'],
  ['泰国', 180, 5, 60, 'thailand', 'golden-temple-hill', 'floating-market-boats', 'sky-lantern-river'],
  ['新加坡', 160, 4, 30, 'singapore', 'night-market-tents'],
  ['法国', 940, 15, 90, 'france', 'flower-street-after-rain'],
  ['澳大利亚', 960, 20, 90, 'australia', 'coral-garden-turtle', 'surf-beach-boards'],
  ['意大利', 940, 15, 90, 'italy', 'old-town-canal-dusk'],
  ['韩国', 280, 8, 30, 'south-korea', 'night-market-tents'],
  ['英国', 1150, 15, 180, 'united-kingdom', 'lighthouse-cape'],
  ['新西兰', 1450, 25, 90, 'new-zealand', 'snow-peak-lake'],
  ['越南', 150, 3, 90, 'vietnam', 'rice-terraces-morning'],
  ['马来西亚', 130, 3, 30, 'malaysia', 'jungle-hanging-bridge'],
  ['印度尼西亚', 240, 2, 30, 'indonesia', 'coffee-terrace-volcano'],
  ['菲律宾', 360, 10, 59, 'philippines', 'beach-from-above'],
  ['西班牙', 940, 15, 90, 'spain', 'white-village-blue-sea'],
  ['埃及', 190, 5, 30, 'egypt', 'desert-camel-caravan'],
  ['土耳其', 440, 2, 30, 'turkey', 'balloons-rock-towers'],
  ['阿联酋', 620, 4, 60, 'united-arab-emirates', 'desert-camel-caravan'],
  ['马尔代夫', 350, 5, 60, 'maldives'],
  ['29国申根区', 940, 15, 90, 'plane-window-clouds', 'france', 'italy'],
  ['ABC群岛', 700, 15, 30, 'beach-from-above', 'lagoon-stilt-huts'],
  ['奥地利', 940, 12, 90, 'ski-lodge', 'cable-car-clouds'],
  ['爱尔兰', 520, 30, 90, 'lighthouse-cape', 'flower-street-after-rain'],
  ['冰岛', 940, 15, 90, 'aurora-red-cabin', 'snow-hot-spring'],
  ['巴西', 920, 10, 90, 'jungle-waterfall', 'surf-beach-boards'],
  ['比利时', 940, 15, 90, 'flower-street-after-rain', 'old-town-canal-dusk'],
  ['丹麦', 940, 15, 90, 'old-town-canal-dusk', 'lighthouse-cape'],
  ['德国', 940, 10, 90, 'snow-peak-lake', 'flower-street-after-rain'],
  ['俄罗斯', 380, 4, 16, 'hotel-outside-golden-domes-dusk', 'aurora-red-cabin'],
  ['芬兰', 940, 15, 90, 'hotel-outside-forest-cabins-night', 'aurora-red-cabin'],
  ['斐济', 480, 15, 90, 'lagoon-stilt-huts', 'coral-garden-turtle'],
  ['哥斯达黎加', 380, 20, 30, 'jungle-hanging-bridge', 'coffee-terrace-volcano'],
  ['古巴', 360, 3, 90, 'hotel-outside-shophouses-day', 'sunset-palm-swing'],
  ['荷兰', 940, 15, 90, 'tulip-field-windmill', 'old-town-canal-dusk'],
  ['加拿大', 980, 35, 180, 'hotel-outside-mansion-autumn', 'snow-peak-lake'],
  ['柬埔寨', 220, 3, 30, 'floating-market-boats', 'golden-temple-hill'],
  ['肯尼亚', 260, 3, 90, 'elephants-river-sunset', 'camp-under-stars'],
  ['克罗地亚', 940, 15, 90, 'cliff-hotel', 'twin-bay-viewpoint'],
  ['老挝', 210, 3, 30, 'karst-river-raft-dawn', 'jungle-waterfall'],
  ['美国', 1350, 30, 180, 'city-tower', 'surf-beach-boards'],
  ['蒙古', 190, 4, 30, 'grassland-yurts-river', 'camp-under-stars'],
  ['缅甸', 360, 3, 28, 'golden-temple-hill', 'balloons-rock-towers'],
  ['墨西哥', 390, 10, 180, 'cliff-pool-parasol', 'sea-cave-longtail'],
  ['尼泊尔', 210, 4, 30, 'rice-terraces-morning', 'cable-car-clouds'],
  ['挪威', 940, 15, 90, 'fjord-viewpoint-ship', 'aurora-red-cabin'],
  ['纳米比亚', 640, 10, 90, 'desert-camel-caravan', 'camp-under-stars'],
  ['葡萄牙', 940, 20, 90, 'surf-beach-boards', 'lighthouse-cape'],
  ['帕劳', 350, 3, 30, 'coral-garden-turtle', 'mangrove-kayaks'],
  ['瑞士', 940, 10, 90, 'cable-car-clouds', 'snow-peak-lake'],
  ['斯里兰卡', 360, 2, 30, 'tea-hills-mist', 'elephants-river-sunset'],
  ['坦桑尼亚', 370, 10, 90, 'camp-under-stars', 'elephants-river-sunset'],
  ['文莱', 120, 5, 14, 'mangrove-kayaks', 'jungle-hanging-bridge'],
  ['希腊', 940, 12, 90, 'white-village-blue-sea', 'hotel-outside-blue-domes-day'],
  ['牙买加', 200, 12, 30, 'sunset-palm-swing', 'jungle-waterfall'],
  ['智利', 430, 20, 90, 'coffee-terrace-volcano', 'fjord-viewpoint-ship'],
]

export const areas: readonly Area[] = rows.map(([title, fee, days, stay, ...pictures], place) => ({
  id: place + 1,
  title,
  pictures,
  isHot: place < HOT,
  fee,
  days,
  stay,
}))

/** What to mind before applying for a visa, by country: in one line, and at length. */
export const notices: Record<string, [tips: string, ...paragraphs: string[]]> = {
  日本: [
    '樱花季送签量大，请提前一个月办理',
    '每年三月至四月是送签高峰，领馆的审理时间可能延长 3 至 5 个工作日。',
    '日本签证严格按常住地划分领区。户籍不在常住地的申请人，请另附有效的居住证。',
    '单次签证以电子签形式签发，入境时须联网出示，截图和打印件无效。',
  ],
  泰国: [
    '入境前请在线填写电子入境卡',
    '所有旅客须在抵达前三天内填写电子入境卡，填写不收费。',
    '边检可能抽查返程机票和酒店订单，请提前存在手机里。',
  ],
  法国: [
    '首次申请须本人到签证中心录指纹',
    '五年内没有录过申根指纹的申请人，须本人到场，12 岁以下儿童除外。',
    '材料审核通过后，专员会按您的时间预约。',
  ],
  澳大利亚: [
    '材料请用彩色扫描件或清晰的照片',
    '澳大利亚签证全程在线办理，不必寄出护照原件。',
    '75 岁以上的申请人可能被要求体检，请多留出两周。',
  ],
}
