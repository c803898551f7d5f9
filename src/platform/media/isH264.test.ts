import { expect, test, vi } from 'vitest'
import { isH264 } from './isH264'

type Part = Uint8Array<ArrayBuffer>

function box(name: string, ...content: Part[]): Part {
  const length = content.reduce((sum, part) => sum + part.length, 8)
  const bytes = new Uint8Array(length)
  new DataView(bytes.buffer).setUint32(0, length)
  bytes.set(new TextEncoder().encode(name), 4)
  let at = 8
  for (const part of content) {
    bytes.set(part, at)
    at += part.length
  }
  return bytes
}

const track = (header: string, ...codecs: string[]) => {
  const list = box('stsd', new Uint8Array(8), ...codecs.map((codec) => box(codec, new Uint8Array(70))))
  return box('trak', box('tkhd'), box('mdia', box('mdhd'), box('minf', box(header), box('stbl', list, box('stts')))))
}

const pictures = (...codecs: string[]) => track('vmhd', ...codecs)
const sound = track('smhd', 'mp4a')
const place = track('gmhd', 'mebx')
const brand = box('ftyp')
const content = box('mdat', new Uint8Array(5000))

/** A box that gives its length in eight bytes instead of four, as the largest have to. */
function longBox(name: string, content: Part): Part {
  const bytes = box(name, new Uint8Array(8), content)
  const head = new DataView(bytes.buffer)
  head.setBigUint64(8, BigInt(bytes.length))
  head.setUint32(0, 1)
  return bytes
}

function endless(last: Part): Part {
  new DataView(last.buffer).setUint32(0, 0)
  return last
}

const moov = box('moov', box('mvhd'), sound, pictures('avc1'), place)

test.each([
  { film: 'as an iPhone hands it over', parts: [brand, box('wide'), content, moov], plays: true },
  { film: 'made for the web', parts: [brand, moov, content], plays: true },
  { film: 'after more than four gigabytes', parts: [brand, longBox('mdat', content), moov], plays: true },
  { film: 'with a last box of no length', parts: [brand, content, endless(moov.slice())], plays: true },
  { film: 'of two cuts', parts: [box('moov', pictures('avc1', 'avc3'))], plays: true },
  { film: 'with HEVC', parts: [brand, content, box('moov', pictures('hvc1'), sound)], plays: false },
  { film: 'with a second track of HEVC', parts: [box('moov', pictures('avc1'), pictures('hvc1'))], plays: false },
  { film: 'with nothing but sound', parts: [box('moov', sound)], plays: false },
  { film: 'cut off before its end', parts: [brand, content, moov.slice(0, -20)], plays: false },
  { film: 'of other bytes', parts: [new Uint8Array(999).fill(2)], plays: false },
  { film: 'of nothing', parts: [], plays: false },
])('a film $film plays everywhere: $plays', async ({ parts, plays }) => {
  expect(await isH264(new Blob(parts))).toBe(plays)
})

test('a long film isn’t read whole', async () => {
  const film = new Blob([brand, content, moov])
  const slice = vi.spyOn(film, 'slice')
  await isH264(film)
  const read = slice.mock.calls.reduce((sum, [start = 0, end = film.size]) => sum + end - start, 0)
  expect(read).toBeLessThan(1000)
})
