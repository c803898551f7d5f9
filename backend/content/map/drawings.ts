import { readFileSync } from 'node:fs'
import type { Hono } from 'hono'
import { sendDrawing } from '../../base/icon.ts'
import { kinds, type Spot } from './seed/map.ts'

// The island is one drawing, whose coast follows OpenStreetMap (ODbL). It is measured in the pixels of the closest zoom.
const ZOOMS = { farthest: 11, closest: 15 }
/** Where its upper left corner lies in the world. */
const ORIGIN = { x: 6_479_872, y: 3_999_744 }
const TILE = 256
/** The app shows each tile a pixel larger, so that no gaps appear between them. That pixel must be drawn, too. */
const DRAWN = 257

const read = (file: string) => readFileSync(new URL(`../../picture/map/${file}`, import.meta.url), 'utf8')

/** A line of the drawing. `cut` tells at which zooms and in which box it shows: from, to, left, top, right, bottom. */
interface Stroke {
  readonly text: string
  readonly cut: number[] | undefined
}

let strokes: Stroke[] | undefined

/** The lines of the drawing's file, without the first: the opening tag is written anew for each tile. */
const readStrokes = (): Stroke[] =>
  read('island.svg')
    .split('\n')
    .slice(1)
    .map((text) => ({ text, cut: /^<g data-cut="([^"]+)"/.exec(text)?.[1]?.split(' ').map(Number) }))

function cutTile(zoom: number, column: number, row: number): string | undefined {
  if (zoom < ZOOMS.farthest || zoom > ZOOMS.closest) return undefined
  const pixel = 2 ** (ZOOMS.closest - zoom)
  const left = column * TILE * pixel - ORIGIN.x
  const top = row * TILE * pixel - ORIGIN.y
  const size = DRAWN * pixel
  const shows = ([from = 0, to = 0, x0 = 0, y0 = 0, x1 = 0, y1 = 0]: number[]) =>
    from <= zoom && zoom <= to && x0 < left + size && x1 > left && y0 < top + size && y1 > top

  strokes ??= readStrokes()
  const kept = strokes.filter(({ cut }) => !cut || shows(cut)).map(({ text }) => text)
  // Chromium cuts each stroke by itself, and at the edge those below show through as a thin line. A mask cuts them as one.
  const inside = `x="${left}" y="${top}" width="${size - pixel / 2}" height="${size - pixel / 2}"`
  return [
    `<svg xmlns="http://www.w3.org/2000/svg" width="${DRAWN}" height="${DRAWN}" viewBox="${left} ${top} ${size} ${size}">`,
    `<style>svg>g{mask:url(#inside)}</style><mask id="inside"><rect ${inside} fill="#fff"/></mask>`,
    ...kept,
  ].join('\n')
}

/** The addresses of a marker's two pictures. */
export const picturesOf = ({ kind }: Spot) => ({
  map_img: `/map/marker-${kind}.svg`,
  map_icon: `/map/marker-${kind}-small.svg`,
})

export function serveDrawings(server: Hono): void {
  server.get('/map/tiles_bing/:zoom{\\d+}/:tile{\\d+_\\d+\\.jpg}', (context) => {
    const [column = 0, row = 0] = context.req.param('tile').split(/[_.]/).map(Number)
    return sendDrawing(context, cutTile(Number(context.req.param('zoom')), column, row))
  })
  server.get('/map/:file', (context) => {
    const [file = '', kind = ''] = /^marker-([a-z]+)(?:-small)?\.svg$/.exec(context.req.param('file')) ?? []
    return sendDrawing(context, Object.hasOwn(kinds, kind) ? read(file) : undefined)
  })
}
