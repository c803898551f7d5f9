// Draws the posters: pictures of the library with words on them, as posters.json says.
// After a change there: node backend/picture/posters/draw.js
import { readFileSync, writeFileSync } from 'node:fs'
import { chromium } from '@playwright/test'
import { findBrowser } from '../../../script/browser.js'
import posters from './posters.json' with { type: 'json' }

const here = new URL('.', import.meta.url)
const SCALE = 3

/** @typedef {(typeof posters)[number] & { button?: string, fades?: boolean }} Poster */

/**
 * Where the words stand, and the shape of the tint behind them.
 * @type {Record<string, { padding: string, justify: string, tint: (dark: string) => string }>}
 */
const SIDES = {
  left: {
    padding: '22px 16px',
    justify: 'flex-start',
    tint: (dark) => `radial-gradient(56% 78% at 22% 42%, ${dark}8c, ${dark}00)`,
  },
  top: {
    padding: '12px',
    justify: 'flex-start',
    tint: (dark) => `linear-gradient(${dark}8c, ${dark}00 45%)`,
  },
  header: {
    padding: '22px 15px',
    justify: 'flex-end',
    tint: (dark) => `radial-gradient(75% 60% at 12% 92%, ${dark}d9, ${dark}00)`,
  },
  bottom: {
    padding: '6px 12px',
    justify: 'flex-end',
    tint: (dark) => `radial-gradient(90% 75% at 20% 100%, ${dark}cc, ${dark}00)`,
  },
}

/** @param {Poster} poster */
function posterPage({ picture, area, fades, words, dark, size, width, height, title, text, button }) {
  const { padding, justify, tint } = SIDES[words] ?? {}
  const data = readFileSync(new URL(`../${picture}`, here)).toString('base64')
  const [left = 0, top = 0, wide = width] = area
  // If a picture is narrower than its poster, it fades into the background, or its mirror images fill the rest.
  const copies = (fades ? [0] : [-1, 0, 1]).map(
    (place) => `<img src="data:image/webp;base64,${data}" style="left: ${left + place * wide}px; top: ${top}px;
      width: ${wide}px; transform: scaleX(${place ? -1 : 1}); ${fades ? 'mask: linear-gradient(to right, #0000, #000 20%)' : ''}">`,
  )
  return `<style>
    * { margin: 0; box-sizing: border-box }
    html { zoom: ${SCALE} }
    img { position: absolute }
    body { position: relative; width: ${width}px; height: ${height}px; overflow: hidden; background: ${dark} }
    div { position: absolute; inset: 0; display: flex; flex-direction: column; align-items: flex-start;
      justify-content: ${justify}; padding: ${padding}; background: ${tint?.(dark)};
      font-family: 'Noto Sans CJK SC'; color: white; text-shadow: 0 1px 4px ${dark}88 }
    h1 { font-size: ${size}px; line-height: 1.3; letter-spacing: 0.6px }
    p { font-size: ${size > 20 ? 12 : 11}px; line-height: ${words === 'left' ? 1.6 : 1.9} }
    b { margin-top: 10px; padding: 0 12px; border-radius: 12px; font-size: 12px; line-height: 24px;
      background: white; color: ${dark}; text-shadow: none }
  </style>${copies.join('')}<div><h1>${title}</h1><p>${text}</p>${button ? `<b>${button}</b>` : ''}</div>`
}

/**
 * A tab of the home page, which stands a little larger while it is chosen.
 * @param {{ width: number, height: number }} size
 */
const tabPage = ({ width, height }) => `<style>
    * { margin: 0 }
    html { zoom: ${SCALE} }
    svg { display: block; font: italic 700 16px 'Noto Sans CJK SC' }
  </style><svg width="${width}" height="${height}" viewBox="0 ${(30 - (64 * height) / width) / 2} 64 ${(64 * height) / width}">
    <linearGradient id="red"><stop stop-color="#ff8a5c"/><stop offset="1" stop-color="#ff4e5c"/></linearGradient>
    <path d="M3 22Q32 28 61 21" stroke="#ffe08f" stroke-width="4" fill="none" stroke-linecap="round"/>
    <text x="32" y="21" text-anchor="middle" fill="url(#red)">跳岛季</text></svg>`

const browser = await chromium.launch({ executablePath: findBrowser() })

/** @param {string} name @param {{ width: number, height: number }} size @param {string} page */
async function draw(name, size, page) {
  const [width, height] = [size.width * SCALE, size.height * SCALE]
  const screen = await browser.newPage({ viewport: { width, height } })
  await screen.setContent(page)
  const session = await screen.context().newCDPSession(screen)
  await session.send('Emulation.setDefaultBackgroundColorOverride', { color: { r: 0, g: 0, b: 0, a: 0 } })
  const { data } = await session.send('Page.captureScreenshot', { format: 'webp', quality: 88 })
  writeFileSync(new URL(`${name}.webp`, here), Buffer.from(data, 'base64'))
  await screen.close()
  return { file: `${name}.webp`, width, height }
}

const index = []
for (const poster of posters) index.push(await draw(poster.name, poster, posterPage(poster)))
for (const [name, size] of Object.entries({
  'tab-island-season': { width: 64, height: 30 },
  'tab-island-season-chosen': { width: 74, height: 48 },
})) {
  index.push(await draw(name, size, tabPage(size)))
}
writeFileSync(new URL('index.json', here), `${JSON.stringify(index, null, 2)}\n`)
await browser.close()
