import { existsSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import type { Hono } from 'hono'
import banners from '../picture/banners/index.json'
import customTrips from '../picture/custom-trips/index.json'
import flights from '../picture/flights/index.json'
import hotels from '../picture/hotels/index.json'
import invoices from '../picture/invoices/index.json'
import payment from '../picture/payment/index.json'
import places from '../picture/places/index.json'
import points from '../picture/points/index.json'
import posters from '../picture/posters/index.json'
import products from '../picture/products/index.json'
import rankings from '../picture/rankings/index.json'
import shop from '../picture/shop/index.json'
import specials from '../picture/specials/index.json'
import videos from '../picture/video/index.json'
import visas from '../picture/visas/index.json'
import vouchers from '../picture/vouchers/index.json'
import { focalPoints } from './focalPoints.ts'
import type { PictureName, VideoName } from './pictureNames.ts'
import { sendFile } from './sendFile.ts'

interface Source {
  /** Below backend/picture/. */
  path: string
  width: number
  height: number
}

const withoutEnding = (file: string) => file.replace(/\.\w+$/, '')

const pictures = new Map<string, Source>()
const clips = new Map<string, Source>()
for (const [folder, index] of Object.entries({
  places,
  products,
  shop,
  hotels,
  flights,
  'custom-trips': customTrips,
  banners,
  posters,
  rankings,
  payment,
  points,
  specials,
  visas,
  vouchers,
  invoices,
})) {
  for (const { file, width, height } of index) {
    pictures.set(withoutEnding(file), { path: `${folder}/${file}`, width, height })
  }
}
for (const { file, cover, width, height } of videos) {
  clips.set(withoutEnding(file), { path: `video/${file}`, width, height })
  pictures.set(withoutEnding(cover), { path: `video/${cover}`, width, height })
}

/**
 * The address of a picture, with its size in it, so that a screen can keep the place free before the picture is there.
 * With another `height` than its own, the screen shows a part of it. Behind the size, "y30" says where its subject lies.
 */
export function picture(name: PictureName | VideoName, height?: number): string {
  const source = pictures.get(name)
  if (!source) throw new Error(`There is no picture ${name}`)
  const subject = focalPoints[name] ? `y${focalPoints[name]}` : ''
  return `/picture/${name}-${source.width}x${height ?? source.height}${subject}.webp`
}

/** The address of a picture's small copy, for places of some 90 x 120. Without a copy, the large picture comes. */
export const thumbnail = (address: string): string => address.replace('/picture/', '/picture/small-')

/** The same picture as a photo of a gallery: only a ".jpg" gets the app's watermark when it is saved. */
export const photo = (name: PictureName | VideoName): string => picture(name).replace(/\.webp$/, '.jpg')

/** The address of a video; `picture` has its cover under the same name. */
export function video(name: VideoName): string {
  const source = clips.get(name)
  if (!source) throw new Error(`There is no video ${name}`)
  return `/video/${name}-${source.width}x${source.height}.mp4`
}

const fileOf = (path: string) => fileURLToPath(new URL(`../picture/${path}`, import.meta.url))

export function servePictures(server: Hono): void {
  for (const [path, sources] of Object.entries({ '/picture/:file': pictures, '/video/:file': clips })) {
    server.get(path, (context) => {
      const asked = withoutEnding(context.req.param('file') ?? '').replace(/-\d+x\d+(y\d+)?$/, '')
      const name = asked.replace(/^small-/, '')
      const source = sources.get(name)
      if (!source) return context.notFound()
      const small = fileOf(`small/${name}.webp`)
      return sendFile(context, asked !== name && existsSync(small) ? small : fileOf(source.path))
    })
  }
}
