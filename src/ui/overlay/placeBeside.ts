export type Side = 'below' | 'above'
export type Alignment = 'start' | 'center' | 'end'

interface Size {
  readonly width: number
  readonly height: number
}

interface Box extends Size {
  readonly left: number
  readonly top: number
}

/** What a panel keeps free towards the screen's edges, where it has the room. */
const MARGIN = 6
const SHARE: Record<Alignment, number> = { start: 0, center: 0.5, end: 1 }

/** Where a panel stands beside its anchor. It stays on the screen, and takes the other side where only that has room. */
export function placeBeside(
  anchor: Box,
  panel: Size,
  screen: Size,
  { side: wanted, align, gap }: { side: Side; align: Alignment; gap: number },
) {
  const tops = { below: anchor.top + anchor.height + gap, above: anchor.top - gap - panel.height }
  const fits = (side: Side) => tops[side] >= 0 && tops[side] + panel.height <= screen.height
  const other = wanted === 'below' ? 'above' : 'below'
  const side = !fits(wanted) && fits(other) ? other : wanted

  const room = screen.width - panel.width
  const margin = Math.min(MARGIN, room / 2)
  const aligned = anchor.left + (anchor.width - panel.width) * SHARE[align]
  return { side, top: tops[side], left: Math.max(margin, Math.min(aligned, room - margin)) }
}
