/*
 * Sends real requests to the server to check who may upload a file, fetch it, show it to others,
 * and when it disappears. An upload takes two steps, a token from `fileToken` and then the form
 * from `upload`, and a token is spent by the upload that it admits. The stored address comes back
 * in `baseurl`, and later requests use it to read the file or to put it into a profile or note.
 * Refusals are recognised by null data or by the message in the answer.
 */
import { readdirSync } from 'node:fs'
import { join } from 'node:path'
import { Readable } from 'node:stream'
import { expect, test, vi } from 'vitest'
import { ChatType } from '../../../src/service/chat/chatMessage.ts'
import { dataFolder } from '../../base/dataFolder.ts'
import { ownerOf } from '../../base/people.ts'
import { server } from '../../server.ts'
import { logIn } from '../../testing.ts'
import { deleteAccount } from '../account/deletion.ts'
import { chatMessages } from '../chat/store.ts'
import { chatAs } from '../chat/testing.ts'

/**
 * Each file's content holds its own name, so a test that fetches a file can tell which one it got.
 * The names share the field `file[]`, and the addresses come back in their order.
 */
async function upload(token: string, file_token: string, ...names: string[]) {
  const body = new FormData()
  body.append('file_token', file_token)
  for (const name of names) body.append('file[]', new File([`content of ${name}`], name))
  const answer = await server.request('/file/uploads', { method: 'POST', headers: { token }, body })
  return (await answer.json()) as { data: { baseurl: string[] } | null }
}
async function fileToken(token: string) {
  const answer = await server.request('/file/temporary', { method: 'POST', headers: { token }, body: '{}' })
  return ((await answer.json()) as { data: { file_token: string } }).data.file_token
}

test('a token is good for one upload of its owner', async () => {
  const [{ token }, stranger] = [await logIn(), await logIn('13800138001')]
  const fresh = await fileToken(token)
  // The stranger's attempt must not spend the token: it is looked up by token and owner together
  // and removed only after a match. Otherwise the owner's upload that follows would be refused.
  expect((await upload(stranger.token, fresh, 'a.jpg')).data).toBeNull()
  const stored = await upload(token, fresh, '../../a.JPG', 'contract.pdf')
  expect((await upload(token, fresh, 'a.jpg')).data).toBeNull()

  const [picture = '', paper = ''] = stored.data?.baseurl ?? []
  // The picture exists, but `keptFiles` has it under the first account, so for the stranger it
  // counts as not uploaded.
  expect((await stranger.post('/user/save_profile', { method: 1, avatar: picture })).message).toBe('文件尚未上传')
  const shown = await server.request(picture)
  // Only the lower-cased ending of the given name survives, so `../../a.JPG` is stored as random
  // hex digits plus `.jpg`. The text still shows the full name because `upload` wrote it into the
  // content.
  expect(await shown.text()).toBe('content of ../../a.JPG')
  expect(shown.headers.get('content-type')).toBe('image/jpeg')
  expect(shown.headers.get('x-content-type-options')).toBe('nosniff')
  expect((await server.request(paper)).headers.get('content-disposition')).toBe('attachment')
})

test("nothing of a visitor's file is read", async () => {
  const pull = vi.fn((stream: ReadableStreamDefaultController) => stream.close())
  // With a high-water mark of 0 the stream pulls only when somebody reads. The default of 1 would
  // pull once on its own, and the test would fail although the server had read nothing.
  const body = new ReadableStream({ pull }, { highWaterMark: 0 })
  // Node's fetch classes demand `duplex: 'half'` for a request whose body is a stream.
  const upload = { method: 'POST', body, duplex: 'half' }
  expect(await (await server.request('/file/uploads', upload)).json()).toMatchObject({ message: '请先登录' })
  expect(pull).not.toHaveBeenCalled()
})

test('files go with their account, except the pictures of its notes', async () => {
  const [app, other] = [await logIn('13900007101'), await logIn('13900007102')]
  const send = async ({ token }: typeof app, name: string) =>
    (await upload(token, await fileToken(token), name)).data?.baseurl[0] ?? ''
  const files = [await send(app, 'passport.jpg'), await send(app, 'beach.jpg'), await send(other, 'own.jpg')]
  // Only beach.jpg goes into a note. `note` is declared further down, which works because the
  // callback runs after the whole module has been evaluated.
  await app.post('/strategy/user/publish', { ...note, thumbnails: [{ url: files[1] }], media: [files[1]] })
  deleteAccount(ownerOf('13900007101') ?? expect.unreachable())
  const answers = await Promise.all(files.map((address) => server.request(address)))
  // passport.jpg went with its account, beach.jpg is still shown by the note, and own.jpg belongs
  // to the other account.
  expect(answers.map(({ status }) => status)).toEqual([404, 200, 200])
})

const ELSEWHERE = 'https://example.com/a.jpg'
/**
 * The fields of a note that these tests share; each use adds its own `thumbnails` and `media`.
 */
const note = { type: 'image-txt', content: '海', country_id: 1, area_id: 1, tag_ids: [1] }

// The two note cases put the foreign address into one field each, with a permitted picture in the
// other, so neither check can hide that the other is missing.
test.each([
  ['/user/save_profile', { method: 1, avatar: ELSEWHERE }],
  ['/strategy/update-user-info', { background_img: ELSEWHERE }],
  ['/strategy/user/publish', { ...note, thumbnails: [{ url: ELSEWHERE }], media: ['/picture/beach.jpg'] }],
  ['/strategy/user/publish', { ...note, thumbnails: [{ url: '/picture/beach.jpg' }], media: [ELSEWHERE] }],
  ['/user/feedback', { content: '你好', assets: JSON.stringify([ELSEWHERE]) }],
])('%s shows nobody a file on another server', async (path, body) => {
  expect((await (await logIn()).post(path, body)).message).toBe('文件尚未上传')
})

test('neither does a letter, nor the card in it', async () => {
  const app = await chatAs()
  app.send(2, ELSEWHERE, { type: ChatType.picture })
  app.send(2, JSON.stringify({ id: 1, cover: ELSEWHERE }), { type: ChatType.product })
  expect(app.heard('validationError')).toEqual(['文件尚未上传', '文件尚未上传'])
  // Here the address sits in `thumbnails` instead of `cover`. The letter is stored, but its
  // content must have lost the address.
  const mark = app.send(2, JSON.stringify({ id: 1, thumbnails: [{ url: ELSEWHERE }] }), { type: ChatType.product })
  expect(chatMessages.first({ mark })?.content).not.toContain(ELSEWHERE)
})

test('a form that ends half-way or is too large leaves nothing behind', async () => {
  const { token } = await logIn()
  // The start of one file part. The closing `--x--` never follows, so even a short body counts as
  // cut off.
  const start = '--x\r\ncontent-disposition: form-data; name="file[]"; filename="a.mp4"\r\n\r\n'
  // Each piece is 1 MiB, so `send(2)` breaks off after about 2 MiB and `send(201)` carries about
  // 201 MiB, produced piece by piece.
  const pieces = function* (count: number) {
    yield Buffer.from(start)
    for (let piece = 0; piece < count; piece++) yield Buffer.alloc(2 ** 20)
  }
  const send = async (count: number) => {
    const headers = { token, 'content-type': 'multipart/form-data; boundary=x' }
    const body = Readable.toWeb(Readable.from(pieces(count))) as ReadableStream
    const upload = { method: 'POST', headers, body, duplex: 'half' }
    return (await (await server.request('/file/uploads', upload)).json()).message
  }
  expect([await send(2), await send(201)]).toEqual(['文件没有传完，请重新上传', '内容太大，无法提交'])
  // Windows goes on naming a removed file until it has been closed.
  await expect.poll(() => readdirSync(join(dataFolder(), 'incoming'))).toEqual([])
}, 30_000)

// Only the last ending counts: `a.jpg.js` is judged as `.js`, and `script` has none at all.
test.each(['page.html', 'drawing.svg', 'script', 'a.jpg.js'])('%s is not taken', async (name) => {
  const { token } = await logIn()
  expect((await upload(token, await fileToken(token), name)).data).toBeNull()
})

// The third column is text that `content-range` must contain; an empty string or null skips that
// check.
test.each([
  ['bytes=0-9', 206, 'bytes 0-9/'],
  ['bytes=-10', 206, ''],
  ['bytes=10-', 206, 'bytes 10-'],
  ['bytes=99999999-', 416, 'bytes */'],
  [undefined, 200, null],
])('a video answers the range %s', async (range, status, start) => {
  const address = '/video/golden-bay-960x540.mp4'
  const whole = Buffer.from(await (await server.request(address)).arrayBuffer())
  const answer = await server.request(address, { headers: range ? { range } : {} })
  const body = Buffer.from(await answer.arrayBuffer())
  expect(answer.status).toBe(status)
  if (start) expect(answer.headers.get('content-range')).toContain(start)
  // A range beyond the end brings no part of the video, so there is nothing to compare.
  if (status === 416) return
  expect(Number(answer.headers.get('content-length'))).toBe(body.length)
  const [, first, last] = range?.match(/(\d*)-(\d*)/) ?? []
  // The end of a range is inclusive, hence the 1 added: `bytes=0-9` compares `subarray(0, 10)`.
  // `bytes=-10` has no first number and takes the last ten bytes, and without a range
  // `subarray(-0)` is the whole video.
  const expected = first
    ? whole.subarray(Number(first), last ? Number(last) + 1 : undefined)
    : whole.subarray(-(last ?? 0))
  expect(body.equals(expected)).toBe(true)
})
