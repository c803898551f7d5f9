import { existsSync, readFileSync } from 'node:fs'
import type { Agreement, AppQuery, DomainList, VersionModel } from '../src/service/api/app.ts'
import { advertsAt } from './advert.ts'
import type { Endpoints } from './endpoint.ts'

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

  'POST /v1/appQuery10s': ({ account }): AppQuery => {
    void account
    return { now: Math.floor(Date.now() / 1000) }
  },
}
