import type { Endpoints } from '../../base/endpoint.ts'
import { commentEndpoints } from './comments.ts'
import * as feeds from './feeds.ts'
import * as guides from './guides.ts'
import * as notes from './notes.ts'
import * as posts from './posts.ts'
import './seed/notices.ts'
import { readableNote } from './store.ts'

export const endpoints: Endpoints = {
  ...notes.endpoints,
  ...posts.endpoints,
  ...feeds.endpoints,
  ...guides.endpoints,
  ...commentEndpoints('note', 'strategy', readableNote),
  ...commentEndpoints('guide', 'guide', guides.findGuide),
}

export const staffTables = [notes.staffTable]
