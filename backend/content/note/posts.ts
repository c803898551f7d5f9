// Notes as their authors see them: on their profile, and in the form of a post.

import type { PostKind } from '../../../src/service/api/profile.ts'
import type * as api from '../../../src/service/MainService.ts'
import { ContentType, NoteStatus } from '../../../src/service/model/kinds.ts'
import { LONGEST_POST, MOST_POST_PICTURES } from '../../../src/service/model/shared.ts'
import { keysOf } from '../../../src/util/record.ts'
import { type AnswerTo, type Call, type Endpoints, refuse } from '../../base/endpoint.ts'
import type { Account } from '../../base/people.ts'
import { type PlaceName, places } from '../../base/places.ts'
import { moment, newestFirst } from '../../base/time.ts'
import { ownFile } from '../../personal/file/index.ts'
import { noteCard } from './notes.ts'
import { noteTags } from './seed/seed.ts'
import { isReadable, type Note, notes } from './store.ts'

const placeNames = keysOf(places)

/** Not the id of a destination: several places can lie in one of those. */
const placeIdOf = (place: PlaceName) => placeNames.indexOf(place) + 1

/** Iceland has no places yet: an example of an empty country. */
const countries = [...new Set(Object.values(places).map(({ country }) => country)), '冰岛']

const areas = countries.map((country, index) => ({
  id: index + 1,
  name: country,
  children: placeNames
    .filter((place) => places[place].country === country)
    .map((place) => ({ id: placeIdOf(place), name: place })),
}))

const kindOf = ({ type }: Note): PostKind => (type === ContentType.video ? 'video' : 'image-txt')

/** The newest first. */
export const postsOf = (user_id: number, kind: string, viewer: Account): Note[] =>
  newestFirst(notes.list({ user_id })).filter((note) => kindOf(note) === kind && isReadable(note, viewer))

function ownPost({ account, number }: Call): Note {
  const note = notes.find(number('id'))
  return note?.user_id === account.id ? note : refuse('没有找到你的这篇攻略')
}

function readMedia({ account, text, list, parameters }: Call): Pick<Note, 'type' | 'thumbnail' | 'assets'> {
  const url: unknown = Object([parameters.thumbnails].flat()[0]).url
  const thumbnail = ownFile(account, url && typeof url === 'string' ? url : refuse('请上传攻略封面'))
  const media = list('media')
    .filter(Boolean)
    .map((address) => ownFile(account, address))
  const [first = refuse('请上传攻略视频或图片')] = media
  const cover = [thumbnail]
  if (text('type') === 'video') {
    if (media.length > 1) refuse('最多可上传一个视频')
    return { type: ContentType.video, thumbnail, assets: { img: [], video: first, cover } }
  }
  if (media.length > MOST_POST_PICTURES) refuse('最多可上传九张图片')
  return { type: ContentType.pictures, thumbnail, assets: { img: media, video: '', cover } }
}

function readWords({ text, number, list }: Call): Pick<Note, 'title' | 'content' | 'place' | 'tags'> {
  const content = text('content', '') || refuse('请输入攻略内容')
  if ([...content].length > LONGEST_POST) refuse(`攻略最多可写${LONGEST_POST}字`)
  const country = areas.find(({ id }) => id === number('country_id', 0))
  const place = country?.children.find(({ id }) => id === number('area_id', 0)) ?? refuse('请选择打卡地址')
  const tags = [...new Set(list('tag_ids'))].map((id) => noteTags[Number(id) - 1] ?? refuse('没有这个标签'))
  if (tags.length === 0) refuse('请选择作品标签')
  return { title: text('title', ''), content, place: place.name, tags }
}

export const endpoints: Endpoints = {
  'GET /strategy/user/list': ({ account, number, text, page }): AnswerTo<typeof api.getMainStrategyData> => {
    const { result, total } = page(postsOf(number('uid'), text('type'), account))
    const list = result
      .map((note) => noteCard(note, account))
      .map((card) => ({ ...card, is_like: Number(card.is_star) }))
    return { list, total }
  },

  'GET /strategy/options': (): AnswerTo<typeof api.getMainStrategyOptions> => ({
    tags: noteTags.map((title, index) => ({ id: index + 1, title })),
    areas,
  }),

  'GET /strategy/detail': (call): AnswerTo<typeof api.getMainStrategyInfo> => {
    const note = ownPost(call)
    const { id, status, title, content, assets, place } = note
    const { country } = places[place]
    return {
      id,
      status,
      title,
      content,
      type: kindOf(note),
      thumbnails: [{ url: note.thumbnail }],
      assets: { img: [...assets.img], video: assets.video },
      country_id: countries.indexOf(country) + 1,
      country_val: country,
      area_id: placeIdOf(place),
      area_val: place,
      tag_ids: note.tags.map((tag) => String(noteTags.indexOf(tag) + 1)),
    }
  },

  'POST /strategy/user/publish': (call) => {
    const user_id = call.account.id
    const replaced = call.number('id', 0) ? ownPost(call) : undefined
    if (replaced?.status === NoteStatus.closed) refuse('该攻略已关闭，不能再修改')
    const sent = { ...readMedia(call), ...readWords(call), status: NoteStatus.inReview, created_at: moment() }
    if (replaced) notes.change(replaced, sent)
    else notes.add({ ...sent, user_id, tour_ids: [], likes: 0 })
  },

  'POST /strategy/cancel-apply': (call) => {
    const note = ownPost(call)
    if (note.status !== NoteStatus.inReview && note.status !== NoteStatus.rejected) refuse('该攻略不在审核中')
    notes.change(note, { status: NoteStatus.draft })
  },
}
