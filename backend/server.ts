import { Hono } from 'hono'
import * as account from './account.ts'
import * as app from './app.ts'
import { mount } from './endpoint.ts'
import * as log from './log.ts'
import { servePictures } from './picture.ts'
import * as user from './user.ts'

const features = [account, app, user]

/** Everything that the operator's servers answer to the app. */
export const server = new Hono()

mount(
  server,
  '/main',
  features.map(({ endpoints }) => endpoints),
)
mount(server, '/log', [log.endpoints])
servePictures(server)

server.notFound((context) => context.json({ code: 404, message: '暂未开放', data: null }, 404))
server.onError((error, context) => {
  console.error(`${context.req.method} ${context.req.path}`, error)
  return context.json({ code: 500, message: '服务开小差了，请稍后再试', data: null }, 500)
})
