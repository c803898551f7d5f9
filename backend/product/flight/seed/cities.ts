type Airport = readonly [code: string, name: string]
/** The first airport is the main one. `initials` are those of the name's syllables. */
type Row = readonly [iata: string, name: string, initials: string, lat: number, lng: number, ...airports: string[]]

export interface City {
  readonly id: number
  readonly iata: string
  readonly name: string
  readonly initials: string
  readonly continent: string
  readonly country: string
  readonly countryCode: string
  /** Hours ahead of Greenwich. */
  readonly zone: number
  readonly position: [lat: number, lng: number]
  readonly airports: readonly Airport[]
}

// The order gives the ids, and the app knows two of them: 上海 is 4, 成都 35.
const mainland: Row[] = [
  ['BJS', '北京', 'BJ', 40.1, 116.6, 'PEK 北京首都国际机场', 'PKX 北京大兴国际机场'],
  ['CAN', '广州', 'GZ', 23.4, 113.3, '广州白云国际机场'],
  ['SZX', '深圳', 'SZ', 22.6, 113.8, '深圳宝安国际机场'],
  ['SHA', '上海', 'SH', 31.1, 121.8, 'PVG 上海浦东国际机场', 'SHA 上海虹桥国际机场'],
  ['HGH', '杭州', 'HZ', 30.2, 120.4, '杭州萧山国际机场'],
  ['KMG', '昆明', 'KM', 25.1, 102.9, '昆明长水国际机场'],
  ['SIA', '西安', 'XA', 34.4, 108.8, 'XIY 西安咸阳国际机场'],
  ['CKG', '重庆', 'CQ', 29.7, 106.6, '重庆江北国际机场'],
  ['WUH', '武汉', 'WH', 30.8, 114.2, '武汉天河国际机场'],
  ['CSX', '长沙', 'CS', 28.2, 113.2, '长沙黄花国际机场'],
  ['NKG', '南京', 'NJ', 31.7, 118.9, '南京禄口国际机场'],
  ['XMN', '厦门', 'XM', 24.5, 118.1, '厦门高崎国际机场'],
  ['SYX', '三亚', 'SY', 18.3, 109.4, '三亚凤凰国际机场'],
  ['HAK', '海口', 'HK', 19.9, 110.5, '海口美兰国际机场'],
  ['TAO', '青岛', 'QD', 36.4, 120.1, '青岛胶东国际机场'],
  ['DLC', '大连', 'DL', 39.0, 121.5, '大连周水子国际机场'],
  ['HRB', '哈尔滨', 'HEB', 45.6, 126.2, '哈尔滨太平国际机场'],
  ['SHE', '沈阳', 'SY', 41.6, 123.5, '沈阳桃仙国际机场'],
  ['TSN', '天津', 'TJ', 39.1, 117.3, '天津滨海国际机场'],
  ['CGO', '郑州', 'ZZ', 34.5, 113.8, '郑州新郑国际机场'],
  ['TNA', '济南', 'JN', 36.9, 117.2, '济南遥墙国际机场'],
  ['FOC', '福州', 'FZ', 25.9, 119.7, '福州长乐国际机场'],
  ['NNG', '南宁', 'NN', 22.6, 108.2, '南宁吴圩国际机场'],
  ['KWL', '桂林', 'GL', 25.2, 110.0, '桂林两江国际机场'],
  ['KWE', '贵阳', 'GY', 26.5, 106.8, '贵阳龙洞堡国际机场'],
  ['LJG', '丽江', 'LJ', 26.7, 100.2, '丽江三义国际机场'],
  ['DLU', '大理', 'DL', 25.6, 100.3, '大理凤仪机场'],
  ['JHG', '西双版纳', 'XSBN', 22.0, 100.8, '西双版纳嘎洒国际机场'],
  ['LXA', '拉萨', 'LS', 29.3, 90.9, '拉萨贡嘎国际机场'],
  ['LHW', '兰州', 'LZ', 36.5, 103.6, '兰州中川国际机场'],
  ['URC', '乌鲁木齐', 'WLMQ', 43.9, 87.5, '乌鲁木齐天山国际机场'],
  ['AAT', '阿勒泰', 'ALT', 47.7, 88.1, '阿勒泰雪都机场'],
  ['BHY', '北海', 'BH', 21.5, 109.3, '北海福成机场'],
  ['ZUH', '珠海', 'ZH', 22.0, 113.4, '珠海金湾机场'],
  ['CTU', '成都', 'CD', 30.3, 104.4, 'TFU 成都天府国际机场', 'CTU 成都双流国际机场'],
  ['DYG', '张家界', 'ZJJ', 29.1, 110.4, '张家界荷花国际机场'],
  ['INC', '银川', 'YC', 38.3, 106.4, '银川河东国际机场'],
  ['BPL', '博尔塔拉州', 'BETLZ', 44.9, 82.3, '博乐阿拉山口机场'],
]

type Country = readonly [name: string, code: string, zone: number, ...cities: Row[]]

const continents: Record<string, Country[]> = {
  亚洲: [
    ['中国', 'CN', 8, ...mainland],
    ['中国', 'HK', 8, ['HKG', '香港', 'XG', 22.3, 113.9, '香港国际机场']],
    ['中国', 'MO', 8, ['MFM', '澳门', 'AM', 22.1, 113.6, '澳门国际机场']],
    ['中国', 'TW', 8, ['TPE', '台北', 'TB', 25.1, 121.2, '台北桃园国际机场']],
    [
      '泰国',
      'TH',
      7,
      ['BKK', '曼谷', 'MG', 13.7, 100.7, 'BKK 素万那普国际机场', 'DMK 廊曼国际机场'],
      ['HKT', '普吉', 'PJ', 8.1, 98.3, '普吉国际机场'],
      ['CNX', '清迈', 'QM', 18.8, 99.0, '清迈国际机场'],
      ['USM', '苏梅岛', 'SMD', 9.5, 100.1, '苏梅国际机场'],
      ['KBV', '甲米', 'JM', 8.1, 99.0, '甲米国际机场'],
    ],
    [
      '日本',
      'JP',
      9,
      ['TYO', '东京', 'DJ', 35.8, 140.4, 'NRT 成田国际机场', 'HND 羽田机场'],
      ['OSA', '大阪', 'DB', 34.4, 135.2, 'KIX 关西国际机场'],
      ['SPK', '札幌', 'ZH', 42.8, 141.7, 'CTS 新千岁机场'],
    ],
    [
      '韩国',
      'KR',
      9,
      ['SEL', '首尔', 'SE', 37.5, 126.4, 'ICN 仁川国际机场'],
      ['CJU', '济州', 'JZ', 33.5, 126.5, '济州国际机场'],
    ],
    ['新加坡', 'SG', 8, ['SIN', '新加坡', 'XJP', 1.4, 104.0, '樟宜机场']],
    [
      '马来西亚',
      'MY',
      8,
      ['KUL', '吉隆坡', 'JLP', 2.7, 101.7, '吉隆坡国际机场'],
      ['BKI', '哥打基纳巴卢', 'GDJNBL', 5.9, 116.1, '亚庇国际机场'],
    ],
    [
      '越南',
      'VN',
      7,
      ['HAN', '河内', 'HN', 21.2, 105.8, '内排国际机场'],
      ['DAD', '岘港', 'XG', 16.0, 108.2, '岘港国际机场'],
    ],
    ['印度尼西亚', 'ID', 8, ['DPS', '巴厘岛', 'BLD', -8.7, 115.2, '登巴萨国际机场']],
    ['马尔代夫', 'MV', 5, ['MLE', '马累', 'ML', 4.2, 73.5, '维拉纳国际机场']],
    ['阿联酋', 'AE', 4, ['DXB', '迪拜', 'DB', 25.3, 55.4, '迪拜国际机场']],
  ],
  欧洲: [
    [
      '法国',
      'FR',
      1,
      ['PAR', '巴黎', 'BL', 49.0, 2.5, 'CDG 戴高乐机场'],
      ['NCE', '尼斯', 'NS', 43.7, 7.2, '蔚蓝海岸机场'],
    ],
    [
      '意大利',
      'IT',
      1,
      ['ROM', '罗马', 'LM', 41.8, 12.2, 'FCO 菲乌米奇诺机场'],
      ['MIL', '米兰', 'ML', 45.6, 8.7, 'MXP 马尔彭萨机场'],
    ],
    ['英国', 'GB', 0, ['LON', '伦敦', 'LD', 51.5, -0.5, 'LHR 希思罗机场']],
    ['土耳其', 'TR', 3, ['IST', '伊斯坦布尔', 'YSTBE', 41.3, 28.7, '伊斯坦布尔机场']],
  ],
  美洲: [
    [
      '美国',
      'US',
      -8,
      ['LAX', '洛杉矶', 'LSJ', 33.9, -118.4, '洛杉矶国际机场'],
      ['SFO', '旧金山', 'JJS', 37.6, -122.4, '旧金山国际机场'],
    ],
    ['加拿大', 'CA', -8, ['YVR', '温哥华', 'WGH', 49.2, -123.2, '温哥华国际机场']],
  ],
  大洋洲: [
    [
      '澳大利亚',
      'AU',
      10,
      ['SYD', '悉尼', 'XN', -33.9, 151.2, '悉尼机场'],
      ['MEL', '墨尔本', 'MEB', -37.7, 144.8, '墨尔本机场'],
    ],
    ['新西兰', 'NZ', 12, ['AKL', '奥克兰', 'AKL', -37.0, 174.8, '奥克兰机场']],
  ],
  非洲: [
    ['埃及', 'EG', 2, ['CAI', '开罗', 'KL', 30.1, 31.4, '开罗国际机场']],
    ['毛里求斯', 'MU', 4, ['MRU', '毛里求斯', 'MLQS', -20.4, 57.7, '毛里求斯国际机场']],
  ],
}

/** An airport that names no code of its own has its city's. */
function readAirport(text: string, iata: string): Airport {
  const [name = '', code = iata] = text.split(' ').reverse()
  return [code, name]
}

export const cities: readonly City[] = Object.entries(continents)
  .flatMap(([continent, countries]) =>
    countries.flatMap(([country, countryCode, zone, ...rows]) =>
      rows.map((row) => ({ row, region: { continent, country, countryCode, zone } })),
    ),
  )
  .map(({ row: [iata, name, initials, lat, lng, ...airports], region }, place) => ({
    ...region,
    id: place + 1,
    iata,
    name,
    initials,
    position: [lat, lng],
    airports: airports.map((text) => readAirport(text, iata)),
  }))
