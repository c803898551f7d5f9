import type { DomainList } from '../../../src/service/api/app.ts'
import type * as api from '../../../src/service/MainService.ts'
import type { AnswerTo, Endpoints } from '../../base/endpoint.ts'
import { zone } from '../../base/time.ts'
import { countOrders } from '../../order/list.ts'
import { unreadLetters } from '../../personal/chat/unread.ts'
import { countUnread } from '../../personal/message/unread.ts'
import { advertsAt } from '../home/seed/adverts.ts'
import { agreementOf } from './seed/agreements.ts'
import { newestVersion, staffTable } from './version.ts'

export const endpoints: Endpoints = {
  'GET /domain/list': ({ origin }): DomainList => ({
    data: [{ url: origin }],
    socket: origin,
    file_upload: `${origin}/file/uploads`,
    image_address: origin,
    time_zone: zone(),
    now: Math.floor(Date.now() / 1000),
    knows_keys: true,
  }),

  'GET /advert/list': ({ text }): AnswerTo<typeof api.getAdvertList> => advertsAt(text('position')),

  'GET /agreement/info': ({ text }): AnswerTo<typeof api.agreementInfo> => agreementOf(text('tag', '')),

  'POST /v1/getVersion': ({ origin }): AnswerTo<typeof api.getVersion> => newestVersion(origin),

  'POST /v1/appQuery10s': ({ account }): AnswerTo<typeof api.appQuery10s> => ({
    now: Math.floor(Date.now() / 1000),
    msg_num: countUnread(account),
    pri_num: unreadLetters(account),
    ...countOrders(account),
  }),

  // No keys: the maps of the local back end need none.
  'GET /domain/mapList': (): AnswerTo<typeof api.getMapKey> => ({ baidumap: null, amap: null }),
}

export const staffTables = [staffTable]
