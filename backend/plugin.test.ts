import { preview } from 'vite'
import { expect, onTestFinished, test, vi } from 'vitest'
import { DEVELOPMENT_PASSWORD } from './base/people.ts'
import { localBackend } from './plugin.ts'
import * as backend from './server.ts'
import './testing.ts'

test('requests in pieces, as proxies may send them, are read, and unknown kinds are refused', async () => {
  const logged = vi.spyOn(console, 'error')
  const server = await preview({
    configFile: false,
    build: { outDir: 'public' },
    preview: { port: 0, cors: false },
    plugins: [localBackend(async () => backend)],
  })
  onTestFinished(() => server.close())
  const login = new URL('/main/account/login', server.resolvedUrls?.local[0])
  const send = async (method: string, request: RequestInit & { duplex?: 'half' } = {}) =>
    (await (await fetch(login, { method, ...request })).json()).message

  const right = JSON.stringify({ phone: '13800138000', method: 2, password: DEVELOPMENT_PASSWORD })
  expect(await send('POST', { body: new Blob([right]).stream(), duplex: 'half' })).toBe('操作成功')
  for (const method of ['PUT', 'DELETE', 'OPTIONS']) expect(await send(method)).toBe('暂未开放')
  const headers = { 'content-type': 'multipart/unknown' }
  expect(await send('POST', { headers, body: right })).toBe('文件没有传完，请重新上传')
  expect(logged).not.toHaveBeenCalled()
})
