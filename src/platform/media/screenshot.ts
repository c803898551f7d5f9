/** As wide as a phone's screen: sharp when it's looked at alone, and its QR code can be scanned. */
const LEAST_WIDTH = 1080

/** A part of the screen as a PNG. Throws when a picture in it can't be read, which would leave a hole. */
export async function pictureOf(part: HTMLElement | null | undefined): Promise<Blob> {
  if (!part) throw new Error('Nothing is on the screen to take a picture of')
  const [{ domToBlob }] = await Promise.all([
    import('modern-screenshot'),
    ...Array.from(part.querySelectorAll('img'), read),
  ])
  return domToBlob(part, {
    // Its own size, however a slide or an animation scales it just now.
    width: part.offsetWidth,
    height: part.offsetHeight,
    scale: Math.max(LEAST_WIDTH / part.offsetWidth, devicePixelRatio),
    font: false,
    // Drawn alone, it would get the browser's own margins back and no longer hold what lies over it.
    style: { position: 'relative', margin: '0' },
    onCloneEachNode: decodeAtOnce,
  })
}

/** Safari doesn't wait for a picture that it decodes by the way, and leaves its place white. */
function decodeAtOnce(copy: Node): void {
  if (copy instanceof HTMLImageElement) copy.decoding = 'sync'
}

/**
 * A page may show another origin's picture without being allowed to read it. Object stores allow it only in answers to
 * requests that name the page's origin, and what the browser has kept from showing the picture answers none: so it asks again.
 */
async function read({ src }: HTMLImageElement): Promise<void> {
  const answer = await fetch(src, { cache: 'no-cache' })
  if (!answer.ok) throw new Error(`The server answered ${answer.status}`)
}
