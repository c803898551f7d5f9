import type { Locator } from '@playwright/test'
import { expect, test } from '../support/journey.ts'

const linesOf = (text: Locator) =>
  text.evaluate((box) => Math.round(box.clientHeight / Number.parseFloat(getComputedStyle(box).lineHeight)))

/** How many of a character fill a line. That depends on the fonts of the machine. */
const perLine = (text: Locator, character: string) =>
  text.evaluate((box, character) => {
    const probe = Object.assign(document.createElement('span'), { textContent: character.repeat(10) })
    box.prepend(probe)
    const width = probe.getBoundingClientRect().width / 10
    probe.remove()
    return Math.floor(box.clientWidth / width)
  }, character)

test('a long text is cut by its real lines, unfolds, and is folded again when it changes', async ({ app }) => {
  await app.start('/development', 'text')
  const text = app.page.getByRole('note', { name: '介绍' })
  const line = await perLine(text, '岛')
  await app.fill('内容', `${'岛'.repeat(10 * line)}完`)
  // Three lines, less the four characters that make way for the label.
  await expect(text).toHaveText(new RegExp(`^岛{${3 * line - 4}}\\.\\.\\.\\s*全文$`))
  expect(await linesOf(text)).toBeLessThanOrEqual(4)

  await app.tap('全文')
  await expect(text).toHaveText(/岛完\s*收起$/)

  for (const start of ['', '海']) {
    await app.fill('内容', start + '🐢'.repeat(500))
    await expect(text).toHaveText(new RegExp(`^${start}(🐢)+\\.\\.\\.\\s*全文$`))
  }

  await app.fill('内容', '很短')
  await expect(text).toHaveText('很短')
})

test('the icon behind a text stays on the second line, however long the text is', async ({ app }) => {
  await app.start('/development', 'text')
  const text = app.page.getByRole('note', { name: '简介' })
  const full = 2 * (await perLine(text, '岛'))
  const aboutFull = [-3, -2, -1, 0, 1, 2].map((more) => '岛'.repeat(full + more))
  for (const words of [...aboutFull, 'sea view '.repeat(40)]) {
    await app.fill('内容', words)
    expect(await linesOf(text), words).toBe(2)
  }
  await expect(text).toHaveText(/\.\.\.$/)
  await app.fill('内容', '岛'.repeat(full - 4))
  await expect(text).toHaveText('岛'.repeat(full - 4))
})

test('the Enter that confirms a Chinese word in Safari neither searches nor ends the typing', async ({ app }) => {
  const keys = await app.page.context().newCDPSession(app.page)
  // Safari ends the composition before it reports the key: then only the code 229 tells that this Enter belonged to it.
  const confirmWord = () =>
    keys.send('Input.dispatchKeyEvent', { type: 'rawKeyDown', key: 'Enter', windowsVirtualKeyCode: 229 })

  await app.start('/VisaCountrySearchPage')
  await app.sees('爱尔兰')
  await app.fill('搜索国家/地区', '日本')
  await confirmWord()
  await app.sees('爱尔兰')
  await app.page.keyboard.press('Enter')
  await app.seesNo('爱尔兰')

  await app.startLoggedIn('/strategy/strategyInfo', 8)
  await app.tap('我也来说几句')
  const field = app.page.getByLabel('我来说几句', { exact: true })
  await field.fill('好看')
  await confirmWord()
  await expect(field).toBeFocused()
})

test('a Latin word that Android’s keyboard still composes is there for its own key, for a button and for the cross', async ({
  app,
}) => {
  await app.startLoggedIn('/PrivateLetterPage', { otherUserInfo: { id: 2, nickname: '阿杉慢慢走' }, canSend: true })
  const keys = await app.page.context().newCDPSession(app.page)
  const compose = (text: string) =>
    keys.send('Input.imeSetComposition', { text, selectionStart: text.length, selectionEnd: text.length })
  const enter = () =>
    keys.send('Input.dispatchKeyEvent', { type: 'rawKeyDown', key: 'Enter', windowsVirtualKeyCode: 13 })

  const message = app.page.getByLabel('消息', { exact: true })
  await message.fill('房间有')
  await compose('wifi')
  await enter()
  await app.sees('房间有wifi')
  await expect(message).toHaveValue('')
  await compose('ok')
  await app.tap('发送')
  await app.sees('ok')
  await expect(message).toHaveValue('')

  await app.start('/home/plane')
  await app.tap('到达城市')
  const city = app.page.getByLabel('搜索城市')
  await city.focus()
  await compose('hkg')
  await enter()
  await app.sees('中国,HK,HKG')
  await app.tap('清除')
  await expect(city).toHaveValue('')
})
