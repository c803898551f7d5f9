import { expect, test } from 'vitest'
import { findPicture, pictureNames } from './pictures'

test('every named drawing has its file', () => {
  expect(pictureNames.filter((name) => !findPicture(name).url)).toEqual([])
})
