import { expect, test } from 'vitest'
import { SecretKnock } from './SecretKnock'

test.each([
  { taps: 'LvvvvvL', apart: 400, opens: true },
  { taps: 'LvvvvvL', apart: 500, opens: false },
  { taps: 'LvvvvL', apart: 100, opens: false },
  { taps: 'LvvvvvvL', apart: 100, opens: false },
  { taps: 'vvvvvL', apart: 100, opens: false },
  { taps: 'LLvvvvvL', apart: 100, opens: false },
  { taps: 'LvvvvvvLvvvvvL', apart: 100, opens: true },
])('$taps, $apart ms apart: $opens', ({ taps, apart, opens }) => {
  const knock = new SecretKnock()
  const answers = [...taps].map((tap, place) => (tap === 'L' ? knock.tapLogo(place * apart) : knock.tapVersion()))
  expect(answers.at(-1)).toBe(opens)
})
