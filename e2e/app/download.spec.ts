import { expect, test } from '../support/journey.ts'
import type { Traveller } from '../support/Traveller.ts'

const IPHONE = 'Mozilla/5.0 (iPhone; CPU iPhone OS 18_0 like Mac OS X) AppleWebKit/605.1.15 (KHTML, like Gecko)'
const POSTERS = '/main/share/ShareApp'

const downloads: string[] = []
test.beforeEach(({ page }) => {
  downloads.length = 0
  page.on('download', (file) => downloads.push(file.suggestedFilename()))
})
test.afterEach(() => expect(downloads).toEqual([]))

/**
 * Where downloads don't work, the app shows the picture, and people press it long to save it. Checks that they can, and
 * closes it.
 */
async function takeHeld(app: Traveller) {
  await app.sees('长按图片保存')
  const picture = app.sheet.getByRole('img', { name: '要保存的图片' })
  await expect(picture).toHaveAttribute('src', /^data:image\/png/)
  await expect(picture).toHaveCSS('user-select', 'text')
  // Nothing lies over it.
  await picture.click({ trial: true })
  await app.seesNo(/保存成功|已保存到相册|下载成功/)
  await app.tap('完成')
}

test.describe('inside WeChat, which takes no downloads', () => {
  test.use({ userAgent: `${IPHONE} Mobile/15E148 MicroMessenger/8.0.50 NetType/WIFI Language/zh_CN` })

  test('posters, pictures and invoices are shown to be held', async ({ app }) => {
    await app.startLoggedIn(POSTERS)
    await app.tap('保存当前海报')
    await takeHeld(app)
    await app.tap('立即邀请', '微信好友')
    await app.sees('请复制链接')

    await app.visit('/previewPage', { urls: ['/picture/coral-garden-turtle.jpg'], index: 0, title: '外观' })
    await app.sees('1/1')
    await app.swipe(app.top, 0, 0, { rest: 600 })
    await app.tap('保存图片')
    await takeHeld(app)

    await app.visit('/me/order/invoice/record')
    await app.tap('发票下载和重发', '确认下载')
    await takeHeld(app)
  })

  test('a document says how to open the app in a browser', async ({ app }) => {
    await app.startLoggedIn('/home/visa/materialInfo')
    await app.tap('材料模板', '下载')
    await app.sees('在浏览器中打开')
    await app.seesNo('下载成功')
  })
})

test.describe('on an iPhone, where a download is no photo', () => {
  test.use({ userAgent: `${IPHONE} Version/18.0 Mobile/15E148 Safari/604.1` })

  test('the share menu takes a poster, or a finger where it comes too late', async ({ app }) => {
    await app.page.addInitScript(() => {
      const offered: string[] = []
      const share = async ({ files = [] }: ShareData) => {
        offered.push(...files.map(({ type }) => type))
        // At first the user closes the menu. The second time the browser won't open it: the tap was too long ago.
        throw new DOMException('', offered.length > 1 ? 'NotAllowedError' : 'AbortError')
      }
      Object.assign(navigator, { canShare: () => true, share, offered })
    })
    await app.startLoggedIn(POSTERS)
    await app.tap('保存当前海报')
    await expect.poll(() => app.page.evaluate(() => Reflect.get(navigator, 'offered'))).toEqual(['image/png'])
    await app.seesNo(/保存成功|长按图片保存/)
    await app.tap('保存当前海报')
    await takeHeld(app)
  })
})
