import type { Hono } from 'hono'
import { html } from 'hono/html'
import { webPage } from '../../base/webPage.ts'

export const SERVICE_PAGE = '/outside/service'

const style = `
  body { margin: 0; padding: 80px 20px; text-align: center; line-height: 1.8 }
  h1 { font-size: 18px }
  p + p { font-size: 12px; color: #999 }`

const body = html`<h1>预定咨询</h1><p>酒店、用车和出发日期的问题，请拨打 <a href="tel:400-000-8899">400-000-8899</a></p>
  <p>本地后端的页面，代替第三方客服</p>`

/** Simulates the page of the company that handles questions about reservations. */
export function serveServicePage(server: Hono): void {
  server.get(SERVICE_PAGE, (context) => context.html(webPage('预定咨询', style, body)))
}
