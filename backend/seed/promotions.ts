/*
 * Lists the red envelope campaigns as read-only records with a fixed number of participants,
 * currently just one.
 */
import type { PictureName } from '../base/pictureNames.ts'

export interface RedEnvelope {
  readonly id: number
  readonly name: string
  readonly picture: PictureName
  readonly joined: number
}

export const redEnvelopes: readonly RedEnvelope[] = [
  { id: 1, name: '邀三位好友拆红包，最高抵 88 元船票', picture: 'banner-beach-things', joined: 15862 },
]
