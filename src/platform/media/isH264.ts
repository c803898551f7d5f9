/** QuickTime and MP4 files are boxes within boxes. Each begins with its length and a name of four letters. */
interface Box {
  readonly name: string
  /** Where its content begins. */
  readonly start: number
  readonly end: number
}

const LARGEST_HEAD = 16
/** The list of codecs begins with its version and their number, in so many bytes. */
const LIST_HEAD = 8

/** Whether all phones can play a film's pictures. Only the heads of its boxes are read: films are long. */
export async function isH264(film: Blob): Promise<boolean> {
  const codecs: string[] = []
  for (const track of await find(film, { start: 0, end: film.size }, 'moov', 'trak', 'mdia', 'minf')) {
    const hasPictures = (await find(film, track, 'vmhd')).length > 0
    const lists = hasPictures ? await find(film, track, 'stbl', 'stsd') : []
    for (const { start, end } of lists)
      codecs.push(...(await boxesIn(film, { start: start + LIST_HEAD, end })).map(({ name }) => name))
  }
  return codecs.length > 0 && codecs.every((codec) => codec === 'avc1' || codec === 'avc3')
}

async function find(film: Blob, place: Omit<Box, 'name'>, name: string, ...inner: string[]): Promise<Box[]> {
  const boxes = (await boxesIn(film, place)).filter((box) => box.name === name)
  const [next, ...rest] = inner
  return next ? (await Promise.all(boxes.map((box) => find(film, box, next, ...rest)))).flat() : boxes
}

async function boxesIn(film: Blob, { start, end }: Omit<Box, 'name'>): Promise<Box[]> {
  const boxes: Box[] = []
  for (let at = start; at + 8 <= end; ) {
    const head = new DataView(await film.slice(at, at + LARGEST_HEAD).arrayBuffer())
    const short = head.getUint32(0)
    const isLong = short === 1 && head.byteLength === LARGEST_HEAD
    // Without a length, the last box reaches to the end.
    const length = isLong ? Number(head.getBigUint64(8)) : short || end - at
    const content = at + (isLong ? LARGEST_HEAD : 8)
    if (at + length < content || at + length > end) break
    boxes.push({ name: String.fromCharCode(...new Uint8Array(head.buffer, 4, 4)), start: content, end: at + length })
    at += length
  }
  return boxes
}
