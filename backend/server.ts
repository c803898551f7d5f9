/*
 * Assembles the HTTP server from the features' endpoints, the file and page handlers and the
 * operator's tables. A request passes compression on some paths, then the upload check and size
 * limit, then the order chores, and after these it reaches a route. Hono runs handlers in the
 * order of registration, so the middleware has to stay above the mounts. What no route takes ends
 * in `notFound`, and what is thrown ends in `onError`.
 */
import { Hono } from 'hono'
import { bodyLimit } from 'hono/body-limit'
import { compress } from 'hono/compress'
import { HTTPException } from 'hono/http-exception'
import { admitStaff } from './base/admitStaff.ts'
import { type Endpoints, mount, NOT_SIGNED_IN, REFUSED } from './base/endpoint.ts'
import { serveIcons } from './base/icon.ts'
import { type StaffTable, serveOperator } from './base/operator.ts'
import { signedIn } from './base/people.ts'
import { servePictures } from './base/picture.ts'
import { inPassing } from './base/store.ts'
import { serveGeocoding } from './content/app/geocoding.ts'
import * as log from './content/app/log.ts'
import { serveUpdates } from './content/app/version.ts'
import * as features from './features.ts'
import * as outside from './personal/account/login/outside.ts'
import { serveServicePage } from './personal/chat/servicePage.ts'
import * as file from './personal/file/index.ts'

export { consult } from './personal/chat/socket.ts'

/** What the file of a feature exports: its endpoints below "/main", and tables for the operator's staff. */
interface Feature {
  endpoints: Endpoints
  staffTables?: StaffTable[]
}

const { map, order, visa } = features
/**
 * The annotation makes the compiler check that each feature exports `endpoints`, and lets
 * `staffTables` be absent.
 */
const all: Feature[] = Object.values(features)

/** Everything that the operator's servers answer to the app. */
export const server = new Hono()

// Other paths, such as those below "/file", aren't compressed here.
for (const path of ['/main/*', '/picture/icon/*', '/map/*']) server.use(path, compress())
const MEGABYTE = 2 ** 20
const forWords = bodyLimit({
  maxSize: MEGABYTE,
  // Without a status the answer goes out as 200, so the app has to read the refusal from `code`.
  onError: (context) => context.json({ code: REFUSED, message: '内容太大，无法提交', data: null }),
})
server.use(async (context, next) => {
  const { path } = context.req
  // Comes before the body is read, so a visitor's upload is turned down by its header alone.
  if (path === '/file/uploads' && !signedIn(context.req.header('token')))
    return context.json({ code: NOT_SIGNED_IN, message: '请先登录', data: null }, 401)
  // `receiveForm` has a limit of its own, for files.
  const isForm = path === '/file/uploads' && context.req.header('content-type')?.startsWith('multipart/')
  // The same path with another content type, or with none, still falls under the limit of
  // 1,048,576 bytes.
  return isForm ? next() : forWords(context, next)
})
// Runs before the routes, with `catchUp` handed over ahead of `settleRewards`. Requests refused
// above don't get this far.
server.use((_, next) => {
  inPassing(order.catchUp)
  inPassing(order.settleRewards)
  return next()
})

mount(
  server,
  '/main',
  all.map(({ endpoints }) => endpoints),
)
mount(server, '/log', [log.endpoints])
mount(server, '/file', [file.endpoints])
mount(server, '/outside', [outside.endpoints])
for (const serve of [file.serveFiles, serveUpdates, serveIcons, servePictures, serveGeocoding]) serve(server)
order.servePayPage(server)
serveServicePage(server)
visa.serveTemplates(server)
map.serveDrawings(server)
// Has to precede `serveOperator`, or its routes would answer without asking `admitStaff`. In Hono
// this pattern also matches "/operator" itself.
server.use('/operator/*', admitStaff)
serveOperator(
  server,
  all.flatMap(({ staffTables = [] }) => staffTables),
)

server.notFound((context) => context.json({ code: 404, message: '暂未开放', data: null }, 404))
server.onError((error, context) => {
  // Such an exception carries its own response, so it is neither logged nor turned into a 500.
  if (error instanceof HTTPException) return error.getResponse()
  // The connection has broken off, so nobody reads the answer.
  if ('code' in error && error.code === 'ECONNRESET') return context.body(null, 400)
  // The details go to the log, while the app gets a general message.
  console.error(`${context.req.method} ${context.req.path}`, error)
  return context.json({ code: 500, message: '服务开小差了，请稍后再试', data: null }, 500)
})
