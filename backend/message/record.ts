import type { Notice, NoticeInfo } from '../../src/service/api/social/message.ts'
import { MessageCategory, NoticeSubject, ON_COMMENT } from '../../src/service/model/kinds.ts'
import { type Account, accounts } from '../base/people.ts'
import { picture } from '../base/picture.ts'
import { findNote } from '../note/store.ts'
import { hotels } from '../seed/hotel/hotels.ts'
import { guides } from '../seed/note/guides.ts'
import { tours } from '../seed/tours.ts'
import { visas } from '../seed/visa/visas.ts'
import { wareOnSale } from '../shop/catalogue.ts'
import { rideOnSale } from '../transport/catalogue.ts'
import type { Message } from './notify.ts'

const shown = (title: string, name: Parameters<typeof picture>[0]): NoticeInfo => ({
  title,
  cover: [{ url: picture(name) }],
})

function ride(id: number) {
  const found = rideOnSale(id)
  return found && shown(found.name, found.pictures[0])
}

/** Each subject as it is now; nothing for one that is gone, or hidden from the reader. */
const subjects: Partial<Record<number, (id: number, reader: Account) => NoticeInfo | undefined>> = {
  [NoticeSubject.note]: (id, reader) => {
    const note = findNote(id, reader)
    return note && { title: note.title, cover: [{ url: note.thumbnail }] }
  },
  [NoticeSubject.guide]: (id) => guides.filter((one) => one.id === id).map((one) => shown(one.name, one.picture))[0],
  [NoticeSubject.tour]: (id) => tours.filter((one) => one.id === id).map((one) => shown(one.title, one.picture))[0],
  [NoticeSubject.hotel]: (id) => hotels.filter((one) => one.id === id).map((one) => shown(one.name_cn, one.picture))[0],
  [NoticeSubject.transfer]: ride,
  [NoticeSubject.ferry]: ride,
  [NoticeSubject.goods]: (id) => {
    const ware = wareOnSale(id)
    return ware && shown(ware.name, ware.pictures[0])
  },
  [NoticeSubject.visa]: (id) => visas.filter((one) => one.id === id).map(({ title }) => ({ title }))[0],
  [NoticeSubject.flight]: () => ({ title: '机票' }),
}

function headlineOf({ sub_type, type = 0, content }: Message, nickname: string): string {
  if (sub_type === MessageCategory.comment) return `${nickname}：${content}`
  const what = type > ON_COMMENT ? '评论' : type === NoticeSubject.note ? '攻略' : '分享'
  return `${nickname}${sub_type === MessageCategory.like ? '赞' : '收藏'}了你的${what}`
}

export function noticeRecord(message: Message, reader: Account): Notice {
  const { user_id, sub_type, is_read, actor_id, ...notice } = message
  if (!actor_id) return notice
  const { avatar, nickname = '' } = accounts.find(actor_id) ?? {}
  return {
    ...notice,
    title: headlineOf(message, nickname),
    userInfo: { id: actor_id, avatar, nickname },
    info: subjects[(notice.type ?? 0) % ON_COMMENT]?.(notice.tid ?? 0, reader) ?? [],
  }
}
