import type { PrivacyKey, ProfilePageChanges } from '@/service/api/profile'
import { Audience } from '@/service/model/kinds'

interface Option {
  readonly id: Audience
  readonly name: string
}

export interface Setting {
  readonly key: PrivacyKey
  readonly sentAs: keyof ProfilePageChanges
  readonly label: string
  /** The title of the sheet in which the user changes it. */
  readonly title: string
  readonly options: readonly Option[]
}

const { everyone, related, nobody } = Audience

const fansOptions = [
  { id: everyone, name: '公开： 任何人可见(默认)' },
  { id: nobody, name: '私密：仅自己可见' },
]
const letterOptions = [
  { id: everyone, name: '公开： 任何人可私信(默认)' },
  { id: related, name: '粉丝和关注：允许粉丝和我关注的人私信' },
  { id: nobody, name: '私密：不允许任何人私信' },
]
const collOptions = [
  { id: everyone, name: '公开： 任何人可见' },
  { id: nobody, name: '私密：仅自己可见(默认)' },
]
const workOptions = [
  { id: everyone, name: '公开： 任何人可见(默认)' },
  { id: related, name: '粉丝和关注：允许粉丝和我关注的人查看' },
  { id: nobody, name: '私密：不允许任何人查看' },
]

export const SETTINGS: readonly Setting[] = [
  { key: 'is_open_fans', sentAs: 'status1', label: '关注和粉丝列表', title: '关注和粉丝列表', options: fansOptions },
  { key: 'who_status', sentAs: 'status2', label: '谁可以私信我', title: '谁可以私信我', options: letterOptions },
  { key: 'coll_status', sentAs: 'status3', label: '谁可以看我的收藏', title: '收藏列表', options: collOptions },
  { key: 'work_status', sentAs: 'status4', label: '视频列表', title: '谁可以看我的视频', options: workOptions },
  { key: 'work_image_status', sentAs: 'status5', label: '攻略列表', title: '谁可以看我的攻略', options: workOptions },
  { key: 'work_trends_status', sentAs: 'status6', label: '动态列表', title: '谁可以看我的动态', options: workOptions },
]

const NAMES: Record<Audience, string> = { [everyone]: '公开', [related]: '粉丝和关注', [nobody]: '私密' }

/** If the value is none that this setting offers, it shows as 公开. */
export const shortLabel = ({ options }: Setting, value: Audience) =>
  NAMES[options.some(({ id }) => id === value) ? value : everyone]
