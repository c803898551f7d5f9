import { expect, test } from 'vitest'
import { readJson } from './json'

test.each([
  ['{"id":1844674407370955161}', { id: '1844674407370955161' }],
  [
    '{ "ids" : [ 9007199254740991, 9007199254740992, -9007199254740993 ] }',
    { ids: [2 ** 53 - 1, '9007199254740992', '-9007199254740993'] },
  ],
  ['{"sum":0.30000000000000004,"most":1000000000000000000e3}', { sum: 0.1 + 0.2, most: 1e21 }],
  [
    String.raw`{"text":"\\\":1844674407370955161,\\","id":1844674407370955161}`,
    { text: '\\":1844674407370955161,\\', id: '1844674407370955161' },
  ],
])('whole numbers keep their digits, and all else is read as ever: %s', (text, value) => {
  expect(readJson(text)).toEqual(value)
})
