// Draws the posters of posters.json: pictures of the library with words on them. Run after a change: node backend/picture/posters/draw.mjs
import { readFileSync, writeFileSync } from 'node:fs'
import { chromium } from '@playwright/test'

const here = new URL('.', import.meta.url)
const posters = JSON.parse(readFileSync(new URL('posters.json', here), 'utf8'))
const SCALE = 3

const page = (poster) => {
  const picture = readFileSync(new URL(`../${poster.picture}`, here)).toString('base64')
  const { dark, width, height, place = '50% 50% / cover', words = 'top' } = poster
  const from = { left: 'to right', top: 'to bottom', bottom: 'to top' }[words]
  const veil = poster.veil ?? `${from}, ${dark}99, ${dark}00 ${words === 'left' ? 62 : 50}%`
  return `<style>
    * { margin: 0; box-sizing: border-box }
    html { zoom: ${SCALE} }
    body { width: ${width}px; height: ${height}px; overflow: hidden; font-family: 'Noto Sans CJK SC'; color: white;
      background: linear-gradient(${veil}), ${dark} url(data:image/webp;base64,${picture}) ${place} no-repeat;
      display: flex; flex-direction: column; align-items: flex-start; text-shadow: 0 1px 4px ${dark}88;
      justify-content: ${{ left: 'center', top: 'flex-start', bottom: 'flex-end' }[words]}; padding: ${words === 'left' ? 16 : 12}px }
    h1 { font-size: ${poster.size}px; line-height: 1.3; font-weight: 700; -webkit-text-stroke: 0.6px white; letter-spacing: 0.5px }
    p { font-size: ${poster.size > 20 ? 12 : 11}px; line-height: 1.6 }
    b { margin-top: 12px; padding: 0 12px; border-radius: 12px; line-height: 24px; font-size: 12px; background: white; color: ${dark}; text-shadow: none }
  </style><h1>${poster.title}</h1><p>${poster.text}</p>${poster.button ? `<b>${poster.button}</b>` : ''}`
}

const tab = (chosen) => `<style>
  * { margin: 0 } html { zoom: ${SCALE} }
  svg { display: block; font: italic 700 ${chosen ? 17 : 16}px 'Noto Sans CJK SC' }
</style><svg width="64" height="30" viewBox="0 0 64 30">
  <defs><linearGradient id="red"><stop stop-color="#ff8a5c"/><stop offset="1" stop-color="#ff4e5c"/></linearGradient></defs>
  <path d="M3 ${chosen ? '22 Q32 28.5 61 21' : '21 Q32 27 61 20.5'}" stroke="#ffe08f" stroke-width="${chosen ? 5 : 4}" fill="none" stroke-linecap="round"/>
  <text x="32" y="21" text-anchor="middle" fill="url(#red)">跳岛季</text></svg>`

const browser = await chromium.launch({ executablePath: process.env.CHROMIUM ?? '/usr/bin/chromium' })

async function draw(file, html, width, height) {
  const size = { width: width * SCALE, height: height * SCALE }
  const screen = await browser.newPage({ viewport: size })
  await screen.setContent(html)
  const session = await screen.context().newCDPSession(screen)
  await session.send('Emulation.setDefaultBackgroundColorOverride', { color: { r: 0, g: 0, b: 0, a: 0 } })
  const { data } = await session.send('Page.captureScreenshot', { format: 'webp', quality: 88 })
  writeFileSync(new URL(file, here), Buffer.from(data, 'base64'))
  await screen.close()
  return { file, ...size }
}

const index = []
for (const poster of posters) index.push(await draw(`${poster.name}.webp`, page(poster), poster.width, poster.height))
index.push(await draw('tab-island-season.webp', tab(false), 64, 30))
index.push(await draw('tab-island-season-chosen.webp', tab(true), 64, 30))
writeFileSync(new URL('index.json', here), `${JSON.stringify(index, null, 2)}\n`)
await browser.close()
