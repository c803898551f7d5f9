import type { Tag } from '../src/service/api/tour.ts'
import type * as api from '../src/service/MainService.ts'
import type { AnswerTo, Endpoints } from './base/endpoint.ts'
import { services } from './seed/customTrips.ts'
import { vehicleTags } from './seed/reservation.ts'

/** By what is searched; the first two of each stand out. */
const words: Record<number, string[]> = {
  1: ['皮皮岛一日游', '浮潜', '海景泳池酒店', '落地签', '夜市美食', '大象保护营', '水灯节', '出海看日落'],
  4: ['观景台', '夜市', '潜点', '寺庙', '海滩', '换汇'],
  5: ['普吉机场', '芭东', '卡塔海滩', '码头接送', '七座商务车'],
  6: ['皮皮岛', '皇帝岛', '珊瑚岛', '斯米兰', '夜航'],
  7: ['无边泳池', '私人沙滩', '亲子乐园', '含早餐', '悬崖酒店'],
  8: ['芒果干', '防晒', '浮潜', '遮阳帽', '咖啡', '大象', '礼盒'],
}

const tagsByType: Record<number, Tag[]> = { 4: vehicleTags, 16: services }

export const endpoints: Endpoints = {
  'GET /tags/list': ({ number }): AnswerTo<typeof api.tagList> => tagsByType[number('type')] ?? [],

  'GET /search/entrys': ({ number, page }): AnswerTo<typeof api.searchWords> =>
    page((words[number('type')] ?? []).map((entry, index) => ({ entry, recommend: index < 2 ? 1 : 0 }))),
}
