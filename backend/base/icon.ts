import { createRequire } from 'node:module'
import type { Hono } from 'hono'

type IconSet = { icons: Record<string, { body: string }> }

const require = createRequire(import.meta.url)
let emoji: IconSet | undefined

/** Coloured pictures that the set hasn't, drawn on the same 32 x 32. */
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

function draw(name: string, pastel: string): string | undefined {
  emoji ??= require('@iconify-json/fluent-emoji-flat/icons.json') as IconSet
  const object = ours[name] ?? emoji.icons[name]?.body
  if (!object) return undefined
  const svg = (size: number, content: string) =>
    `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${size} ${size}">${content}</svg>`
  const colours = PASTELS[pastel as Pastel]
  if (!colours) return svg(32, object)
  const [light, deep] = colours
  return svg(
    40,
    `<linearGradient id="pastel" x2="1" y2="1"><stop stop-color="${light}"/><stop offset="1" stop-color="${deep}"/></linearGradient>
    <rect x="6" y="6" width="33" height="33" rx="10.5" fill="url(#pastel)"/><g transform="translate(.5 1.5)">${object}</g>`,
  )
}

export function serveIcons(server: Hono): void {
  server.get('/picture/icon/:file', (context) => {
    const [, name = '', pastel = ''] = context.req.param('file').match(/^([\w-]+)-(\w+)\.svg$/) ?? []
    const svg = draw(name, pastel)
    if (!svg) return context.notFound()
    return context.body(svg, 200, { 'content-type': 'image/svg+xml', 'cache-control': 'max-age=86400' })
  })
}
