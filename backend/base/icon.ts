import { existsSync, readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { fileURLToPath } from 'node:url'
import type { Context, Hono } from 'hono'
import { sendFile } from './sendFile.ts'

type IconSet = { icons: Record<string, { body: string }> }

const require = createRequire(import.meta.url)
/** Loaded on first use. */
const iconSet = (name: string): IconSet => require(`@iconify-json/${name}/icons.json`)

/** Coloured icons missing from the set, also 32 x 32. */
const ours: Record<string, string> = {
  passport: `<rect x="5" y="3" width="22" height="27" rx="2.5" fill="#c43a58"/>
    <path d="M5 5.5A2.5 2.5 0 0 1 7.5 3H23.5a1.5 1.5 0 0 1 1.5 1.5v24a1.5 1.5 0 0 1-1.5 1.5H7.5A2.5 2.5 0 0 1 5 27.5Z" fill="#f0566f"/>
    <g fill="none" stroke="#ffd8a5" stroke-width="1.5"><circle cx="15" cy="13.5" r="5"/><ellipse cx="15" cy="13.5" rx="2.2" ry="5"/><path d="M10 13.5h10M11 23.5h8" stroke-linecap="round"/></g>`,
}

const PASTELS = {
  aqua: ['#cdf0f8', '#a9e3f3'],
  coral: ['#ffe0d5', '#ffc3b0'],
  blue: ['#dbe6fd', '#b9cffa'],
  green: ['#d6f4e3', '#b5e8cc'],
  pink: ['#ffdfe1', '#ffbcc3'],
  yellow: ['#fff0c4', '#ffe08f'],
  violet: ['#e7e0fb', '#d3c8f7'],
  orange: ['#ffe3c9', '#ffcb9f'],
} as const
export type Pastel = keyof typeof PASTELS

/** The address of a coloured object, by its name in the emoji set, on a pastel square or alone. */
export function icon(name: string, pastel: Pastel | 'bare' = 'bare'): string {
  return `/picture/icon/${name}-${pastel}.svg`
}

/** The logos of outside services: their names in the icon set, and their colours. */
const LOGOS = {
  wechat: ['wechat-filled', '#07c160'],
  qq: ['qq-outlined', '#12b7f5'],
  apple: ['apple-filled', '#333333'],
  alipay: ['alipay-circle-filled', '#1677ff'],
} as const

/** The address of a service's logo on a white disc. */
export const logo = (service: keyof typeof LOGOS): string => `/picture/logo/${service}.svg`

/** The address of a country's flag, by its two letters. */
export const flag = (country: string): string => `/picture/flag/${country.toLowerCase()}.svg`

const svg = (size: number, content: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${size} ${size}">${content}</svg>`

function drawLogo(service: string): string | undefined {
  const [, [name = '', colour] = []] = Object.entries(LOGOS).find(([key]) => key === service) ?? []
  const shape = iconSet('ant-design').icons[name]?.body
  const disc = '<circle cx="800" cy="800" r="800" fill="#fff"/>'
  return shape && svg(1600, `${disc}<g transform="translate(288 288)" color="${colour}">${shape}</g>`)
}

function readFlag(country: string): string | undefined {
  try {
    return readFileSync(require.resolve(`flag-icons/flags/4x3/${country}.svg`), 'utf8')
  } catch {
    return undefined
  }
}

function draw(name: string, pastel: string): string | undefined {
  const object = ours[name] ?? iconSet('fluent-emoji-flat').icons[name]?.body
  if (!object) return undefined
  const [, colours] = Object.entries(PASTELS).find(([key]) => key === pastel) ?? []
  if (!colours) return svg(32, object)
  const [light, deep] = colours
  return svg(
    40,
    `<linearGradient id="pastel" x2="1" y2="1"><stop stop-color="${light}"/><stop offset="1" stop-color="${deep}"/></linearGradient>
    <rect x="6" y="6" width="33" height="33" rx="10.5" fill="url(#pastel)"/><g transform="translate(.5 1.5)">${object}</g>`,
  )
}

export const sendDrawing = (context: Context, drawing: string | undefined) =>
  drawing
    ? context.body(drawing, 200, { 'content-type': 'image/svg+xml', 'cache-control': 'max-age=86400' })
    : context.notFound()

const nameIn = (file: string) => file.match(/^([a-z]+)\.svg$/)?.[1] ?? ''

export function serveIcons(server: Hono): void {
  server.get('/icon/:airline{[0-9A-Z]{2}\\.png}', (context) => {
    const file = fileURLToPath(new URL(`../picture/airlines/${context.req.param('airline')}`, import.meta.url))
    return existsSync(file) ? sendFile(context, file) : context.notFound()
  })
  server.get('/picture/icon/:file', (context) => {
    const [, name = '', pastel = ''] = context.req.param('file').match(/^([\w-]+)-(\w+)\.svg$/) ?? []
    return sendDrawing(context, draw(name, pastel))
  })
  server.get('/picture/logo/:file', (context) => sendDrawing(context, drawLogo(nameIn(context.req.param('file')))))
  server.get('/picture/flag/:file', (context) => sendDrawing(context, readFlag(nameIn(context.req.param('file')))))
}
