import type { MiddlewareHandler } from 'hono'
import { getCookie, setCookie } from 'hono/cookie'
import { html } from 'hono/html'
import { webPage } from './webPage.ts'

/**
 * Lets in whoever has opened the address that the terminal prints: their browser keeps its key. A browser on this very
 * machine needs the key, too: if a proxy runs here, requests from elsewhere also seem to come from this machine.
 */
export const admitStaff: MiddlewareHandler = async (context, next) => {
  // Another 沐程 may run at another port, and browsers don't tell their cookies apart.
  const cookie = `operator_key_${new URL(context.req.url).port}`
  const brought = context.req.query('key')
  const key = brought ?? getCookie(context, cookie)
  if (!key || key !== process.env.OPERATOR_KEY) {
    // A staff page that has been open since before the restart puts this `<section>` in place of its table (`operator.ts`).
    const words = html`<section>请用终端里打印的地址打开运营台。每次启动后，地址都会更换。</section>`
    return context.html(webPage('沐程运营台', 'body { padding: 28px 16px }', words), 403)
  }
  if (!brought) return next()
  setCookie(context, cookie, key, { path: '/operator', httpOnly: true, sameSite: 'Lax' })
  return context.redirect('/operator')
}
