import type { LetterUser } from '@/service/api/message'
import { Audience, Relation } from '@/service/model/kinds'

const relationNames: Partial<Record<number, string>> = {
  [Relation.mutual]: '朋友',
  [Relation.following]: '已关注',
  [Relation.fan]: '粉丝',
}

export const relationOf = ({ is_follow = 0 }: LetterUser) => relationNames[is_follow] ?? '陌生人'

export const canSendTo = ({ who_status, is_follow = 0 }: LetterUser) =>
  who_status === Audience.everyone || (who_status === Audience.related && is_follow in relationNames)

/** The last letter in one line. */
export function previewOf({ text }: LetterUser): string {
  const words = text ?? ''
  if (/\.(png|jpe?g|webp)$/.test(words)) return '[图片]'
  return /\.mp4$/.test(words) ? '[视频]' : words
}
