import type { Locator } from '@playwright/test'
import { desktop } from '../../script/phone.js'
import { expect, test } from '../support/journey.ts'
import type { Traveller } from '../support/Traveller.ts'

async function openGallery(app: Traveller) {
  await app.start('/development', 'media')
  const gallery = app.page.getByTestId('gallery')
  return { gallery, video: gallery.locator('video') }
}

/** Playwright wrongly treats a modal dialog in an inert page as inert, so its checks are skipped. */
const UNCHECKED = { force: true }

/** The first tap on a video that has been playing for a while only wakes its controls. */
const tapUntil = (button: Locator, done: () => Promise<void>) =>
  expect(async () => {
    if (await button.isVisible()) await button.tap(UNCHECKED)
    await done()
  }).toPass()

test('a video plays only while it can be seen', async ({ app }) => {
  const { gallery, video } = await openGallery(app)
  await expect(video).toHaveJSProperty('paused', false)
  await expect(video).toHaveJSProperty('muted', true)

  await app.show('hidden')
  await expect(video).toHaveJSProperty('paused', true)
  await app.show('visible')
  await expect(video).toHaveJSProperty('paused', false)

  // Opens the same page once more. The video must pause below it, though the page on top has the name of the video's page.
  await app.page.evaluate(() => void window.mucheng?.navigator.open('/development', 'text', { duplicates: true }))
  await expect(video).toHaveJSProperty('paused', true)
  await app.show('hidden')
  await app.show('visible')
  await expect(video).toHaveJSProperty('paused', true)
  await app.tap('返回')
  await expect(video).toHaveJSProperty('paused', false)

  await app.swipe(gallery, -250)
  await expect(gallery).toContainText('2/4')
  await expect(video).toHaveJSProperty('paused', true)
  await gallery.getByRole('button', { name: '查看图片' }).first().tap()
  await app.isAt('/BigImagePage')
  await app.back()
  await app.isAt('/development')
  await app.show('hidden')
  await app.show('visible')
  await expect(video).toHaveJSProperty('paused', true)

  await app.swipe(gallery, 250)
  await expect(video).toHaveJSProperty('paused', false)
})

test('a video fills the screen and plays on, until the back key puts it back', async ({ app }) => {
  const { gallery, video } = await openGallery(app)
  const button = (name: string) => gallery.getByRole('button', { name, exact: true })
  const soon = { timeout: 1000 }

  await tapUntil(button('全屏播放'), () => expect(button('退出全屏')).toBeVisible(soon))
  expect(await video.boundingBox()).toEqual({ x: 0, y: 0, width: 375, height: 812 })
  await expect(video).toHaveJSProperty('paused', false)

  await tapUntil(button('暂停'), () => expect(video).toHaveJSProperty('paused', true, soon))
  await button('打开声音').tap(UNCHECKED)
  await expect(video).toHaveJSProperty('muted', false)
  await expect(video).toHaveJSProperty('volume', 0.5)
  await gallery.getByLabel('播放进度').tap(UNCHECKED)
  await app.sees('00:04')

  await app.back()
  await expect(button('退出全屏')).toBeHidden()
  await app.isAt('/development')
  expect((await video.boundingBox())?.height).toBe(243)
  await expect(video).toHaveJSProperty('paused', true)
})

test('a finger on a video that was turned on its side leaves the slides alone', async ({ app }) => {
  const { gallery, video } = await openGallery(app)
  await tapUntil(gallery.getByLabel('全屏播放'), () =>
    expect(gallery.getByLabel('退出全屏')).toBeVisible({ timeout: 1000 }),
  )
  await app.page.setViewportSize({ width: 812, height: 375 })
  await expect.poll(async () => (await video.boundingBox())?.height).toBeLessThan(180)

  await app.swipe(gallery.getByLabel('播放进度'), -340)
  await app.back()
  await expect(gallery.getByLabel('退出全屏')).toBeHidden()
  await expect(gallery).toContainText('1/4')
  // On a phone that lies on its side a page has no room: this notice covers all of it.
  const notice = app.page.getByText('请竖屏使用')
  await notice.click({ trial: true })
  // A picture has, but not a page above it.
  await app.visit('/BigImagePage', { imgList: ['/app-icon.png'], url: '/app-icon.png' })
  await expect(notice).toBeHidden()
  await app.visit('/development', 'text')
  await notice.click({ trial: true })
})

test.describe('on a computer', () => {
  test.use(desktop)

  test("a video fills the phone's screen, and comes back to its place", async ({ app }) => {
    const { gallery, video } = await openGallery(app)
    await expect(video).toHaveJSProperty('paused', false)
    const place = await video.boundingBox()

    await gallery.getByLabel('全屏播放').click()
    await expect(gallery.getByLabel('退出全屏')).toBeVisible()
    expect(await video.boundingBox()).toEqual(await app.page.locator('body').boundingBox())
    expect((await gallery.getByLabel('退出全屏').boundingBox())?.height).toBe(30)

    await app.page.keyboard.press('Escape')
    await expect.poll(() => video.boundingBox()).toEqual(place)
    await app.isAt('/development')
  })
})

test('a video that the browser refuses to start offers to play, and one that is broken says so', async ({ app }) => {
  await app.page.addInitScript(() => {
    const { play } = HTMLMediaElement.prototype
    HTMLMediaElement.prototype.play = () => Promise.reject(new DOMException('', 'NotAllowedError'))
    const allow = () => Object.assign(HTMLMediaElement.prototype, { play })
    window.addEventListener('pointerdown', allow)
  })
  await app.cut('/video/ferry-crossing')
  const { gallery, video } = await openGallery(app)
  await expect(app.page.getByLabel('视频无法播放')).toBeVisible()

  await gallery.getByRole('button', { name: '播放', exact: true }).tap()
  await expect(video).toHaveJSProperty('paused', false)
})

test('offline, placeholders replace pictures, which load once the connection is back', async ({ app }) => {
  const kept = app.page.waitForResponse(/picture_missing/)
  await app.start()
  await kept
  await app.page.context().setOffline(true)
  const standIns = app.top.locator('img[src^="blob:"]')
  await app.scroll(2500)
  await expect(standIns.first()).toBeVisible()

  await app.visit('/home/visa')
  await expect(app.top.getByText('请求错误').first()).toBeVisible()
  await expect(standIns).not.toHaveJSProperty('naturalWidth', 0)
  // A new connection often fails its first requests.
  await app.cut('/visa')
  const failed = app.page.waitForEvent('requestfailed', (request) => request.url().includes('/visa'))
  await app.page.context().setOffline(false)
  await failed
  await app.mend()
  await app.sees('热门国家或地区')
  await app.back()
  await expect(standIns).toHaveCount(0)
})
