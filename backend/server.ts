import { Hono } from 'hono'
import { bodyLimit } from 'hono/body-limit'
import { compress } from 'hono/compress'
import { HTTPException } from 'hono/http-exception'
import * as account from './account/index.ts'
import * as outside from './account/login/outside.ts'
import * as address from './address/index.ts'
import { serveGeocoding } from './app/geocoding.ts'
import * as app from './app/index.ts'
import * as log from './app/log.ts'
import { serveUpdates } from './app/version.ts'
import { type Endpoints, mount, REFUSED } from './base/endpoint.ts'
import { serveIcons } from './base/icon.ts'
import { type Desk, serveOperator } from './base/operator.ts'
import { servePictures } from './base/picture.ts'
import { inPassing } from './base/store.ts'
import * as chat from './chat/index.ts'
import { serveServicePage } from './chat/servicePage.ts'
import * as coupon from './coupon/index.ts'
import * as customTrip from './custom-trip/index.ts'
import * as destination from './destination/index.ts'
import * as file from './file/index.ts'
import * as flight from './flight/index.ts'
import * as home from './home/index.ts'
import * as hotel from './hotel/index.ts'
import * as invoice from './invoice/index.ts'
import * as itinerary from './itinerary/index.ts'
import * as map from './map/index.ts'
import * as message from './message/index.ts'
import * as mine from './mine/index.ts'
import * as note from './note/index.ts'
import * as order from './order/index.ts'
import * as points from './points/index.ts'
import * as profile from './profile/index.ts'
import * as promotion from './promotion/index.ts'
import * as ranking from './ranking/index.ts'
import * as report from './report/index.ts'
import * as reservation from './reservation/index.ts'
import * as search from './search/index.ts'
import * as share from './share/index.ts'
import * as shop from './shop/index.ts'
import * as special from './special/index.ts'
import * as tour from './tour/index.ts'
import * as transport from './transport/index.ts'
import * as traveller from './traveller/index.ts'
import * as visa from './visa/index.ts'
import * as wallet from './wallet/index.ts'

export { consult } from './chat/socket.ts'

/** What the file of a feature exports: its endpoints below "/main", and tables for the operator's staff. */
interface Feature {
  endpoints: Endpoints
  desks?: Desk[]
}

const features: Feature[] = [
  account,
  address,
  app,
  chat,
  coupon,
  customTrip,
  destination,
  flight,
  home,
  invoice,
  itinerary,
  hotel,
  map,
  message,
  mine,
  note,
  order,
  points,
  profile,
  promotion,
  ranking,
  report,
  reservation,
  search,
  share,
  shop,
  special,
  tour,
  transport,
  traveller,
  visa,
  wallet,
]

/** Everything that the operator's servers answer to the app. */
export const server = new Hono()

for (const path of ['/main/*', '/picture/icon/*', '/map/*']) server.use(path, compress())
const MEGABYTE = 2 ** 20
const upTo = (maxSize: number) =>
  bodyLimit({
    maxSize,
    onError: (context) => context.json({ code: REFUSED, message: '内容太大，无法提交', data: null }),
  })
const [forWords, forFiles] = [upTo(MEGABYTE), upTo(200 * MEGABYTE)]
server.use((context, next) => (context.req.path === '/file/uploads' ? forFiles : forWords)(context, next))
server.use((_, next) => {
  inPassing(order.catchUp)
  inPassing(order.settleRewards)
  return next()
})

mount(
  server,
  '/main',
  features.map(({ endpoints }) => endpoints),
)
mount(server, '/log', [log.endpoints])
mount(server, '/file', [file.endpoints])
mount(server, '/outside', [outside.endpoints])
for (const serve of [file.serveFiles, serveUpdates, serveIcons, servePictures, serveGeocoding]) serve(server)
order.servePayPage(server)
serveServicePage(server)
visa.serveTemplates(server)
map.serveDrawings(server)
serveOperator(
  server,
  features.flatMap(({ desks = [] }) => desks),
)

server.notFound((context) => context.json({ code: 404, message: '暂未开放', data: null }, 404))
server.onError((error, context) => {
  if (error instanceof HTTPException) return error.getResponse()
  console.error(`${context.req.method} ${context.req.path}`, error)
  return context.json({ code: 500, message: '服务开小差了，请稍后再试', data: null }, 500)
})
