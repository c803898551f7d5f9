import { beforeEach, expect, test, vi } from 'vitest'
import { effectScope, reactive } from 'vue'
import { Attachments } from './Attachments'

const uploads = vi.hoisted((): { arrive(): void; fail(): void; names: string[] }[] => [])

vi.mock('@/service/upload', () => ({
  uploadFiles: (files: File[]) =>
    new Promise((resolve) => {
      const names = files.map(({ name }) => name)
      uploads.push({ names, arrive: () => resolve(names.map((name) => `/file/${name}`)), fail: () => resolve([]) })
    }),
}))

const files = (...names: string[]) => names.map((name) => new File([''], name))
const stored = (count: number) => Array.from({ length: count }, (_, index) => `/file/${index}.jpg`)

beforeEach(() => {
  uploads.length = 0
})

test('files go up together when the form is sent, and only once', async () => {
  const { attachments } = reactive({ attachments: new Attachments() })
  attachments.fill(['/file/old.jpg'])
  attachments.add(files('a.jpg'))
  attachments.add(files('b.mp4'))
  expect(uploads).toEqual([])

  const failing = attachments.upload()
  uploads[0]?.fail()
  expect(await failing).toBeNull()
  expect(attachments.hasFailed).toBe(true)

  const second = attachments.upload()
  uploads[1]?.arrive()
  expect(await second).toEqual(['/file/old.jpg', '/file/a.jpg', '/file/b.mp4'])
  expect(await attachments.upload()).toHaveLength(3)
  expect(uploads).toHaveLength(2)
})

test('a form waits for uploads under way, which keep the order chosen', async () => {
  const attachments = new Attachments({ uploadsAtOnce: true })
  attachments.add(files('a.jpg', 'gone.jpg'))
  const sending = attachments.upload()
  attachments.add(files('b.jpg'))
  for (const item of attachments.items.slice(1, 2)) attachments.remove(item)
  expect(attachments.isUploading).toBe(true)

  uploads[1]?.arrive()
  uploads[0]?.arrive()
  expect(await sending).toEqual(['/file/a.jpg', '/file/b.jpg'])
  expect(attachments.isUploading).toBe(false)
})

test('a failed upload holds back the form that waited for it, and its cells go', async () => {
  const attachments = new Attachments({ uploadsAtOnce: true })
  attachments.add(files('a.jpg'))
  const sending = attachments.upload()
  uploads[0]?.fail()
  expect(await sending).toBeNull()
  expect(attachments.items).toEqual([])
  expect(await attachments.upload()).toEqual([])
})

test.each([
  [7, 9],
  [12, 12],
])('%i stored ones and four chosen ones make %i', (count, total) => {
  const attachments = new Attachments({ uploadsAtOnce: true })
  attachments.fill(stored(count))
  attachments.add(files('a.jpg', 'b.jpg'))
  attachments.add(files('c.jpg', 'd.jpg'))
  expect(attachments.items).toHaveLength(total)
})

test('files are let go with their page', () => {
  const revoke = vi.spyOn(URL, 'revokeObjectURL')
  const page = effectScope()
  const attachments = page.run(() => new Attachments())
  attachments?.add(files('a.jpg'))
  page.stop()
  expect(revoke).toHaveBeenCalledExactlyOnceWith(attachments?.items[0]?.source)
})
