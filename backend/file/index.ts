/*
 * Stores files under random names and serves them by these. An upload spends a token that the same
 * account has fetched before, and each of its files then goes through keepFile. Other code can
 * call keepFile with bytes of its own, and can test with isUploaded whether an address has the
 * right form and its file exists.
 */
import { randomBytes } from 'node:crypto'
import { existsSync, mkdirSync, writeFileSync } from 'node:fs'
import { basename, extname, join } from 'node:path'
import type { Hono } from 'hono'
import type * as api from '../../src/service/upload.ts'
import { type AnswerTo, type Endpoints, refuse, Upload } from '../base/endpoint.ts'
import { DOCUMENTS, SHOWN, sendFile } from '../base/sendFile.ts'
import { collection, dataFolder } from '../base/store.ts'

interface FileToken {
  id: number
  user_id: number
  token: string
}

const fileTokens = collection<FileToken>('fileTokens')

function uploadFolder(): string {
  const folder = join(dataFolder(), 'uploads')
  mkdirSync(folder, { recursive: true })
  return folder
}

/** Answers its address. Files are fetched without a token, so nobody can guess it. */
export function keepFile(bytes: Uint8Array, ending: string): string {
  // The ending must bring its dot: ".jpg" gives 32 hex digits and then ".jpg". Nothing else of the
  // sender's file name is kept.
  const name = randomBytes(16).toString('hex') + ending
  // Written synchronously, so the file is there before its address is known to anybody.
  writeFileSync(join(uploadFolder(), name), bytes)
  return `/file/${name}`
}

/** Whether an address is one that an upload was answered with. */
export const isUploaded = (address: string): boolean =>
  /^\/file\/\w+\.\w+$/.test(address) && existsSync(join(uploadFolder(), basename(address)))

/** Below "/file". Each upload wants a token of its own. */
export const endpoints: Endpoints = {
  'POST /temporary': ({ account }): AnswerTo<typeof api.fileTemporary> => {
    const token = randomBytes(24).toString('base64url')
    fileTokens.add({ user_id: account.id, token })
    return { file_token: token }
  },

  'POST /uploads': ({ account, text, parameters }): api.UploadAnswer['data'] => {
    const token = fileTokens.first({ token: text('file_token'), user_id: account.id }) ?? refuse('上传令牌无效')
    // Removed before the endings are checked, so each token serves one attempt, even a refused
    // one.
    fileTokens.remove(token)
    const files = [parameters['file[]'] ?? []].flat().filter((part) => part instanceof Upload)
    const endingOf = ({ name }: Upload) => extname(name).toLowerCase()
    // All endings are checked before the first file is kept, so a refused upload leaves no files
    // behind.
    if (!files.map(endingOf).every((ending) => ending in SHOWN || DOCUMENTS.includes(ending))) refuse('不支持这种文件')
    return { baseurl: files.map((file) => keepFile(file.bytes, endingOf(file))) }
  },
}

export function serveFiles(server: Hono): void {
  // basename drops the folders from a requested name, as isUploaded does too.
  server.get('/file/:name', (context) => sendFile(context, join(uploadFolder(), basename(context.req.param('name')))))
}
