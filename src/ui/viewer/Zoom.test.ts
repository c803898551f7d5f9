import { expect, test } from 'vitest'
import { badgeOf } from './mediaKind'
import { Zoom } from './Zoom'

function zoomOf(width: number, height: number) {
  const zoom = new Zoom()
  zoom.measure({ width: 400, height: 800 }, { width, height })
  return zoom
}

test('what is under the finger stays there, as far as the picture reaches', () => {
  const zoom = zoomOf(1000, 500)
  zoom.scaleBy(2, { x: 100, y: 50 })
  expect(zoom.view.value).toEqual({ scale: 2, x: -100, y: 0 })
  zoom.moveBy(-500, 500)
  expect(zoom.view.value).toEqual({ scale: 2, x: -200, y: 0 })
  zoom.scaleBy(0.1, { x: 0, y: 0 })
  expect(zoom.view.value).toEqual({ scale: 1, x: 0, y: 0 })
})

test('a double tap makes a long picture as wide as the screen, and a second one whole again', () => {
  const zoom = zoomOf(500, 8000)
  zoom.toggle({ x: 0, y: -400 })
  expect(zoom.view.value).toEqual({ scale: 8, x: 0, y: 2800 })
  zoom.toggle({ x: 0, y: 0 })
  expect(zoom.isZoomed).toBe(false)
})

test.each([
  ['a.MP4', 100, '视频'],
  ['a.Gif', 900, 'GIF'],
  ['a.jpg', 251, '长图'],
  ['a.jpg', 250, undefined],
])('%s, 100 x %i, is marked %s', (url, height, badge) => {
  expect(badgeOf(url, { width: 100, height })).toBe(badge)
})
