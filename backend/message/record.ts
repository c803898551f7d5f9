import type { Notice, NoticeInfo } from '../../src/service/api/social/message.ts'
import { MessageCategory, NoticeSubject, ON_COMMENT, ProductType } from '../../src/service/model/kinds.ts'
import type { Whole } from '../base/endpoint.ts'
import { type Account, accounts } from '../base/people.ts'
import { picture } from '../base/picture.ts'
import { hotels } from '../hotel/seed/hotels.ts'
import { guides } from '../note/seed/guides.ts'
import { findNote } from '../note/store.ts'
import { wareOnSale } from '../shop/catalogue.ts'
import { tours } from '../tour/seed/tours.ts'
import { rideOnSale } from '../transport/catalogue.ts'
import { visas } from '../visa/seed/visas.ts'
import type { Message } from './notify.ts'

const NO_INFO: Whole<NoticeInfo> = { title: '', cover: [], content: '', describe: '' }

const shown = (title: string, name: Parameters<typeof picture>[0]): Whole<NoticeInfo> => ({
  ...NO_INFO,
  title,
  cover: [{ url: picture(name) }],
})

function ride(id: number) {
  const found = rideOnSale(id)
  return found && shown(found.name, found.pictures[0])
}

/** Each subject as it is now; nothing for one that is gone, or hidden from the reader. */
const subjects: Partial<Record<number, (id: number, reader: Account) => Whole<NoticeInfo> | undefined>> = {
  [NoticeSubject.note]: (id, reader) => {
    const note = findNote(id, reader)
    return note && { ...NO_INFO, title: note.title, cover: [{ url: note.thumbnail }] }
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
  [NoticeSubject.visa]: (id) => visas.filter((one) => one.id === id).map(({ title }) => ({ ...NO_INFO, title }))[0],
  [NoticeSubject.flight]: () => ({ ...NO_INFO, title: '机票' }),
}

function headlineOf({ sub_type, type = 0, content }: Message, nickname: string): string {
  if (sub_type === MessageCategory.comment) return `${nickname}：${content}`
  const what = type > ON_COMMENT ? '评论' : type === NoticeSubject.note ? '攻略' : '分享'
  return `${nickname}${sub_type === MessageCategory.like ? '赞' : '收藏'}了你的${what}`
}

export function noticeRecord(message: Message, reader: Account): Whole<Notice> {
  const { id, created_at, type = 0, tid = 0, content = '', actor_id } = message
  const { avatar = '', nickname = '' } = accounts.find(actor_id ?? 0) ?? {}
  return {
    id,
    created_at,
    type,
    tid,
    title: actor_id ? headlineOf(message, nickname) : (message.title ?? ''),
    content,
    desc: message.desc ?? '',
    content_id: message.content_id ?? 0,
    o_content: message.o_content ?? '',
    product_type: message.product_type ?? ProductType.all,
    product_id: message.product_id ?? 0,
    order_sn: message.order_sn ?? '',
    userInfo: actor_id ? { id: actor_id, avatar, nickname } : null,
    info: actor_id ? (subjects[type % ON_COMMENT]?.(tid, reader) ?? []) : { ...NO_INFO, ...message.info },
  }
}
