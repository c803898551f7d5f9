import { expect, test } from 'vitest'
import { tabbedMediaArgument } from './gallery'

test('a gallery is split into pictures and videos by file ending, without empty entries', () => {
  expect(tabbedMediaArgument(['tour.MP4', 'bay.jpg', '', 'clip.mp4?cover'], 'tour.MP4')).toEqual({
    imgList: ['bay.jpg', 'clip.mp4?cover'],
    videoList: ['tour.MP4'],
    url: 'tour.MP4',
    isVideo: true,
  })
})
