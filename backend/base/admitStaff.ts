import type { IncomingMessage } from 'node:http'
import type { HttpBindings } from '@hono/node-server'
import type { MiddlewareHandler } from 'hono'
import { getCookie, setCookie } from 'hono/cookie'
import { html } from 'hono/html'
import { webPage } from './webPage.ts'

const COOKIE = 'operator_key'

/** What a proxy adds. One on this machine would let in everybody whom it serves. */
const BY_PROXY = /^(via|x-real-ip|(x-)?forwarded.*)$/

/** Whether a browser on this very machine asks: the connection ends where it began, and the page was called by that name. */
function isHere({ headers, socket }: IncomingMessage, hostname: string): boolean {
  const address = socket.localAddress?.replace('::ffff:', '')
  if (!address || socket.remoteAddress !== socket.localAddress) return false
  const names = ['localhost', address, `[${address}]`]
  return names.includes(hostname) && !Object.keys(headers).some((name) => BY_PROXY.test(name))
}

/** Other machines need the address that the terminal prints. The browser then keeps its key. */
export const admitStaff: MiddlewareHandler<{ Bindings: HttpBindings }> = async (context, next) => {
  if (isHere(context.env.incoming, new URL(context.req.url).hostname)) return next()
  const brought = context.req.query('key')
  const key = brought ?? getCookie(context, COOKIE)
  if (!key || key !== process.env.OPERATOR_KEY) {
    // An open page shows the section of its next answer.
    const words = html`<section>请用终端里打印的地址打开运营台。每次启动后，地址都会更换。</section>`
    return context.html(webPage('沐程运营台', 'body { padding: 28px 16px }', words), 403)
  }
  if (!brought) return next()
  setCookie(context, COOKIE, key, { path: '/operator', httpOnly: true, sameSite: 'Lax' })
  return context.redirect('/operator')
}
