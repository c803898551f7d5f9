import type { FollowList, Person } from '@/service/api/profile'
import { Relation } from '@/service/model/kinds'

export interface PeopleList {
  readonly title: string
  readonly cate: FollowList
  /** Whether it is the user's own list. Only that one can be searched, and its rows lead to people's pages. */
  readonly isOwn: boolean
}

const MY_FANS: PeopleList = { title: '我的粉丝', cate: 'fans', isOwn: true }

const lists: Record<string, PeopleList> = {
  '/me/main/my/fans': MY_FANS,
  '/me/main/my/focus': { title: '我的关注', cate: 'follow', isOwn: true },
  '/me/main/other/fans': { title: '他的粉丝', cate: 'fans', isOwn: false },
  '/me/main/other/focus': { title: '他的关注', cate: 'follow', isOwn: false },
}

export const listAt = (name: string): PeopleList => lists[name] ?? MY_FANS

export interface FollowButton {
  readonly label: string
  readonly isMuted: boolean
}

export function buttonFor(relation: number | undefined, { isOwn, cate }: PeopleList): FollowButton {
  if (relation === Relation.mutual) return { label: '互相关注', isMuted: !(isOwn && cate === 'follow') }
  return relation === Relation.following ? { label: '取消关注', isMuted: true } : { label: '关注', isMuted: false }
}

export const follows = ({ is_follow }: Pick<Person, 'is_follow'>): boolean =>
  is_follow === Relation.mutual || is_follow === Relation.following

const toggled: Partial<Record<number, Relation>> = {
  [Relation.mutual]: Relation.fan,
  [Relation.fan]: Relation.mutual,
  [Relation.following]: Relation.none,
}

/** What a person is to the viewer after a tap on the button to follow or unfollow them. */
export const afterToggle = (relation: number = Relation.none): Relation => toggled[relation] ?? Relation.following
