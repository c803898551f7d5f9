import groups from 'unicode-emoji-json/data-by-group.json'
import { expect, test } from 'vitest'
import { tonesOf } from './emoji'

// biome-ignore lint/complexity/useRegexLiterals: the compiler's target doesn't know this flag in a literal
const ONE_EMOJI = new RegExp('^\\p{RGI_Emoji}$', 'v')

test('every tone of an emoji is an emoji again', () => {
  const toned = groups
    .flatMap(({ emojis }) => emojis)
    .filter((one) => one.skin_tone_support && Number(one.skin_tone_support_unicode_version) <= 15)
  expect(toned.flatMap(({ emoji }) => tonesOf(emoji)).filter((tone) => !ONE_EMOJI.test(tone))).toEqual([])
  expect(new Set(tonesOf('✌️')).size).toBe(6)
})
