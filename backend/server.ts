import { Hono } from 'hono'
import * as account from './account.ts'
import * as app from './app.ts'
import * as coupon from './coupon.ts'
import { mount } from './endpoint.ts'
import * as home from './home.ts'
import { serveIcons } from './icon.ts'
import * as log from './log.ts'
import * as message from './message.ts'
import { servePictures } from './picture.ts'
import * as points from './points.ts'
import * as search from './search.ts'
import * as serviceChat from './service-chat.ts'
import * as tour from './tour.ts'

const features = [account, app, coupon, home, message, points, search, serviceChat, tour]

/** Everything that the operator's servers answer to the app. */
export const server = new Hono()

mount(
  server,
  '/main',
  features.map(({ endpoints }) => endpoints),
)
mount(server, '/log', [log.endpoints])
serveIcons(server)
servePictures(server)

server.notFound((context) => context.json({ code: 404, message: '暂未开放', data: null }, 404))
server.onError((error, context) => {
  console.error(`${context.req.method} ${context.req.path}`, error)
  return context.json({ code: 500, message: '服务开小差了，请稍后再试', data: null }, 500)
})
