/*
 * Answers the requests about people's profiles: the page itself, its settings, the lists of fans
 * and follows, and following. Whoever is asked about goes through userOf first, and what the
 * viewer gets then depends on the owner's privacy settings, which changeSettings writes and
 * isOpenTo reads. Hidden things come back as empty lists or zero counts, not as refusals.
 */
import type { FollowList, Listed, Person, PrivacyKey } from '../../../src/service/api/profile.ts'
import type * as api from '../../../src/service/MainService.ts'
import { Audience, FavouriteType } from '../../../src/service/model/kinds.ts'
import { DEFAULT_COVER } from '../../../src/service/model/shared.ts'
import { type AnswerTo, type Call, type Endpoints, refuse, type Whole } from '../../base/endpoint.ts'
import { type Account, accounts } from '../../base/people.ts'
import { favourites } from '../../personal/favourite/index.ts'
import { ownFile } from '../../personal/file/index.ts'
import { fansOf, followedBy, isFollowing, relationTo, toggleFollow } from '../../personal/profile/follows.ts'
import { changeProfile, isOpenTo, profileOf } from '../../personal/profile/privacy.ts'
import { postsOf } from '../note/posts.ts'
import { findNote } from '../note/store.ts'

/**
 * A disabled account gets the same refusal as one that never existed.
 */
function userOf(id: number): Account {
  const user = accounts.find(id)
  return user && !user.disabled ? user : refuse('该用户不存在或已注销')
}

/**
 * Counts just the notes that this viewer can read, so two viewers may get different numbers for
 * the same person.
 */
function countFavourites(user_id: number, viewer: Account): number {
  if (!isOpenTo(user_id, 'coll_status', viewer)) return 0
  return favourites.list({ user_id, type: FavouriteType.note }).filter(({ item_id }) => findNote(item_id, viewer))
    .length
}

/**
 * A Map finds nothing for a word such as "toString", where a plain object would return an
 * inherited method. The satisfies check makes the compiler ask for an entry for each kind of list.
 */
const lists = new Map<string, typeof fansOf>(
  Object.entries({ fans: fansOf, follow: followedBy } satisfies Record<FollowList, unknown>),
)

/**
 * The keyword matches a part of the nickname or the whole id; the empty default is part of any
 * name and keeps everyone. Filtering comes before paging, so total counts the matches. Here
 * is_follow is a relation code, not the 0 or 1 of the profile page.
 */
function listPeople({ account, number, text, page }: Call, keyword = ''): Whole<Listed<Person>> {
  const owner = userOf(number('id'))
  const list = lists.get(text('cate')) ?? refuse('没有这种列表')
  const people = isOpenTo(owner.id, 'is_open_fans', account) ? list(owner.id) : []
  const { result, total } = page(people.filter(({ id, nickname }) => nickname.includes(keyword) || `${id}` === keyword))
  return {
    list: result.map(({ id, avatar, nickname }) => ({ id, avatar, nickname, is_follow: relationTo(account.id, id) })),
    total,
  }
}

const ALL_OR_NOBODY: Audience[] = [Audience.everyone, Audience.nobody]
const ANY = [...ALL_OR_NOBODY, Audience.related]

function changeSettings({ account, parameters, text }: Call): void {
  // Object() turns a missing or null work_status into an empty object, so the lookups below give
  // undefined and change nothing.
  const work: Record<string, unknown> = Object(parameters.work_status)
  const codes: [PrivacyKey, sent: unknown, allowed: Audience[]][] = [
    ['is_open_fans', parameters.is_open_fans, ALL_OR_NOBODY],
    ['who_status', parameters.who_status, ANY],
    ['coll_status', parameters.coll_status, ALL_OR_NOBODY],
    ['work_status', work.video, ANY],
    ['work_image_status', work['image-txt'], ANY],
    ['work_trends_status', work.trends, ANY],
  ]
  for (const [key, sent, allowed] of codes) {
    // Not sent means unchanged. A null was sent, and is refused.
    if (sent === undefined) continue
    // Compared strictly, so the string "2" is no valid code. Earlier settings have already been
    // handed to changeProfile when a later one is refused.
    changeProfile(account.id, { [key]: allowed.find((code) => code === sent) ?? refuse('没有这种隐私设置') })
  }
  // Tests for presence, so that an empty summary can clear the old one.
  if ('summary' in parameters) changeProfile(account.id, { summary: text('summary', '') })
  if ('background_img' in parameters) {
    // The default cover is stored as an empty string; any other goes through ownFile with the
    // account.
    const cover = text('background_img', DEFAULT_COVER)
    changeProfile(account.id, { background_img: cover === DEFAULT_COVER ? '' : ownFile(account, cover) })
  }
}

export const endpoints: Endpoints = {
  'GET /strategy/user/info': ({ account, number }): AnswerTo<typeof api.getMainUserInfo> => {
    // Names the fields to send, so others of the account stay out of the answer. The two follow
    // counts ignore is_open_fans, which empties just the lists.
    const { id, nickname, avatar, sex, birth, area } = userOf(number('id'))
    return {
      id,
      nickname,
      avatar,
      sex,
      // Its page tells the age; the day is nobody's business.
      birth: birth && `${birth.slice(0, 4)}-01-01`,
      area,
      ...profileOf(id),
      follow_num: followedBy(id).length,
      fans_num: fansOf(id).length,
      video_num: postsOf(id, 'video', account).length,
      image_txt_num: postsOf(id, 'image-txt', account).length,
      coll_num: countFavourites(id, account),
      is_follow: Number(isFollowing(account.id, id)),
      is_fans: Number(isFollowing(id, account.id)),
    }
  },

  'POST /strategy/update-user-info': changeSettings,

  'GET /strategy/user/follow-fans': (call): AnswerTo<typeof api.getMainFocusFans> => listPeople(call),

  'GET /strategy/user/search': (call): AnswerTo<typeof api.searchFocusAndFans> =>
    listPeople(call, call.text('keyword', '').trim()),

  'POST /strategy/user/follow': (call) => {
    const other = userOf(call.number('id'))
    // Checked before the toggle, which would otherwise store the account as its own fan.
    if (other.id === call.account.id) refuse('不能关注自己')
    toggleFollow(call, other.id)
  },
}
