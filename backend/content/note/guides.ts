import type { Channel } from '../../../src/service/api/home.ts'
import type { GuideCard } from '../../../src/service/api/note.ts'
import type * as api from '../../../src/service/MainService.ts'
import { ContentType, FavouriteType, NoticeSubject } from '../../../src/service/model/kinds.ts'
import { type AnswerTo, type Endpoints, refuse, type Whole } from '../../base/endpoint.ts'
import { icon } from '../../base/icon.ts'
import { picture, video } from '../../base/picture.ts'
import { addPreview } from '../../base/previews.ts'
import { toggleFavourite } from '../../personal/favourite/index.ts'
import { reactionsTo, toggleLike } from './reactions.ts'
import { type Guide, guideGroups, guides } from './seed/guides.ts'

export const guideChannels: Whole<Channel>[] = guideGroups.map((group) => ({
  id: group.id,
  name: group.name,
  img: icon(...group.icon),
  type: 0,
  url: '',
}))

addPreview(NoticeSubject.guide, (id) => {
  const guide = guides.find((one) => one.id === id)
  return guide && { title: guide.name, cover: picture(guide.picture) }
})

export const findGuide = (id: number) => guides.find((guide) => guide.id === id) ?? refuse('该指南已下架')

const findGroup = (id: number) => guideGroups.find((group) => group.id === id) ?? refuse('没有这个分类')

export function guideCard(guide: Guide): Whole<GuideCard> {
  return {
    id: guide.id,
    type: guide.video ? ContentType.video : ContentType.pictures,
    name: guide.name,
    img: picture(guide.picture, guide.cardHeight),
    content: guide.summary,
  }
}

const cardsOf = (id: number) => guides.filter(({ group }) => group === id).map(guideCard)

export const endpoints: Endpoints = {
  'GET /diamond/list_v2': (): AnswerTo<typeof api.jgDataV2> =>
    guideGroups.map(({ id, name }) => ({ id, name, list: cardsOf(id) })),

  'GET /diamond/guide_list': ({ number }): AnswerTo<typeof api.jgGuideList> => {
    const { id, name } = findGroup(number('diamond_id'))
    return { name, list: cardsOf(id).filter(({ type }) => type === number('type')) }
  },

  'GET /diamond/guide_info': ({ number, viewer }): AnswerTo<typeof api.guideInfo> => {
    const guide = findGuide(number('id'))
    return {
      ...guideCard(guide),
      title: findGroup(guide.group).name,
      details: [...(guide.details ?? [])],
      video: guide.video ? video(guide.video) : '',
      ...reactionsTo('guide', guide, viewer),
    }
  },

  'GET /diamond/star': (call) => {
    toggleLike(call, 'guide', findGuide(call.number('id')).id)
  },

  'GET /diamond/favorite': (call) => {
    toggleFavourite(call, FavouriteType.guide, findGuide(call.number('id')).id)
  },
}
