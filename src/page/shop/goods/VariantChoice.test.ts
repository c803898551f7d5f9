import { expect, test } from 'vitest'
import type { Goods } from '@/service/api/shop'
import { VariantChoice } from './VariantChoice'
import { variantPictures } from './variantPictures'

const [red, blue] = [
  { id: 1, name: '红', image: 'red' },
  { id: 2, name: '蓝', image: 'blue' },
]
const [small, large] = [{ id: 1 }, { id: 2 }]
// The first group has the higher id. JavaScript sorts numeric keys, so in a variant's `info` this group comes second.
const colour = { id: 12, name: '颜色', stats: [red, blue], images: ['red', 'blue'] }
const size = { id: 3, stats: [small, large] }

const goods: Goods = {
  id: 1,
  image: 'main',
  format_ids: [colour, size],
  format_info: [
    { id: 10, info: { 12: 1, 3: 2 }, inventory: 3, image: 'red large', sku_name: [{ format: '码', stats: 'L(大)' }] },
    { id: 11, info: { 12: 2, 3: 1 }, inventory: 0, image: 'blue small' },
    { id: 12, info: { 12: 2, 3: 2 }, inventory: 9, image: 'blue large' },
  ],
}

test('a value can be chosen if a variant combines it with the other choices', () => {
  const choice = new VariantChoice(goods)
  const sizes = () => size.stats.map((value) => choice.canCheck(size, value))
  choice.toggle(colour, red)
  expect(sizes()).toEqual([false, true])
  expect(choice.canCheck(colour, blue)).toBe(true)
  choice.toggle(colour, red)
  expect(sizes()).toEqual([true, true])
})

test('a variant needs every group, and enough pieces', () => {
  const choice = new VariantChoice(goods)
  choice.toggle(size, large)
  expect(choice).toMatchObject({ variant: undefined, stockText: '', isShort: false })
  choice.toggle(colour, red)
  choice.quantity = 3
  expect(choice).toMatchObject({ variant: { id: 10 }, stockText: '库存3件', isShort: false })
  choice.quantity = 4
  expect(choice.isShort).toBe(true)
  choice.toggle(colour, blue)
  choice.toggle(size, small)
  expect(choice).toMatchObject({ stockText: '缺货', isShort: true })
})

test.each([
  [0, ['main', 'red large'], ['', '码:L大', '', '']],
  [12, ['red', 'red'], ['', '颜色:红', '颜色:蓝']],
  [-1, ['main', 'main'], ['']],
  [99, ['main', 'main'], ['']],
])('with image_location %i a choice shows %j', (image_location, shown, captions) => {
  const pictured = { ...goods, image_location }
  const choice = new VariantChoice(pictured)
  choice.toggle(colour, red)
  const first = choice.showImage
  choice.toggle(size, large)
  expect([first, choice.showImage]).toEqual(shown)
  expect(variantPictures(pictured).map(({ caption }) => caption)).toEqual(captions)
})

test('without options the only variant is chosen', () => {
  const only = { id: 13, inventory: 1 }
  expect(new VariantChoice({ id: 1, format_ids: [{ id: 3, stats: [] }], format_info: [only] }).variant).toEqual(only)
})
