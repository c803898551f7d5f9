import type { Hono } from 'hono'
import { html } from 'hono/html'

export const SERVICE_PAGE = '/outside/service'

/** Stands for the page of the company that answers questions about reservations. */
export function serveServicePage(server: Hono): void {
  server.get(SERVICE_PAGE, (context) =>
    context.html(html`<!doctype html><html lang="zh-CN"><meta charset="utf-8"><meta name="viewport" content="width=device-width">
      <title>预定咨询</title><link rel="icon" href="data:,">
      <body style="margin: 0; padding: 80px 20px; text-align: center; font: 14px/1.8 system-ui, sans-serif; color: #333; background: #f7f9fd">
      <h1 style="font-size: 18px">预定咨询</h1><p>酒店、用车和出发日期的问题，请拨打 <a href="tel:400-000-0000">400-000-0000</a></p>
      <p style="font-size: 12px; color: #999">本地后端的页面，代替第三方客服</p></html>`),
  )
}
