import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { Env } from './Env'
import { type ServiceHost, serveApp } from './host'
import { saveUserToken } from './session'
import { uploadFiles } from './upload'

const showToast = vi.fn()
const files = [new File(['one'], 'photo.jpg', { type: 'image/jpeg' }), new File(['two'], 'clip.mp4')]
const permit = { code: 20000, data: { file_token: 'once' } }

beforeEach(() => {
  Object.assign(Env, {
    fileTemporaryUrl: 'https://file.example/temporary',
    imgUploadUrl: 'https://file.example/uploads',
  })
  serveApp({ showToast, loggedIn() {} } as Partial<ServiceHost> as ServiceHost)
  saveUserToken('mine')
})

afterEach(() => {
  vi.unstubAllGlobals()
  vi.clearAllMocks()
})

/** The server's answers, one after another. */
function serve(...answers: unknown[]) {
  const fetch = vi.fn(async (_address: string, _init: RequestInit) => Response.json(answers.shift()))
  vi.stubGlobal('fetch', fetch)
  return fetch
}

it('sends the upload token, then the files in their order', async () => {
  const stored = ['https://image.example/1.jpg', 'https://image.example/2.mp4']
  const fetch = serve(permit, { code: 0, data: { baseurl: stored } })
  expect(await uploadFiles(files)).toEqual(stored)
  expect(fetch.mock.calls.map(([address]) => address)).toEqual([Env.fileTemporaryUrl, Env.imgUploadUrl])
  expect(fetch.mock.calls.map(([, init]) => init.headers)).toEqual([{ token: 'mine' }, { token: 'mine' }])
  const body = await new Response(fetch.mock.calls[1]?.[1].body).text()
  const fields = [...body.matchAll(/name="(.+?)"(?:; filename="(.+?)"\r\nContent-Type: (.+?))?\r\n\r\n(.+?)\r\n/g)]
  expect(fields.map((field) => field.slice(1))).toEqual([
    ['file_token', undefined, undefined, 'once'],
    ['file[]', 'photo.jpg', 'application/octet-stream', 'one'],
    ['file[]', 'clip.mp4', 'application/octet-stream', 'two'],
  ])
})

it.each([
  ['获取令牌失败', [{ code: 4001, message: 'no' }]],
  ['上传失败', [permit, { code: 20000, data: null }]],
  ['上传失败', [permit, { code: 20000, data: { baseurl: 'not a list' } }]],
])('tells %s and stores nothing', async (message, answers) => {
  const fetch = serve(...answers)
  expect(await uploadFiles(files)).toEqual([])
  expect(fetch).toHaveBeenCalledTimes(answers.length)
  expect(showToast.mock.calls).toEqual([[message]])
})
