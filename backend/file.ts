/*
 * Takes uploads and serves them again. An account first asks for a token, then sends its files
 * with it, and gets addresses that serveFiles answers from the same folder.
 */
import { randomBytes } from 'node:crypto'
import { mkdirSync } from 'node:fs'
import { writeFile } from 'node:fs/promises'
import { basename, extname, join } from 'node:path'
import type { Hono } from 'hono'
import { type Endpoints, refuse } from './base/endpoint.ts'
import { DOCUMENTS, SHOWN, sendFile } from './base/sendFile.ts'
import { collection, dataFolder } from './base/store.ts'

interface FileToken {
  id: number
  user_id: number
  token: string
}

const fileTokens = collection<FileToken>('fileTokens')

/**
 * Makes the folder if needed; with recursive, one that exists is no error.
 */
function uploadFolder(): string {
  const folder = join(dataFolder(), 'uploads')
  mkdirSync(folder, { recursive: true })
  return folder
}

/** Below "/file". Each upload wants a token of its own. */
export const endpoints: Endpoints = {
  'POST /temporary': ({ account }) => {
    const token = randomBytes(24).toString('base64url')
    fileTokens.add({ user_id: account.id, token })
    return { file_token: token }
  },

  'POST /uploads': async ({ account, text, parameters }) => {
    const token = fileTokens.first({ token: text('file_token'), user_id: account.id }) ?? refuse('上传令牌无效')
    // The token is spent before the files are looked at, so a refused upload needs a new one.
    fileTokens.remove(token)
    // One file, several or none all become a list, and parts that are no files drop out.
    const files = [parameters['file[]'] ?? []].flat().filter((part) => part instanceof File)
    const endings = files.map((file) => extname(file.name).toLowerCase())
    // One unsupported ending refuses the whole upload before anything is written.
    if (!endings.every((ending) => ending in SHOWN || DOCUMENTS.includes(ending))) refuse('不支持这种文件')
    const names = endings.map((ending) => randomBytes(16).toString('hex') + ending)
    // The addresses are answered only once every file is written.
    await Promise.all(
      files.map(async (file, index) =>
        writeFile(join(uploadFolder(), names[index] ?? ''), Buffer.from(await file.arrayBuffer())),
      ),
    )
    return { baseurl: names.map((name) => `/file/${name}`) }
  },
}

export function serveFiles(server: Hono): void {
  server.get('/file/:name', (context) => sendFile(context, join(uploadFolder(), basename(context.req.param('name')))))
}
