import { expect, test, vi } from 'vitest'
import { Playback } from './Playback'

test('a video with another address has no picture until its own first frame', () => {
  vi.stubGlobal('HTMLMediaElement', { HAVE_METADATA: 1, HAVE_CURRENT_DATA: 2, HAVE_FUTURE_DATA: 3 })
  const video = { videoWidth: 540, readyState: 4, currentTime: 0, buffered: [], addEventListener() {} }
  const playback = new Playback(video as unknown as HTMLVideoElement)
  expect(playback.state.hasFrame).toBe(true)
  // The address has changed. The browser's event for that comes late on a busy phone.
  Object.assign(video, { videoWidth: 0, readyState: 0 })
  playback.rewind()
  expect(playback.state.hasFrame).toBe(false)
})
