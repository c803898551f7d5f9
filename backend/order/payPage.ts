import type { Hono } from 'hono'
import { html, raw } from 'hono/html'
import { PayType } from '../../src/service/model/kinds.ts'
import { PaymentStatus } from '../../src/service/model/orderStage.ts'
import { formatFixed } from '../../src/util/money.ts'
import { webPage } from '../base/webPage.ts'
import { type Attempt, attempts, findPayWay, settle } from './payment.ts'
import { isUnpaid, type Order, orders } from './store.ts'

const WALLET_LINKS: Record<number, string> = {
  [PayType.weChat]: 'weixin://wap/pay',
  [PayType.alipay]: 'alipays://platformapi/startapp',
  [PayType.unionPay]: 'upwrp://uppayservice',
}

/** Closes the page's tab. In a browser without tabs the page has taken the app's place, and goes back to it. */
const LEAVE = "window.close(); if (!window.closed) history.length > 1 ? history.back() : location.replace('/')"

/** Pays, and adds nothing to the browser's history: else the back key would lead to the page of the unpaid order. */
const PAY = "fetch('', { method: 'post' }).finally(() => location.replace('')); return false"

const style = `
  body { max-width: 355px; margin: 0 auto; padding: 0 10px 30px; text-align: center }
  h1 { margin: 0; font-size: 18px; line-height: 56px }
  main { padding: 28px 14px 20px; border-radius: 10px; background: white }
  img { width: 44px; height: 44px }
  h2 { margin: 6px 0 0; font-size: 15px }
  strong { display: block; margin: 4px 0 14px; font-size: 34px }
  strong small { font-size: 22px }
  dl { display: grid; grid-template-columns: auto 1fr; gap: 8px 20px; margin: 0; padding: 12px; border-radius: 6px; background: #f9f9f9; font-size: 13px }
  dt { text-align: left; color: #999 }
  dd { margin: 0; text-align: right }
  button { width: 100%; height: 40px; margin-top: 12px; border: 0; border-radius: 20px; font: inherit; font-size: 16px; color: #666; background: none; cursor: pointer }
  form button { margin-top: 24px; font-weight: 700; color: white; background: #fb6447 }
  p { margin: 16px 0 0; font-size: 12px; color: #999 }`

function pageView(heading: string, content: unknown, leave: string) {
  return webPage(
    heading,
    style,
    html`<h1>${heading}</h1><main>${content}<button onclick="${LEAVE}">${leave}</button></main>
    <p>本地后端的收银台，不会真的扣款</p>`,
  )
}

function billView(order: Order, { pay_config_id }: Attempt) {
  const way = findPayWay(pay_config_id)
  return html`<img src="${way.img}" alt=""><h2>${way.name}</h2><strong><small>￥</small>${formatFixed(order.amount)}</strong>
    <dl><dt>商品</dt><dd>${order.title}</dd><dt>订单号</dt><dd>${order.order_id}</dd></dl>`
}

/**
 * The app may load this page in a hidden frame, where nobody can tap the button. Then the page tells the app the link that
 * opens the wallet, and pays once the app reports that the user has agreed there.
 */
function walletScript({ pay_config_id, ticket, behaviour }: Attempt) {
  const link = `${WALLET_LINKS[findPayWay(pay_config_id).pay_type]}?ticket=${ticket}`
  return html`<script>
    const link = ${raw(JSON.stringify(link))}
    addEventListener('message', ({ source, data }) => source === parent && data?.agreed && document.forms[0].submit())
    if (parent !== window) parent.postMessage({ link }, '*')
    else if (${String(behaviour === 'walletLink')}) location.href = link
  </script>`
}

function attemptView(attempt: Attempt | undefined) {
  const order = attempt && orders.first({ order_id: attempt.order_id })
  if (!order || attempt.hasLapsed)
    return pageView('链接已失效', html`<h2>请回到沐程，在订单里重新发起支付</h2>`, '返回沐程')
  const bill = billView(order, attempt)
  if (!isUnpaid(order))
    return pageView(order.status === PaymentStatus.paid ? '支付成功' : '订单已关闭', bill, '返回沐程')
  if (attempt.behaviour === 'never') return pageView('支付处理中', bill, '返回沐程')
  const form = html`<form method="post" onsubmit="${PAY}"><button>确认支付</button></form>`
  return pageView('收银台', html`${bill}${form}${walletScript(attempt)}`, '暂不支付')
}

/** Simulates the payment provider's page, where the user pays or cancels. */
export function servePayPage(server: Hono): void {
  server.get('/pay/:ticket', (context) =>
    context.html(attemptView(attempts.first({ ticket: context.req.param('ticket') }))),
  )

  server.post('/pay/:ticket', (context) => {
    const attempt = attempts.first({ ticket: context.req.param('ticket') })
    if (attempt && attempt.behaviour !== 'never') settle(attempt)
    return context.redirect(context.req.path, 303)
  })
}
