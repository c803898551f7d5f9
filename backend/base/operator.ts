import type { Hono } from 'hono'
import { csrf } from 'hono/csrf'
import { html, raw } from 'hono/html'
import { originOf, Refusal, refuse } from './endpoint.ts'
import { transaction } from './store.ts'
import { webPage } from './webPage.ts'

/** A button, or text fields and a button. `asks` has the labels of the fields, and `run` gets what was typed into them. */
export type Action = (() => unknown) | { asks: string[]; mayBeEmpty?: boolean; run(...values: string[]): unknown }

/** One line of a cell, with the files that staff can open from it. */
export interface Line {
  text: string
  files?: readonly { name: string; url: string }[]
}

interface Row {
  id: number | string
  cells: (string | number | Line[])[]
  /** What staff can do now, by button label. */
  actions?: Record<string, Action>
}

/** A table on the page where the operator's staff work. */
export interface StaffTable {
  title: string
  columns: string[]
  rows(): Row[]
}

const style = `
  body { max-width: 1200px; margin: 0 auto; padding: 28px 16px 60px }
  h1 { font-size: 22px; margin: 0 }
  h1 + p { margin: 2px 0 0; color: #999 }
  .layout { display: grid; grid-template-columns: 140px minmax(0, 1fr); gap: 16px; align-items: start; margin-top: 20px }
  nav a { display: block; padding: 6px 14px; border-radius: 8px; color: #666; text-decoration: none }
  nav a:hover, nav a[aria-current] { background: white; color: #2e9dbf }
  nav a[aria-current] { font-weight: 700 }
  [role=alert] { margin: 0 0 12px; padding: 10px 18px; border-radius: 12px; color: #ff4e2c; background: #fff1ec }
  input { width: 9em; margin-right: 6px; padding: 4px 8px; border: 1px solid #dfe4e8; border-radius: 6px; font: inherit; font-size: 12px }
  section { padding: 14px 18px; background: white; border-radius: 12px; overflow-x: auto }
  h2 { margin: 0 0 6px; font-size: 15px }
  table { width: 100%; border-collapse: collapse }
  th { text-align: left; font-weight: 400; font-size: 12px; color: #999 }
  th, td { padding: 8px 12px 8px 0; border-top: 1px solid #eef1f5; white-space: nowrap }
  tr:first-child th { border: 0 }
  td div { min-width: 9em; max-width: 24em; white-space: normal }
  td:last-child { text-align: right }
  td a { color: #2e9dbf }
  form { display: inline }
  button { font: inherit; font-size: 12px; padding: 4px 14px; border: 1px solid #5ebcd9; border-radius: 14px; color: #2e9dbf; background: none; cursor: pointer }
  button:hover { background: #5ebcd9; color: white }
  .empty { color: #c2c2c2 }
  @media (max-width: 600px) { .layout { grid-template-columns: minmax(0, 1fr) } nav { order: 1 } }`

/** Shows what is new without a reload, but never under a button that is being pressed or a field that is in use. */
const script = `
  const isInUse = () =>
    document.querySelector('button:active, button:focus-visible, input:focus, input[placeholder]:not(:placeholder-shown)')
  setInterval(async () => {
    if (document.hidden || isInUse()) return
    const page = new DOMParser().parseFromString(await (await fetch(location.href)).text(), 'text/html')
    if (!isInUse()) document.querySelector('section').replaceWith(page.querySelector('section'))
  }, 3000)`

const addressOf = ({ title }: StaffTable) => `/operator?table=${encodeURIComponent(title)}`

function actionView(staffTable: StaffTable, row: Row, name: string, action: Action) {
  const field = (label: string) => html`<input name="value" aria-label="${label}" placeholder="${label}">`
  return html`<form method="post" action="${addressOf(staffTable)}"><input type="hidden" name="row" value="${row.id}">${
    'asks' in action ? action.asks.map(field) : ''
  }<button name="action" value="${name}">${name}</button></form> `
}

function lineView({ text, files = [] }: Line) {
  const links = files.map(({ name, url }) => html` <a href="${url}" target="_blank">${name}</a>`)
  return html`<div>${text}${links}</div>`
}

function rowView(staffTable: StaffTable, row: Row) {
  const actions = Object.entries(row.actions ?? {}).map(([name, action]) => actionView(staffTable, row, name, action))
  return html`<tr>${row.cells.map((cell) => html`<td>${Array.isArray(cell) ? cell.map(lineView) : cell}</td>`)}<td>${actions}</td></tr>`
}

function tableView(staffTable: StaffTable) {
  const rows = staffTable.rows()
  const table = html`<table><tr>${staffTable.columns.map((name) => html`<th>${name}</th>`)}<th></th></tr>${rows.map((row) => rowView(staffTable, row))}</table>`
  return html`<section><h2>${staffTable.title}</h2>${rows.length ? table : html`<p class="empty">暂无</p>`}</section>`
}

function pageView(staffTables: readonly StaffTable[], shown: StaffTable, refusal?: string) {
  const link = (staffTable: StaffTable) =>
    html`<a href="${addressOf(staffTable)}" ${staffTable === shown ? raw('aria-current="page"') : ''}>${staffTable.title}</a>`
  return webPage(
    '沐程运营台',
    style,
    html`<h1>沐程运营台</h1><p>本地后端：在这里做运营人员和短信的事</p>
    <div class="layout"><nav>${staffTables.map(link)}</nav>
    <main>${refusal ? html`<p role="alert">${refusal}</p>` : ''}${tableView(shown)}</main></div>
    <script>${raw(script)}</script>`,
  )
}

function carryOut(staffTable: StaffTable, form: FormData): void {
  const row = staffTable.rows().find(({ id }) => String(id) === form.get('row'))
  const [, action] = Object.entries(row?.actions ?? {}).find(([name]) => name === form.get('action')) ?? []
  if (!action) refuse('这一行已经变了，请看最新的状态')
  const typed = form.getAll('value').map((value) => String(value).trim())
  if (!('asks' in action)) action()
  else
    action.run(
      ...action.asks.map((label, place) => typed[place] || (action.mayBeEmpty ? '' : refuse(`请填写${label}`))),
    )
}

/** Shows one table at a time: the one that `?table=` names, else the first. */
export function serveOperator(server: Hono, staffTables: readonly StaffTable[]): void {
  const tableOf = (title: string | undefined) =>
    title ? staffTables.find((staffTable) => staffTable.title === title) : staffTables[0]

  server.get('/operator', (context) => {
    const staffTable = tableOf(context.req.query('table'))
    return staffTable ? context.html(pageView(staffTables, staffTable)) : context.notFound()
  })

  server.post('/operator', csrf({ origin: (origin, context) => origin === originOf(context) }), async (context) => {
    const staffTable = tableOf(context.req.query('table'))
    if (!staffTable) return context.notFound()
    const form = await context.req.formData()
    try {
      transaction(() => carryOut(staffTable, form))
      return context.redirect(addressOf(staffTable), 303)
    } catch (error) {
      if (!(error instanceof Refusal)) throw error
      return context.html(pageView(staffTables, staffTable, error.message), 409)
    }
  })
}
