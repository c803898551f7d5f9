import { expect, test } from 'vitest'
import { groupByLetter } from './letters'
import { indexLetter, spellName } from './pinyin'

test.each([
  ['张三丰', 'ZHANG', 'SAN FENG'],
  ['吕单', 'LYU', 'DAN'],
  ['单雄信', 'SHAN', 'XIONG XIN'],
  ['曾國藩', 'ZENG', 'GUO FAN'],
  ['單區', 'SHAN', 'QU'],
  ['區楚良', 'OU', 'CHU LIANG'],
  ['歐陽娜娜', 'OUYANG', 'NA NA'],
  ['司马', 'SI', 'MA'],
  ['李man', 'LI', 'MAN'],
  ['阿依·古丽', 'A', 'YI GU LI'],
  ['Emma Jane Walker', 'WALKER', 'EMMA JANE'],
])('the passport of %s says %s and %s', (name, surname, given) => {
  expect(spellName(name)).toEqual({ surname, given })
})

test('texts are indexed by their first sound, and all else goes under "#"', () => {
  const texts = ['张三', '123', 'andy', '重庆', '', '中国']
  expect(groupByLetter(texts, (text) => indexLetter(text))).toEqual([
    { letter: 'A', items: ['andy'] },
    { letter: 'C', items: ['重庆'] },
    { letter: 'Z', items: ['张三', '中国'] },
    { letter: '#', items: ['123', ''] },
  ])
  expect(groupByLetter(texts, (text) => indexLetter(text), { othersFirst: true })[0]?.letter).toBe('#')
})
