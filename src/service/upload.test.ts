import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { type ConnectedApp, connectApp } from './connection/app'
import { Env } from './connection/Env'
import { saveUserToken } from './connection/session'
import { uploadFiles } from './upload'

const showToast = vi.fn()
const files = [new File(['one'], 'photo.jpg', { type: 'image/jpeg' }), new File(['two'], 'clip.mp4')]
const permit = { code: 20000, data: { file_token: 'once' } }

beforeEach(() => {
  Object.assign(Env, {
    fileTemporaryUrl: 'https://file.example/temporary',
    imgUploadUrl: 'https://file.example/uploads',
  })
  connectApp({ showToast, loggedIn() {} } as Partial<ConnectedApp> as ConnectedApp)
  saveUserToken('mine')
})

afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
  vi.clearAllMocks()
})

/** The server's answers, one after another; where they run out, it says nothing. Returns the requests that were sent. */
function serve(...answers: unknown[]) {
  class Request {
    address = ''
    headers: Record<string, string> = {}
    body: BodyInit | undefined
    status = 0
    response: unknown
    upload = { onprogress() {} }
    onloadend = () => {}
    abort = () => this.onloadend()
    open = (_method: string, address: string) => Object.assign(this, { address })
    setRequestHeader = (name: string, value: string) => Object.assign(this.headers, { [name]: value })
    send(body: BodyInit) {
      sent.push(Object.assign(this, { body }))
      if (answers.length > 0) Object.assign(this, { status: 200, response: answers.shift() }).onloadend()
    }
  }
  const sent: Request[] = []
  vi.stubGlobal('XMLHttpRequest', Request)
  return sent
}

it('sends the upload token, then the files in their order', async () => {
  const stored = ['https://image.example/1.jpg', 'https://image.example/2.mp4']
  const sent = serve(permit, { code: 0, data: { baseurl: stored } })
  expect(await uploadFiles(files)).toEqual(stored)
  expect(sent.map(({ address }) => address)).toEqual([Env.fileTemporaryUrl, Env.imgUploadUrl])
  expect(sent.map(({ headers }) => headers)).toEqual([{ token: 'mine' }, { token: 'mine' }])
  const body = await new Response(sent[1]?.body).text()
  const fields = [...body.matchAll(/name="(.+?)"(?:; filename="(.+?)"\r\nContent-Type: (.+?))?\r\n\r\n(.+?)\r\n/g)]
  expect(fields.map((field) => field.slice(1))).toEqual([
    ['file_token', undefined, undefined, 'once'],
    ['file[]', 'photo.jpg', 'application/octet-stream', 'one'],
    ['file[]', 'clip.mp4', 'application/octet-stream', 'two'],
  ])
})

it.each([
  ['获取令牌失败', { code: 4001, message: 'no' }],
  ['上传失败', permit, { code: 20000, data: null }],
  ['上传失败', permit, { code: 20000, data: { baseurl: 'not a list' } }],
])('tells of a failure and stores nothing: %s', async (words, ...answers) => {
  const sent = serve(...answers)
  expect(await uploadFiles(files)).toEqual([])
  expect(sent).toHaveLength(answers.length)
  expect(showToast.mock.calls).toEqual([[words]])
})

it('bears with a slow upload, and gives up one that stands still', async () => {
  vi.useFakeTimers()
  const sent = serve(permit)
  const stored = uploadFiles(files)
  for (let step = 0; step < 3; step++) {
    await vi.advanceTimersByTimeAsync(29_000)
    sent[1]?.upload.onprogress()
  }
  expect(showToast).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(30_000)
  expect(await stored).toEqual([])
  expect(showToast.mock.calls).toEqual([['上传失败']])
})

it('is nothing for whoever has logged in meanwhile', async () => {
  for (const answers of [[], [permit]]) {
    const sent = serve(...answers)
    const uploading = uploadFiles(files)
    await new Promise((resolve) => setTimeout(resolve))
    saveUserToken('theirs')
    const request = sent[answers.length]
    const response = [permit, { data: { baseurl: ['/1.jpg', '/2.mp4'] } }][answers.length]
    if (request) Object.assign(request, { status: 200, response }).onloadend()
    expect([await uploading, sent.length]).toEqual([[], answers.length + 1])
  }
  expect(showToast).not.toHaveBeenCalled()
})
