import { beforeEach, expect, test, vi } from 'vitest'
import { playOnce } from './playOnce'

beforeEach(() => void vi.useFakeTimers())

function start(play = async () => {}) {
  const video = Object.assign(new EventTarget(), { currentTime: 0, play })
  const finish = vi.fn()
  return { video, finish, stop: playOnce(video, finish), fire: (type: string) => video.dispatchEvent(new Event(type)) }
}

test.each(['ended', 'error'])('"%s" is told once', (event) => {
  const { fire, finish } = start()
  fire(event)
  fire(event)
  expect(finish).toHaveBeenCalledOnce()
  vi.runAllTimers()
  expect(finish).toHaveBeenCalledOnce()
})

test('a video that may not play is over at once', async () => {
  const { finish } = start(() => Promise.reject(new Error('not allowed')))
  await vi.advanceTimersByTimeAsync(0)
  expect(finish).toHaveBeenCalledOnce()
})

test('a video is waited for while it moves, and for three seconds more', () => {
  const { video, fire, finish } = start()
  for (const position of [1, 2, 2]) {
    vi.advanceTimersByTime(2000)
    video.currentTime = position
    fire('timeupdate')
  }
  expect(finish).not.toHaveBeenCalled()
  vi.advanceTimersByTime(1000)
  expect(finish).toHaveBeenCalledOnce()
})

test('nothing is told after it was stopped, although that refuses the playing', async () => {
  const { stop, finish } = start(() => Promise.reject(new Error('aborted')))
  stop()
  await vi.runAllTimersAsync()
  expect(finish).not.toHaveBeenCalled()
})
