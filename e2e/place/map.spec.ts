import { devices } from '@playwright/test'
import { expect, test } from '../support/journey.ts'
import type { Traveller } from '../support/Traveller.ts'

const PATONG = { latitude: 7.8945, longitude: 98.2995 }

const island = (app: Traveller) => app.page.getByRole('region', { name: '普吉岛地图' })
const marker = (app: Traveller, name: string) => island(app).getByRole('button', { name, exact: true })

async function landed(app: Traveller) {
  await expect(island(app)).toBeVisible()
  await expect(app.page.getByLabel('飞向普吉岛')).toBeHidden({ timeout: 30_000 })
}

/** Pinches around a point. The distance between the fingers grows by `scale`. */
async function pinch(app: Traveller, { x, y }: { x: number; y: number }, scale: number, whileDown = async () => {}) {
  const fingers = await app.page.context().newCDPSession(app.page)
  const at = (share: number) => [-1, 1].map((side) => ({ x: x + side * 30 * scale ** share, y, id: side + 1 }))
  await fingers.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: at(0) })
  for (const share of [0.25, 0.5, 0.75, 1]) {
    await fingers.send('Input.dispatchTouchEvent', { type: 'touchMove', touchPoints: at(share) })
  }
  await whileDown()
  await fingers.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
}

test('the map zooms, finds a beach, and leads to its destination and to navigation', async ({ app }) => {
  const { page } = app
  await page.context().route('https://www.google.com/**', (route) => route.fulfill({ body: '' }))
  await page.context().grantPermissions(['geolocation'])
  await page.context().setGeolocation(PATONG)
  await app.start()
  await app.tap('地图')
  await landed(app)
  await expect(marker(app, '普吉大佛')).toBeVisible()
  await expect(marker(app, '查龙寺')).toHaveCount(0)
  await pinch(app, { x: 130, y: 520 }, 2)
  await expect(marker(app, '查龙寺')).toBeInViewport()

  await app.tap('搜索')
  await app.fill('输入目的地', '北极')
  await app.tap('搜索')
  await app.sees('没有找到合适的结果')
  await app.tap('海滩')
  await app.isAt('/home/newMap')
  await expect(page.getByRole('tab')).toHaveText(['必游景点', '海滩海岛'])
  await app.tap('海滩海岛')
  await app.tap('卡塔海滩')
  await app.tap('一弯正对着日落的沙滩')
  await app.isAt('/destInfo')
  await app.sees('Kata Beach')
  await app.back()

  await app.tap('导航')
  const [tab] = await Promise.all([page.context().waitForEvent('page'), app.tap('谷歌地图')])
  await expect(tab).toHaveURL(/query=7\.820\d*,98\.298\d*$/)
  await tab.close()
  await app.blockBaiduMap()
  await app.tap('百度地图')
  await app.sees('如未打开，请先安装百度地图')
  await app.back()

  await app.tap('取消')
  await expect(page.getByRole('tab')).toHaveCount(4)
  await app.tap('美食购物')
  await app.seesNo('导航')
  await app.tap('定位')
  await expect(marker(app, '芭东购物街')).toBeInViewport()
  await expect(page.getByRole('img', { name: '我的位置' })).toBeInViewport()

  await app.tap('搜索')
  await app.sees('近期搜索')
  await app.seesNo('北极')
  await app.fill('输入目的地', '蛋岛')
  await app.tap('搜索')
  await expect(marker(app, '蛋岛')).toBeInViewport()
})

test('the map opens without its video and its groups, which are asked for again', async ({ app }) => {
  await app.page.route('**/map-video.mp4', (route) => route.abort())
  await app.cut('/map/list_v2')
  await app.start('/home/newMap')
  await landed(app)
  await app.sees('安达曼海')
  await app.tryAgain()

  await app.tap('交通住宿')
  await expect(app.page.getByRole('tab', { selected: true })).toBeInViewport({ ratio: 1 })
  await app.tap('查龙码头')
  await app.swipe(app.page.getByRole('button', { name: '珊瑚岛快船往返' }), 240)
  await expect(app.page.getByRole('button', { name: '开放水域课程' })).toBeInViewport({ ratio: 0.9 })
  // A marker's box is wider than its picture: a tap beside the picture counts as one on the map.
  const { x = 0, y = 0 } = (await marker(app, '查龙码头').boundingBox()) ?? {}
  await app.page.touchscreen.tap(x - 20, y)
  await app.seesNo('导航')
})

test('pictures of the map that were missed without a connection come as soon as it is back', async ({ app }) => {
  await app.start('/home/newMap')
  await landed(app)
  await app.page.context().setOffline(true)
  await pinch(app, { x: 130, y: 520 }, 4)
  const missing = island(app).locator('img.leaflet-tile:not(.leaflet-tile-loaded)')
  await expect(missing).not.toHaveCount(0)
  await app.page.context().setOffline(false)
  await expect(missing).toHaveCount(0)
})

test('no pinch leads off the island', async ({ app }) => {
  await app.start('/home/newMap')
  await landed(app)
  const sea = island(app).getByText('安达曼海').last()
  const placeOfSea = async () => (await sea.boundingBox())?.x ?? 0
  await app.swipe(island(app), 300)
  await expect.poll(placeOfSea).toBeGreaterThan(50)
  await pinch(app, { x: 70, y: 400 }, 2)
  await expect(marker(app, '查龙寺')).toHaveCount(1)
  await expect(island(app).locator('.leaflet-zoom-anim')).toHaveCount(0)

  // At the farthest zoom the sea's name lies 82 pixels from the western edge.
  const staysInside = () => expect.poll(placeOfSea).toBeLessThan(82)
  await pinch(app, { x: 300, y: 400 }, 0.4, staysInside)
  await staysInside()
})

test.describe('on a computer', () => {
  const { viewport, isMobile, hasTouch } = devices['Desktop Chrome']
  test.use({ viewport, isMobile, hasTouch })

  test('the mouse draws the map by a marker without choosing it, and chooses it with a click', async ({ app }) => {
    const { mouse } = app.page
    await app.start('/home/newMap')
    await landed(app)
    const town = marker(app, '普吉老街')
    const { x = 0, y = 0 } = (await town.boundingBox()) ?? {}
    await town.hover()
    await mouse.down()
    await mouse.move(x - 25, y + 15, { steps: 5 })
    await mouse.up()
    await expect.poll(async () => (await town.boundingBox())?.x).toBeLessThan(x - 20)
    await expect(town).toHaveAttribute('aria-pressed', 'false')
    await town.click()
    await app.sees('Phuket Old Town')
  })
})
