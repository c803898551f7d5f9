import { PNG } from 'pngjs'
import { expect, test } from '../support/journey.ts'
import { saveBy } from '../support/saved.ts'
import type { Traveller } from '../support/Traveller.ts'

const pictures = ['emerald-bay-longtail', 'twin-bay-viewpoint', 'coral-garden-turtle'].map(
  (name) => `/picture/${name}.jpg`,
)
const [bay, reef] = ['/video/golden-bay.mp4', '/video/reef-turtle.mp4']

const topPage = (app: Traveller) => app.page.locator('.entry.page:not([inert])')
const shown = (app: Traveller) => topPage(app).locator('.slide:not([inert])').filter({ visible: true })
/** Swipes the page, not the slide, which may still be moving. */
const turn = (app: Traveller, right: number) => app.swipe(topPage(app), right)
const width = async (app: Traveller) => Math.round((await shown(app).locator('img').boundingBox())?.width ?? 0)

/** Lays fingers on the screen, moves them through the further places, and lifts them once `until` is over. */
async function touch(app: Traveller, places: number[][], until?: () => Promise<void>) {
  const fingers = await app.page.context().newCDPSession(app.page)
  for (const [step, xs] of places.entries()) {
    const touchPoints = xs.map((x, id) => ({ x, y: 300, id }))
    await fingers.send('Input.dispatchTouchEvent', { type: step === 0 ? 'touchStart' : 'touchMove', touchPoints })
  }
  await until?.()
  await fingers.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
}

/** Not a tap: on a slow machine the controls have hidden before it reaches them. */
const pause = (app: Traveller) => app.page.getByLabel('暂停').dispatchEvent('click')

const hold = (app: Traveller) => touch(app, [[180]], () => app.sees('保存图片'))

test('a gallery picture opens, zooms, swipes, is saved with the watermark, and closes', async ({ app }) => {
  await app.start('/packageInfo', 1)
  await app.swipe(app.page.getByRole('dialog', { name: '视频' }), -250)
  await shown(app).getByRole('button', { name: '查看图片' }).tap()
  await app.sees('1/5')

  await touch(app, [
    [140, 240],
    [120, 260],
    [90, 290],
  ])
  await expect.poll(() => width(app)).toBe(750)
  await turn(app, -250)
  await app.sees('1/5')
  await shown(app).evaluate((slide) => {
    const picture = slide.querySelector('button')
    picture?.dispatchEvent(Object.assign(new Event('touchstart'), { touches: [{ clientX: 0, clientY: 0 }] }))
    picture?.dispatchEvent(Object.assign(new Event('touchend'), { touches: [] }))
    picture?.click()
    picture?.click()
  })
  await expect.poll(() => width(app)).toBe(375)
  await turn(app, -250)
  await app.sees('2/5')

  await hold(app)
  const saved = await saveBy(app, '保存图片')
  await app.sees('已保存到相册')
  expect(saved.name).toMatch(/^[\w-]+\.png$/)
  const { data, width: across, height } = PNG.sync.read(saved.content)
  const corner = Array.from({ length: across / 5 }, (_, x) => data.readUInt32BE(4 * ((height - 34) * across - x - 1)))
  expect(corner.filter((color) => (color & 0xe0e0e000) >>> 0 === 0xe0e0e000).length).toBeGreaterThan(10)
  await app.seesNo('保存图片')

  await shown(app).tap()
  await app.isAt('/packageInfo')
})

test('a picture in a text or under a review opens among all of them', async ({ app }) => {
  const content = pictures.map((url) => `<img src="${url}" width="110">`).join(' ')
  await app.start('/MessageActivityDetail', { id: 1, title: '水灯节早鸟开抢', content })
  await app.top.getByRole('article').locator('img').nth(1).tap()
  await app.sees('2/3')

  await app.start('/development', 'viewer')
  await app.page.getByTestId('strip').getByText('+2').tap()
  await app.sees('3/5')
})

test('a download goes on behind its dialog, and says how it ended', async ({ app }) => {
  await app.start('/previewPage', { urls: ['/picture/nothing.png', '/picture/maldives.webp'], index: 1, title: '外观' })
  await app.sees('2/2')
  const release = await app.holdUp('/picture/maldives.webp')
  await hold(app)
  await app.tap('保存图片')
  await app.tap('点击后台下载')
  await app.seesNo('正在努力下载')
  const download = app.page.waitForEvent('download')
  release()
  expect((await download).suggestedFilename()).toBe('maldives.webp')
  await app.sees('已保存到相册')

  await app.seesNo('保存图片')
  await turn(app, 250)
  await app.sees('图片加载失败')
  await app.page.route('**/nothing.png', (route) => route.fulfill({ body: 'no picture' }))
  await hold(app)
  await app.tap('保存图片')
  await app.sees('保存失败')
})

test('a picture that was pasted into a text can be saved too', async ({ app }) => {
  const content = PNG.sync.write(new PNG({ width: 8, height: 8 }))
  await app.start('/BigImagePage', { imgList: [`data:image/png;base64,${content.toString('base64')}`] })
  await app.sees('1/1')
  await hold(app)
  expect(await saveBy(app, '保存图片')).toEqual({ name: 'picture.png', content })
})

test('a picture is saved no larger than an iPhone can draw it', async ({ app }) => {
  const body = PNG.sync.write(new PNG({ width: 5000, height: 4000 }), { filterType: 0 })
  await app.page.route('**/large.png', (route) => route.fulfill({ body, contentType: 'image/png' }))
  await app.start('/BigImagePage', { imgList: ['/picture/large.png'] })
  await app.sees('1/1')
  await hold(app)
  const { content } = await saveBy(app, '保存图片')
  const [width, height] = [content.readUInt32BE(16), content.readUInt32BE(20)]
  expect(width / height).toBeCloseTo(5 / 4, 2)
  expect(width * height).toBeLessThan(4096 * 4096)
})

const players = {
  '/BigImageAndVideo': { imgList: [bay, reef], url: bay },
  '/BigImageVideoPage': { imgList: [], videoList: [bay, reef], url: bay, isVideo: true },
}
for (const [route, argument] of Object.entries(players)) {
  test(`on ${route} a finger on the progress bar moves the video, not the slides`, async ({ app }) => {
    // An iPhone moves a slider only by its knob, which is smaller than a finger.
    await app.page.addInitScript(() =>
      window.addEventListener(
        'touchstart',
        (event) => {
          if (event.target instanceof HTMLInputElement) event.preventDefault()
        },
        { passive: false },
      ),
    )
    await app.start(route, argument)
    const video = app.page.locator('video')
    await pause(app)
    await app.swipe(app.page.getByLabel('播放进度'), -140)
    await expect(video).toHaveAttribute('src', /golden-bay/)
    const played = () => video.evaluate((player: HTMLVideoElement) => player.currentTime / player.duration)
    await expect.poll(played).toBeLessThan(0.35)
    await app.swipe(app.page.getByLabel('播放进度'), 140)
    await expect.poll(played).toBeGreaterThan(0.65)
    await app.seesNo(/\d \/ \d/)
  })
}

test('a review has one player, which waits while a picture is shown', async ({ app }) => {
  await app.start('/BigImageAndVideo', { imgList: [bay, pictures[0], '/video/nothing.mp4'], url: bay })
  const video = app.page.locator('video')
  await expect(video).toHaveJSProperty('paused', false)
  await expect(video).toHaveJSProperty('muted', false)
  const player = await video.elementHandle()

  await turn(app, -250)
  await expect(video).toHaveJSProperty('paused', true)
  await turn(app, 250)
  await expect.poll(() => player?.evaluate((same: HTMLVideoElement) => same.paused)).toBe(false)

  // Before the first slide comes the last one: a video that can't be played.
  await turn(app, 250)
  await app.sees('视频无法播放')
  expect(await player?.getAttribute('src')).toBeNull()
  await turn(app, -250)
  await app.sees('1/3')
  await expect(video).toHaveAttribute('src', /golden-bay/)
  await expect(video).toHaveJSProperty('paused', false)
})

test('a gallery’s videos play only on their own tab', async ({ app }) => {
  await app.start('/BigImageVideoPage', { imgList: pictures, videoList: [bay, reef], url: pictures[1], isVideo: false })
  const video = app.page.locator('video')
  await app.sees('图片(2/3)')
  await turn(app, -250)
  await expect(video).toHaveCount(0)

  await app.tap('视频')
  await pause(app)
  await expect(video).toHaveJSProperty('paused', true)
  const widthOfVideo = async () => Math.round((await video.boundingBox())?.width ?? 0)
  for (const [from, to, wide] of [
    [50, 100, 750],
    [100, 25, 375],
  ] as const) {
    await touch(app, [
      [190 - from, 190 + from],
      [190 - to, 190 + to],
    ])
    expect(await widthOfVideo()).toBe(wide)
  }
  await turn(app, -250)
  await expect(video).toHaveAttribute('src', /reef-turtle/)
  await expect(video).toHaveJSProperty('paused', false)
  await app.tap('图片(3/3)')
  await expect(video).toHaveJSProperty('paused', true)
  await app.tap('视频')
  await expect(video).toHaveJSProperty('paused', false)
})

test('chosen files go up, as far as they can be played and there is room', async ({ app }) => {
  await app.startLoggedIn('/ReturnMoneyPage', 2)
  const cells = app.page.getByRole('button', { name: /^删除第/ })
  async function choose(kind: string, names: string[]) {
    await app.tap('添加照片或视频')
    const buffer = PNG.sync.write(new PNG({ width: 1, height: 1 }))
    await app.chooseFile(
      kind,
      names.map((name) => ({ name, mimeType: '', buffer })),
    )
  }

  await choose('选择视频', ['a.MP4', 'b.MOV'])
  await app.sees('系统已自动过滤掉不兼容的MOV视频格式')
  await expect(cells).toHaveCount(1)
  await choose('选择照片', Array(9).fill('c.png'))
  await expect(cells).toHaveCount(9)
  await expect(app.page.getByLabel('上传中')).toHaveCount(0)
  await expect(cells).toHaveCount(9)
  await expect(app.page.getByLabel('添加照片或视频')).toBeHidden()

  await app.tap('删除第1项')
  await app.page.route('**/file/uploads', (route) => route.abort())
  await choose('选择照片', ['d.png'])
  await app.sees('上传失败')
  await app.sees('8/9')
})
