import { createReadStream } from 'node:fs'
import { stat } from 'node:fs/promises'
import { extname } from 'node:path'
import { Readable } from 'node:stream'
import type { Context } from 'hono'

/** Files that browsers may show by themselves, by their endings: none of these kinds can carry a script. */
export const SHOWN: Record<string, string> = {
  '.jpg': 'image/jpeg',
  '.jpeg': 'image/jpeg',
  '.png': 'image/png',
  '.gif': 'image/gif',
  '.bmp': 'image/bmp',
  '.webp': 'image/webp',
  '.avif': 'image/avif',
  '.heic': 'image/heic',
  '.mp4': 'video/mp4',
  '.mov': 'video/quicktime',
  '.webm': 'video/webm',
}

export const DOCUMENTS = ['.pdf', '.doc', '.docx', '.xls', '.xlsx', '.ppt', '.pptx', '.txt', '.zip', '.rar']

/** The first and last byte that a "Range" header asks for; `null` when the file has none of them. */
function readRange(header: string | undefined, size: number): [number, number] | undefined | null {
  const [, first = '', last = ''] = header?.match(/^bytes=(\d*)-(\d*)$/) ?? []
  if (!first && !last) return undefined
  const start = first ? Number(first) : Math.max(0, size - Number(last))
  const end = first && last ? Math.min(Number(last), size - 1) : size - 1
  return start <= end ? [start, end] : null
}

/** A picture or video with its length and byte ranges, which video players need to jump; other files are downloads. */
export async function sendFile(context: Context, path: string): Promise<Response> {
  const file = await stat(path).catch(() => undefined)
  if (!file?.isFile()) return context.notFound()
  const type = SHOWN[extname(path).toLowerCase()]
  context.header('content-type', type ?? 'application/octet-stream')
  context.header('x-content-type-options', 'nosniff')
  if (!type) context.header('content-disposition', 'attachment')
  context.header('accept-ranges', 'bytes')
  context.header('cache-control', 'max-age=86400')

  const range = readRange(context.req.header('range'), file.size)
  if (range === null) {
    context.header('content-range', `bytes */${file.size}`)
    return context.body(null, 416)
  }
  const [start, end] = range ?? [0, file.size - 1]
  context.header('content-length', String(end - start + 1))
  if (range) context.header('content-range', `bytes ${start}-${end}/${file.size}`)
  const status = range ? 206 : 200
  if (context.req.method === 'HEAD' || !file.size) return context.body(null, status)
  return context.body(Readable.toWeb(createReadStream(path, { start, end })) as ReadableStream, status)
}
