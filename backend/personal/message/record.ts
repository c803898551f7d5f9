/*
 * Turns a stored notice into the form that the app receives, filling absent fields with empty
 * texts, zeros or the like. Whether the notice has an actor decides the rest. With one, headline
 * and subject are worked out at each reading, so they follow a changed nickname or a deleted note;
 * without one, the stored title and info are used.
 */
import type { Notice, NoticeInfo } from '../../../src/service/api/message.ts'
import { MessageCategory, NoticeSubject, ON_COMMENT, ProductType } from '../../../src/service/model/kinds.ts'
import type { Whole } from '../../base/endpoint.ts'
import { type Account, personOf } from '../../base/people.ts'
import { findPreview } from '../../base/previews.ts'
import type { Message } from './notify.ts'

const NO_INFO: Whole<NoticeInfo> = { title: '', cover: [], content: '', describe: '' }

/** The note or product that a notice is about, as it is now; an empty list if it is gone or hidden from the reader. */
function infoOf({ type = 0, tid = 0 }: Message, reader: Account): Whole<NoticeInfo> | [] {
  // The remainder drops the mark of a comment: 101 and 1 both lead to note `tid`, as `ON_COMMENT`
  // is 100.
  const preview = findPreview(type % ON_COMMENT, tid, reader)
  return preview ? { ...NO_INFO, title: preview.title, cover: preview.cover ? [{ url: preview.cover }] : [] } : []
}

/**
 * A comment is quoted after the nickname. Otherwise the type picks the noun: 101 is a comment, 1 a
 * note, and other subjects share one general word.
 */
function headlineOf({ sub_type, type = 0, content }: Message, nickname: string): string {
  if (sub_type === MessageCategory.comment) return `${nickname}：${content}`
  const what = type > ON_COMMENT ? '评论' : type === NoticeSubject.note ? '攻略' : '分享'
  return `${nickname}${sub_type === MessageCategory.like ? '赞' : '收藏'}了你的${what}`
}

export function noticeRecord(message: Message, reader: Account): Whole<Notice> {
  const { id, created_at, type = 0, tid = 0, content = '', actor_id } = message
  const actor = actor_id ? personOf(actor_id) : null
  return {
    id,
    created_at,
    type,
    tid,
    title: actor ? headlineOf(message, actor.nickname) : (message.title ?? ''),
    content,
    desc: message.desc ?? '',
    content_id: message.content_id ?? 0,
    o_content: message.o_content ?? '',
    product_type: message.product_type ?? ProductType.all,
    product_id: message.product_id ?? 0,
    order_sn: message.order_sn ?? '',
    userInfo: actor,
    info: actor ? infoOf(message, reader) : { ...NO_INFO, ...message.info },
  }
}
