import type { Locator } from '@playwright/test'
import { expect, test } from './journey.ts'

const linesOf = (text: Locator) =>
  text.evaluate((box) => Math.round(box.clientHeight / Number.parseFloat(getComputedStyle(box).lineHeight)))

test('a long text is cut by its real lines, unfolds, and is folded again when it changes', async ({ app }) => {
  await app.start('/development', 'fold')
  const text = app.page.getByRole('note', { name: '介绍' })
  await expect(text).toHaveText(/^清晨.+\.\.\.\s*全文$/)
  expect(await linesOf(text)).toBe(3)

  await app.tap('全文')
  await expect(text).toHaveText(/坐在船的左边。\s*收起$/)

  for (const start of ['', '海']) {
    await app.fill('内容', start + '🐢'.repeat(200))
    await expect(text).toHaveText(new RegExp(`^${start}(🐢)+\\.\\.\\.\\s*全文$`))
  }

  await app.fill('内容', '很短')
  await expect(text).toHaveText('很短')
})

test('the icon behind a text stays on the second line, however long the text is', async ({ app }) => {
  await app.start('/development', 'fold')
  const text = app.page.getByRole('note', { name: '简介' })
  // Around the length that fills the two lines.
  for (const words of [...[50, 51, 52, 53, 54, 55, 56].map((count) => '岛'.repeat(count)), 'sea view '.repeat(40)]) {
    await app.fill('内容', words)
    expect(await linesOf(text), words).toBe(2)
  }
  await expect(text).toHaveText(/\.\.\.$/)
  await app.fill('内容', '岛'.repeat(50))
  await expect(text).toHaveText('岛'.repeat(50))
})
