import type { StrategyPost } from '../src/service/api/note.ts'
import { accounts } from './base/people.ts'
import { picture } from './base/picture.ts'
import type { Note } from './seed/notes.ts'

const WITH_PICTURES = 1
const VIDEO = 2

export function noteCard(note: Note): StrategyPost {
  const author = accounts.find(note.author)
  return {
    id: note.id,
    type: note.video ? VIDEO : WITH_PICTURES,
    title: note.title,
    cover: picture(note.picture, note.cardHeight),
    thumbnails: [{ url: picture(note.picture, note.cardHeight) }],
    area_name: note.place,
    user_info: { avatar: author?.avatar ?? '', nickname: author?.nickname ?? '' },
    star_num: note.likes,
    is_star: false,
  }
}
