import { setTimeout as pause } from 'node:timers/promises'
import { waitFor } from './openWebKit.js'

/** The code of the picture and video viewers. Nothing fetches it ahead, so it can be missing when it is needed. */
export const LOST_FILE = '/assets/viewer-'
const VIDEO = { kind: 2, url: '/video/emerald-bay.mp4' }

const PHONE = '13800138000'
/** Milliseconds between taps: the app may ignore faster ones as echoes. */
const TAP_GAP_MS = 600

/**
 * @param {import('./openWebKit.js').WebKit} browser
 * @param {string} address
 * @param {{ isCut: boolean }} connection While it is cut, `LOST_FILE` doesn't arrive.
 */
export async function walk(browser, address, connection) {
  const { run } = browser
  const find = (/** @type {string} */ words) => waitFor(`"${words}"`, () => run(placeOf, words))
  const tap = async (/** @type {string} */ words) => {
    await pause(TAP_GAP_MS)
    await browser.click(await find(words))
  }
  const fill = (/** @type {string} */ label, /** @type {string} */ text) => tap(label).then(() => browser.type(text))
  const sees = (/** @type {string} */ words) => waitFor(`"${words}"`, () => run(isShown, words))
  const isAt = (/** @type {string} */ name) => waitFor(name, () => run(isOnTop, name))

  const steps = {
    async consent() {
      await browser.go(address)
      await run(noteFaults)
      await tap('我已阅读并同意')
      await tap('同意')
    },
    async home() {
      await tap('残忍拒绝')
      await isAt('/main')
      await waitFor('the pictures', async () => (await run(countPictures)) > 10)
    },
    async scrolling() {
      await browser.scroll(1500)
      await tap('顶部')
      await find('首页')
    },
    async login() {
      await tap('我的')
      await tap('登录/注册')
      await fill('手机号', PHONE)
      await tap('获取验证码')
      await fill('验证码', await waitFor('the code', () => sentCode(address)))
      await tap('阅读并同意')
      await tap('登录')
      await find('林小满')
    },
    async back() {
      await tap('林小满')
      await isAt('/me/my_main_page')
      // The page lists posts and drafts. In a browser that can keep no drafts, the posts must show all the same.
      await find('一诺第一次看见海龟')
      await run(() => history.back())
      await isAt('/main')
    },
    async order() {
      await letPaymentsArrive(address)
      await run(visit, '/packageInfo', 1)
      await tap(inDays(3))
      await tap('立即预定')
      // The form has chosen the usual traveller already.
      await find('编辑')
      await tap('前往付款')
      await tap('微信支付')
      await sees('支付成功')
    },
    async refund() {
      await run(visit, '/reserve/orderList')
      await tap('攀牙湾长尾船')
      await tap('申请退款')
      await fill('联系电话', PHONE)
      await tap('提交申请')
      await find('取消退款')
    },
    async 'a post with a picture'() {
      await run(visit, '/main/strategy/publish')
      await run(chooseByItself, '/picture/mangrove-kayaks.webp')
      await tap('上传封面')
      await tap('完成')
      await tap('上传图片/视频')
      await fill('标题', 'Mangroves')
      await fill('正文', 'At high tide')
      await tap('添加地点')
      await tap('泰国')
      await tap('攀牙湾')
      await tap('确定')
      await tap('小众秘境')
      await tap('发布')
      await isAt('/me/orderInfo')
      await run(visit, '/me/my_main_page', 1)
      await tap('攻略(')
      await find('Mangroves')
    },
    async 'a page whose code was lost'() {
      await run(visit, '/previewVideoPage', [VIDEO])
      const retry = await find('请求错误')
      connection.isCut = false
      await browser.click(retry)
      await waitFor('the page', async () => (await run(videoTime)) >= 0)
    },
    async video() {
      await waitFor('the video', async () => (await run(videoTime)) > 0.3)
    },
    async 'a text that changes where lines are counted'() {
      await run(visit, '/home/transfer/info', 1)
      await tap('立即购买')
      await find('七座商务车')
      const before = await waitFor('a still screen', async () => {
        const picture = await browser.look()
        await pause(500)
        return picture === (await browser.look()) && picture
      })
      await run(addToChoice)
      await pause(1000)
      if ((await browser.look()) === before) throw new Error('The old text still shows')
    },
  }

  for (const [name, step] of Object.entries(steps)) {
    await step()
    const faults = await run(() => document.body.dataset.faults)
    if (faults) throw new Error(`Errors that the app did not catch:${faults}`)
    console.log(`ok  ${name}`)
  }
}

/**
 * @param {string} address
 * @param {string} title
 * @param {RequestInit} [request]
 */
function openStaffTable(address, title, request) {
  const { origin, port } = new URL(address)
  const headers = { origin, cookie: `operator_key_${port}=${process.env.OPERATOR_KEY}` }
  return fetch(`${address}operator?table=${title}`, { ...request, headers })
}

/** @param {string} address */
async function sentCode(address) {
  const table = await openStaffTable(address, '验证码')
  return />(\d{6})</.exec(await table.text())?.[1]
}

/** Nobody has to go to the provider's page and pay there. @param {string} address */
const letPaymentsArrive = (address) =>
  openStaffTable(address, '收银台', { method: 'POST', body: new URLSearchParams({ row: 'byItself', action: '使用' }) })

/** As the calendars name it. @param {number} days */
const inDays = (days) => new Date(Date.now() + days * 86_400_000).toLocaleDateString('sv')

// What follows runs in the page.

function noteFaults() {
  const { dataset } = document.body
  const note = (/** @type {unknown} */ fault) => {
    dataset.faults = `${dataset.faults ?? ''}\n${fault}`
  }
  addEventListener('error', ({ message }) => note(message))
  addEventListener('unhandledrejection', ({ reason }) => note(reason))
  // Vue tells what it catches here.
  console.error = note
}

/**
 * Where to tap for the control that bears these words, once nothing moves and nothing lies over it. One that lies further
 * down is brought into view.
 * @param {string} words
 */
function placeOf(words) {
  if (window.mucheng?.navigator.entries.value.some(({ phase }) => phase.value !== 'entered')) return undefined
  const nameOf = (/** @type {Element} */ part) => part.getAttribute('aria-label') ?? part.textContent.trim()
  const controls = document.querySelectorAll(':is(button, label, input, textarea):not([inert] *)')
  const named = [...controls].filter((part) => nameOf(part).includes(words))
  for (const part of named.sort((one, other) => nameOf(one).length - nameOf(other).length)) {
    const { left, top, width, height } = part.getBoundingClientRect()
    const place = { x: Math.round(left + width / 2), y: Math.round(top + height / 2) }
    if (part.contains(document.elementFromPoint(place.x, place.y))) return place
  }
  named[0]?.scrollIntoView({ block: 'center' })
  return undefined
}

/** @type {(words: string) => boolean} */
const isShown = (words) => document.body.textContent.includes(words)

/** @param {string} name */
function isOnTop(name) {
  const top = window.mucheng?.navigator.entries.value.at(-1)
  return top?.name === name && top.phase.value === 'entered'
}

/** @type {(name: string, argument?: unknown) => void} */
const visit = (name, argument) => void window.mucheng?.navigator.openUntyped(name, argument)

/**
 * The driver can't reach the browser's own window for files. So each field for files takes this picture by itself.
 * @param {string} address
 */
function chooseByItself(address) {
  const { click } = HTMLInputElement.prototype
  HTMLInputElement.prototype.click = async function () {
    if (this.type !== 'file') return click.call(this)
    const picture = await (await fetch(address)).blob()
    const chosen = new DataTransfer()
    chosen.items.add(new File([picture], 'picture.webp', { type: picture.type }))
    this.files = chosen.files
    this.dispatchEvent(new Event('change'))
  }
}

/** Of the top page: the home page below has videos of its own. */
const videoTime = () => [...document.querySelectorAll('.entry')].at(-1)?.querySelector('video')?.currentTime ?? -1

function addToChoice() {
  for (const text of document.querySelectorAll('.sheet .line-clamp-2')) text.textContent += '…'
}

const countPictures = () =>
  [...document.images].filter(({ src, naturalWidth }) => naturalWidth && src.includes('/picture/')).length
