import type * as api from '../../../src/service/MainService.ts'
import { ContentType } from '../../../src/service/model/kinds.ts'
import type { AnswerTo, Call, Endpoints } from '../../base/endpoint.ts'
import { noteCard } from './notes.ts'
import { likes } from './reactions.ts'
import { recommendedVideos } from './seed/index.ts'
import { isPublishedTo, notes } from './store.ts'

/** Of these notes, the videos that the viewer may see. */
function pageOfVideos(ids: readonly number[], { viewer, page }: Call) {
  const videos = ids
    .flatMap((id) => notes.find(id) ?? [])
    .filter((note) => note.type === ContentType.video && isPublishedTo(note, viewer))
  return page(videos, (note) => noteCard(note, viewer))
}

export const endpoints: Endpoints = {
  'GET /strategy/video_list': (call): AnswerTo<typeof api.strategyVideoList> => pageOfVideos(recommendedVideos, call),

  'GET /strategy/myStarList': (call): AnswerTo<typeof api.strategyStarList> => {
    const liked = likes.list({ user_id: call.account.id, kind: 'note' }).map(({ item_id }) => item_id)
    return pageOfVideos(liked.toReversed(), call)
  },
}
