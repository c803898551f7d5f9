import { existsSync, readFileSync } from 'node:fs'
import type { Agreement, AppQuery, DomainList, MapKeys, ShareInfo, VersionModel } from '../src/service/api/app.ts'
import { advertsAt } from './advert.ts'
import type { Endpoints } from './endpoint.ts'
import { messages } from './message.ts'
import { countOrders } from './order.ts'

export const endpoints: Endpoints = {
  'GET /domain/list': ({ origin }): DomainList => ({
    data: [{ url: origin }],
    socket: origin,
    file_upload: `${origin}/file/uploads`,
    image_address: origin,
  }),

  'GET /advert/list': ({ text }) => advertsAt(text('position')),

  'GET /agreement/info': ({ text }): Agreement => {
    const tag = text('tag', '')
    const file = new URL(`agreement/${tag}.html`, import.meta.url)
    return /^\w+$/.test(tag) && existsSync(file) ? { content: readFileSync(file, 'utf8') } : {}
  },

  'POST /v1/getVersion': (): VersionModel => ({
    id: 1,
    plat_tag: 'yingyongbao',
    plat_name: '应用宝',
    channel_id: 1,
    version_code: 1,
    version_name: '1.0.0',
    size: '32.6MB',
    wgt_url: null,
    log: '',
    platform: 1,
    audit: 0,
    force: 0,
  }),

  'POST /v1/appQuery10s': ({ account }): AppQuery => ({
    now: Math.floor(Date.now() / 1000),
    msg_num: messages.list({ user_id: account.id, is_read: false }).length,
    pri_num: 0,
    ...countOrders(account),
  }),

  // No keys: the maps of the local back end need none.
  'GET /domain/mapList': (): MapKeys => ({}),

  'GET /v1/share': ({ account, origin }): ShareInfo => ({
    url: `${origin}/?invite=${account.id}`,
    desc: '和我一起去看海，新人首单立减 50 元',
    product_url: `${origin}/?invite=${account.id}&share={p}`,
  }),
}
