import type { Hono } from 'hono'
import { csrf } from 'hono/csrf'
import { html, raw } from 'hono/html'

interface Row {
  id: number | string
  cells: (string | number)[]
  /** What staff can do about it now, by the word on the button. */
  actions?: Record<string, () => void>
}

/** A table on the page where the operator's staff work. */
export interface Desk {
  title: string
  columns: string[]
  rows(): Row[]
}

const style = `
  :root { font: 14px/1.5 system-ui, 'PingFang SC', 'Noto Sans CJK SC', sans-serif; color: #333; background: #f7f9fd }
  body { max-width: 960px; margin: 0 auto; padding: 28px 16px 60px }
  h1 { font-size: 22px; margin: 0 }
  h1 + p { margin: 2px 0 0; color: #999 }
  section { margin-top: 20px; padding: 14px 18px; background: white; border-radius: 12px; overflow-x: auto }
  h2 { margin: 0 0 6px; font-size: 15px }
  table { width: 100%; border-collapse: collapse }
  th { text-align: left; font-weight: 400; font-size: 12px; color: #999 }
  th, td { padding: 8px 12px 8px 0; border-top: 1px solid #eef1f5; white-space: nowrap }
  tr:first-child th { border: 0 }
  td:last-child { text-align: right }
  form { display: inline }
  button { font: inherit; font-size: 12px; padding: 4px 14px; border: 1px solid #5ebcd9; border-radius: 14px; color: #2e9dbf; background: none; cursor: pointer }
  button:hover { background: #5ebcd9; color: white }
  .empty { color: #c2c2c2 }`

/** Shows what is new without a reload, but never under a button that is being pressed. */
const script = `
  setInterval(async () => {
    if (document.hidden || document.querySelector('button:active, button:focus-visible')) return
    const page = new DOMParser().parseFromString(await (await fetch(location.href)).text(), 'text/html')
    document.querySelector('main').replaceWith(page.querySelector('main'))
  }, 3000)`

function rowView({ title }: Desk, { id, cells, actions = {} }: Row) {
  const button = (action: string) =>
    html`<form method="post"><input type="hidden" name="desk" value="${title}"><input type="hidden" name="row" value="${id}"><button name="action" value="${action}">${action}</button></form> `
  return html`<tr>${cells.map((cell) => html`<td>${cell}</td>`)}<td>${Object.keys(actions).map(button)}</td></tr>`
}

function deskView(desk: Desk) {
  const rows = desk.rows()
  const table = html`<table><tr>${desk.columns.map((name) => html`<th>${name}</th>`)}<th></th></tr>${rows.map((row) => rowView(desk, row))}</table>`
  return html`<section><h2>${desk.title}</h2>${rows.length ? table : html`<p class="empty">暂无</p>`}</section>`
}

export function serveOperator(server: Hono, desks: readonly Desk[]): void {
  server.get('/operator', (context) =>
    context.html(html`<!doctype html><html lang="zh-CN"><meta charset="utf-8"><meta name="viewport" content="width=device-width">
      <title>沐程运营台</title><link rel="icon" href="data:,"><style>${raw(style)}</style>
      <h1>沐程运营台</h1><p>本地后端：在这里做运营人员和短信的事</p>
      <main>${desks.map(deskView)}</main><script>${raw(script)}</script></html>`),
  )

  server.post('/operator', csrf(), async (context) => {
    const { desk, row, action } = await context.req.parseBody()
    const rows = desks.find(({ title }) => title === desk)?.rows()
    // Nothing happens when somebody else was faster and the row has no such button any more.
    rows?.find(({ id }) => String(id) === row)?.actions?.[String(action)]?.()
    return context.redirect('/operator', 303)
  })
}
