import type { PictureName } from '../../../../base/pictureNames.ts'

// The rooms and cars that the reservation by steps adds to a tour.

export interface Lodging {
  readonly id: number
  readonly room_id: number
  /** Follows the name of the tour's place. */
  readonly name: string
  readonly room: string
  readonly tags: readonly string[]
  /** For a room of two and a night. */
  readonly price: number
  readonly picture?: PictureName
}

export const inn: Lodging = {
  id: 1,
  room_id: 11,
  name: '听风客栈',
  room: '庭院双床房',
  tags: ['含双早', '步行到集合点'],
  price: 360,
  picture: 'hotel-outside-shophouses-day',
}

export const resort: Lodging = {
  id: 2,
  room_id: 21,
  name: '蓝岸花园度假酒店',
  room: '阳台大床房',
  tags: ['含双早', '室外泳池', '延迟退房'],
  price: 720,
  picture: 'hotel-outside-resort-day',
}

export const apartment: Lodging = {
  id: 3,
  room_id: 31,
  name: '启程公寓',
  room: '标准间',
  tags: ['免费送站'],
  price: 240,
}

export interface Vehicle {
  readonly id: number
  readonly name: string
  readonly model: string
  readonly license: string
  readonly tags: readonly string[]
  readonly passengers: number
  /** For a day, with its driver. */
  readonly price: number
  readonly picture?: PictureName
}

type Row = [name: string, model: string, license: string, tags: string, passengers: number, price: number, PictureName?]

const rows: Row[] = [
  ['舒适轿车', '5座三厢', 'TH·3K286', '中文司机 2件行李', 3, 260, 'car-saloon'],
  ['四驱越野车', '5座SUV', 'TH·8M519', '四驱 婴儿座 3件行李', 4, 380, 'car-off-road'],
  ['商务车', '7座MPV', 'TH·6D073', '中文司机 婴儿座 车载WiFi', 6, 460, 'car-seven-seat'],
  ['敞篷双条车', '10座敞篷', 'TH·1S942', '敞篷 可放潜水装备', 9, 320, 'car-island-taxi'],
  ['空调中巴', '14座客车', 'TH·5B637', '中文司机 车载WiFi 12件行李', 13, 680, 'car-minibus'],
  ['旅游大巴', '33座客车', 'TH·9C150', '随车导游 车载WiFi', 32, 1280, 'car-coach'],
  ['无障碍厢式车', '6座升降踏板', 'TH·2A408', '可上轮椅 可带宠物', 4, 520],
]

export const vehicles: Vehicle[] = rows.map(([name, model, license, tags, passengers, price, picture], place) => ({
  id: place + 1,
  name,
  model,
  license,
  tags: tags.split(' '),
  passengers,
  price,
  picture,
}))

export const vehicleTags = ['中文司机', '婴儿座', '车载WiFi', '四驱', '可带宠物', '可上轮椅'].map((name, place) => ({
  id: 401 + place,
  name,
}))

export const placesWithoutRoads = ['马尔代夫']
