import type { Position } from '../../../../src/util/place/gps.ts'

/** Each has two pictures in picture/map/. A search also finds a place by the name of its kind. */
export const kinds = {
  beach: '海滩',
  temple: '寺庙',
  buddha: '大佛',
  viewpoint: '观景台',
  oldtown: '老街',
  market: '夜市',
  pier: '码头',
  airport: '机场',
  diving: '潜点',
  hotel: '酒店',
  food: '美食',
  elephant: '大象营',
  island: '海岛',
  waterfall: '瀑布',
  shopping: '购物',
  exchange: '换汇',
  show: '演出',
  cape: '海角',
  bridge: '大桥',
} as const

export interface Name {
  readonly name: string
  /** In WGS-84. */
  readonly at: Position
  /** The higher, the closer one has to come to see it. */
  readonly level: number
}

export interface Spot extends Name {
  readonly kind: keyof typeof kinds
  readonly grade?: number
  /** It leads either to destinations, by their names, or to tours, by their ids. With neither it isn't drawn. */
  readonly areas?: readonly string[]
  readonly tours?: readonly number[]
}

/** Grouped as on the map's buttons. */
export const spots: Record<string, readonly Spot[]> = {
  必游景点: [
    { name: '普吉大佛', at: [7.8276, 98.3128], level: 11, kind: 'buddha', grade: 4.7, areas: ['普吉岛', '卡塔海滩'] },
    { name: '普吉老街', at: [7.8847, 98.3893], level: 11, kind: 'oldtown', grade: 4.8, areas: ['普吉老城'] },
    { name: '神仙半岛', at: [7.762, 98.3054], level: 12, kind: 'cape', grade: 4.8, areas: ['神仙半岛', '普吉岛'] },
    { name: '查龙寺', at: [7.8468, 98.3369], level: 13, kind: 'temple', grade: 4.6, areas: ['普吉岛'] },
    {
      name: '卡伦观景台',
      at: [7.7973, 98.3022],
      level: 14,
      kind: 'viewpoint',
      grade: 4.7,
      areas: ['卡伦海滩', '卡塔海滩', '神仙半岛'],
    },
    { name: '考朗山观景台', at: [7.8925, 98.3795], level: 15, kind: 'viewpoint', grade: 4.4, areas: ['普吉老城'] },
    { name: '风车观景台', at: [7.7697, 98.3066], level: 17, kind: 'viewpoint', grade: 4.5, tours: [23] },
    { name: '猴子山观景台', at: [7.8993, 98.3966], level: 16, kind: 'viewpoint', grade: 4, areas: ['普吉老城'] },
    { name: '攀瓦角观景台', at: [7.8146, 98.3874], level: 13, kind: 'viewpoint', grade: 4.3, areas: ['普吉岛'] },
    { name: '帕通寺', at: [8.0459, 98.3368], level: 12, kind: 'temple', grade: 4.2, areas: ['普吉岛'] },
    { name: '卡伦寺', at: [7.8476, 98.2993], level: 16, kind: 'temple', grade: 4.3, areas: ['卡伦海滩'] },
    { name: '西瑞寺', at: [7.8838, 98.4283], level: 14, kind: 'temple', grade: 4.1, areas: ['普吉老城'] },
    { name: '萨拉辛大桥', at: [8.2022, 98.2981], level: 13, kind: 'bridge', grade: 4.2, areas: ['攀牙湾'] },
    { name: '邦佩瀑布', at: [8.039, 98.3914], level: 14, kind: 'waterfall', grade: 4, tours: [5] },
    { name: '卡图瀑布', at: [7.9333, 98.3231], level: 14, kind: 'waterfall', grade: 3.9, tours: [] },
    { name: '帕克洛大象营', at: [8.024, 98.396], level: 12, kind: 'elephant', grade: 4.9, tours: [5] },
    { name: '芭东海滩', at: [7.8965, 98.296], level: 11, kind: 'beach', grade: 4.5, areas: ['芭东海滩'] },
    { name: '普吉幻多奇', at: [7.9565, 98.2875], level: 12, kind: 'show', grade: 4.4, areas: ['普吉岛'] },
    { name: '珊瑚岛', at: [7.7445, 98.3725], level: 12, kind: 'island', grade: 4.6, areas: ['珊瑚岛', '皇帝岛'] },
    { name: '迈考海滩', at: [8.14, 98.2978], level: 12, kind: 'beach', grade: 4.5, tours: [26, 6] },
    { name: '双姝英雄纪念碑', at: [7.9811, 98.3639], level: 13, kind: 'oldtown' },
  ],
  海滩海岛: [
    { name: '卡伦海滩', at: [7.844, 98.2943], level: 12, kind: 'beach', grade: 4.7, areas: ['卡伦海滩'] },
    { name: '卡塔海滩', at: [7.8203, 98.2983], level: 13, kind: 'beach', grade: 4.8, areas: ['卡塔海滩'] },
    { name: '小卡塔海滩', at: [7.8065, 98.2998], level: 15, kind: 'beach', grade: 4.7, tours: [13] },
    { name: '奈汉海滩', at: [7.7772, 98.3062], level: 12, kind: 'beach', grade: 4.7, areas: ['神仙半岛'] },
    { name: '拉威海滩', at: [7.7736, 98.3251], level: 14, kind: 'beach', grade: 4.1, tours: [4, 18] },
    { name: '自由海滩', at: [7.875, 98.2755], level: 13, kind: 'beach', grade: 4.8, areas: ['芭东海滩'] },
    { name: '卡马拉海滩', at: [7.956, 98.283], level: 12, kind: 'beach', grade: 4.5, tours: [6] },
    { name: '苏林海滩', at: [7.977, 98.2785], level: 14, kind: 'beach', grade: 4.6, tours: [6] },
    { name: '邦涛海滩', at: [8.002, 98.2925], level: 11, kind: 'beach', grade: 4.6, areas: ['普吉岛'] },
    { name: '奈通海滩', at: [8.0575, 98.2775], level: 12, kind: 'beach', grade: 4.5, areas: ['普吉岛'] },
    { name: '奈扬海滩', at: [8.09, 98.2975], level: 13, kind: 'beach', grade: 4.3, tours: [26] },
    { name: '蛋岛', at: [7.891, 98.5155], level: 12, kind: 'island', grade: 4.2, tours: [3, 45] },
    { name: '椰子岛', at: [7.935, 98.427], level: 12, kind: 'island', grade: 4.4, areas: ['攀牙湾'] },
    { name: '麦通岛', at: [7.761, 98.479], level: 12, kind: 'island', grade: 4.6, tours: [18] },
    { name: '大纳卡岛', at: [8.05, 98.467], level: 12, kind: 'island', grade: 4.3, tours: [1] },
    { name: '卡塔礁潜点', at: [7.8215, 98.2905], level: 15, kind: 'diving', grade: 4.2, areas: ['卡塔海滩'] },
    { name: '多迈岛潜点', at: [7.797, 98.5275], level: 13, kind: 'diving', grade: 4.7, tours: [45, 46] },
    { name: '珊瑚岛潜点', at: [7.75, 98.38], level: 12, kind: 'diving', grade: 4.4, tours: [4, 46] },
    { name: '亚努海滩', at: [7.7672, 98.3058], level: 16, kind: 'beach', grade: 4.5, tours: [23] },
  ],
  美食购物: [
    { name: '周末夜市', at: [7.8807, 98.3658], level: 12, kind: 'market', grade: 4.6, tours: [10] },
    { name: '青蛙夜市', at: [7.9068, 98.3735], level: 14, kind: 'market', grade: 4.5, tours: [10] },
    { name: '芭东夜市', at: [7.8912, 98.3018], level: 12, kind: 'market', grade: 4.3, areas: ['芭东海滩'] },
    { name: '拉威海鲜市场', at: [7.7757, 98.3285], level: 12, kind: 'food', grade: 4.4, areas: ['神仙半岛'] },
    { name: '老街小吃', at: [7.8865, 98.387], level: 14, kind: 'food', grade: 4.7, tours: [15, 10] },
    { name: '邦涛餐厅街', at: [7.994, 98.305], level: 12, kind: 'food', grade: 4.5, areas: ['普吉岛'] },
    { name: '芭东购物街', at: [7.8935, 98.2985], level: 16, kind: 'shopping', grade: 4.2, areas: ['芭东海滩'] },
    { name: '芭东换汇点', at: [7.8985, 98.2995], level: 15, kind: 'exchange', grade: 4.1, areas: ['芭东海滩'] },
    { name: '机场换汇点', at: [8.1065, 98.3085], level: 12, kind: 'exchange', grade: 3.6, areas: ['普吉岛'] },
  ],
  交通住宿: [
    { name: '普吉国际机场', at: [8.109, 98.3085], level: 11, kind: 'airport', grade: 4.2, areas: ['普吉岛'] },
    { name: '查龙码头', at: [7.8205, 98.3455], level: 12, kind: 'pier', grade: 4.3, tours: [4, 16, 46] },
    { name: '拉萨达码头', at: [7.8725, 98.4145], level: 12, kind: 'pier', grade: 4.1, areas: ['皮皮岛', '甲米'] },
    { name: '奥波码头', at: [8.0675, 98.4425], level: 12, kind: 'pier', grade: 4.4, tours: [1] },
    { name: '邦荣码头', at: [8.049, 98.416], level: 14, kind: 'pier', grade: 4, areas: ['攀牙湾'] },
    { name: '邦涛度假酒店区', at: [8.008, 98.296], level: 12, kind: 'hotel', grade: 4.7, tours: [26, 6] },
    { name: '芭东酒店区', at: [7.903, 98.3], level: 12, kind: 'hotel', grade: 4.3, areas: ['芭东海滩'] },
    { name: '攀瓦度假酒店区', at: [7.8055, 98.406], level: 14, kind: 'hotel', grade: 4.6, tours: [6] },
  ],
}

/** The app writes them over the map, whose drawing has no words. */
export const names: readonly Name[] = [
  { name: '安达曼海', at: [7.85, 98.25], level: 11 },
  { name: '攀牙湾', at: [7.98, 98.455], level: 11 },
  { name: '普吉镇', at: [7.862, 98.378], level: 14 },
  { name: '他朗', at: [8.02, 98.34], level: 14 },
  { name: '卡图', at: [7.917, 98.342], level: 14 },
  { name: '芭东', at: [7.888, 98.303], level: 15 },
  { name: '卡伦', at: [7.838, 98.302], level: 15 },
  { name: '查龙湾', at: [7.822, 98.368], level: 13 },
  { name: '拉威', at: [7.786, 98.324], level: 14 },
  { name: '攀牙府', at: [8.165, 98.392], level: 14 },
  { name: '考帕吊森林', at: [8.056, 98.384], level: 14 },
  { name: '芭东湾', at: [7.903, 98.281], level: 15 },
  { name: '邦涛湾', at: [8.01, 98.277], level: 14 },
  { name: '龙岛', at: [7.787, 98.372], level: 14 },
]
