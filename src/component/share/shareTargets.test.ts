import { beforeEach, expect, test, vi } from 'vitest'
import { currentToast } from '@/app/feedback/ToastUtil'
import { simulateAppsWith } from '@/platform/outside/outsideApps'
import { preferences } from '@/platform/storage/preferences'
import { ShareType } from '@/service/model/kinds'
import { pause } from '@/util/async/wait'
import { linksTo, miniProgramPage, NO_ID } from './content'
import { plainLink, type ShareTarget, sendTo, shareTargets } from './shareTargets'

const { taskShare } = vi.hoisted(() => ({ taskShare: vi.fn() }))
vi.mock('@/service/MainService', () => ({ taskShare }))

const info = { url: 'https://app.example/', product_url: 'https://app.example/{p}?p={p}' }
const [wechat, moments, qq] = shareTargets as [ShareTarget, ShareTarget, ShareTarget]
const link = { title: '沐程', url: info.url }

beforeEach(() => {
  taskShare.mockReset()
  vi.stubGlobal('navigator', {})
  vi.stubGlobal('localStorage', { getItem: () => null })
  preferences.remove('outsideApps')
})

test.each([
  [ShareType.ferry, 125, 'My0xMjU%3D'],
  [ShareType.comboTour, 7, 'MTItNw%3D%3D'],
  [ShareType.flightSearch, NO_ID, 'NS0tMQ%3D%3D'],
])('the link to type %i, id %i bears %s', (type, id, code) => {
  expect(linksTo({ type, id }, info).url).toBe(`https://app.example/${code}?p=${code}`)
})

test('content with an id goes to a chat as a card, to QQ and the clipboard as the app’s link, but inside WeChat its own is copied', () => {
  const tour = { type: ShareType.tour, id: 8, title: '斯米兰一日游' }
  const links = linksTo(tour, info)
  expect(wechat.message(links, tour)).toEqual({
    title: tour.title,
    url: links.url,
    page: '/pagesB/index/two/fond/fond?datas=8',
  })
  expect(moments.message(links, tour)).toEqual({ title: '沐程', text: tour.title, url: links.url })
  expect(qq.message(links, tour)).toEqual({ title: '沐程', text: tour.title, url: info.url })
  expect(plainLink(links, tour)).toBe(info.url)
  vi.stubGlobal('navigator', { userAgent: 'iPhone MicroMessenger/8.0.49' })
  expect(plainLink(links, tour)).toBe(links.url)
  expect(miniProgramPage({ type: ShareType.goods, id: 8 })).toBe('pages/index/index')
})

test('content without an id goes everywhere as its own link', () => {
  const ranking = { type: ShareType.ranking, id: NO_ID }
  const links = linksTo(ranking, info)
  expect(wechat.message(links, ranking)).toEqual({ title: '沐程', text: links.url, url: links.url })
  expect(qq.message(links, ranking)).toEqual({ title: '沐程', url: links.url })
})

test.each([true, false])('a share by the phone’s own menu counts when it was sent: %s', async (isSent) => {
  vi.stubGlobal('navigator', { canShare: () => true, share: () => (isSent ? Promise.resolve() : Promise.reject()) })
  let isCounted = false
  taskShare.mockImplementationOnce(async () => {
    await pause(5)
    isCounted = true
  })
  expect(await sendTo(qq, link)).toBe(isSent)
  expect(isCounted).toBe(isSent)
})

test('the link goes along once, though the words have it too', async () => {
  const share = vi.fn()
  vi.stubGlobal('navigator', { canShare: () => true, share })
  for (const words of ['一起去看海 ', '']) {
    for (const target of shareTargets) await sendTo(target, target.message({ ...info, desc: words + info.url }))
  }
  const sent = (text?: string) => Array(3).fill([{ ...link, text }])
  expect(share.mock.calls).toEqual([...sent('一起去看海'), ...sent()])
})

test('elsewhere it needs the app, and counts once that has it', async () => {
  preferences.set('outsideApps', 'qq')
  simulateAppsWith(async () => 'cancelled')
  expect(await sendTo(moments, link)).toBe(false)
  expect(currentToast.value?.text).toBe('未安装微信')
  expect(taskShare).not.toHaveBeenCalled()

  expect(await sendTo(qq, link)).toBe(false)
  expect(taskShare).toHaveBeenCalledOnce()
})
