import { randomBytes } from 'node:crypto'
import { mkdirSync, renameSync, rmSync, writeFileSync } from 'node:fs'
import { basename, extname, join } from 'node:path'
import type { Hono } from 'hono'
import type * as api from '../../../src/service/upload.ts'
import { readTextList } from '../../../src/util/json.ts'
import { ofAccount, outlivesAccount } from '../../base/belongings.ts'
import { dataFolder, writeOrRefuse } from '../../base/dataFolder.ts'
import { type AnswerTo, type Call, type Endpoints, refuse } from '../../base/endpoint.ts'
import type { Account } from '../../base/people.ts'
import { Upload } from '../../base/receiveForm.ts'
import { DOCUMENTS, SHOWN, sendFile } from '../../base/sendFile.ts'
import { onRollback } from '../../base/store.ts'

interface FileToken {
  id: number
  user_id: number
  token: string
}

const fileTokens = ofAccount<FileToken>('fileTokens')

/** The owner of each file. */
const keptFiles = outlivesAccount<{ id: number; user_id: number; url: string }>('keptFiles')

function uploadFolder(): string {
  const folder = join(dataFolder(), 'uploads')
  mkdirSync(folder, { recursive: true })
  return folder
}

/** `store` puts the file where it belongs. Returns its address, which can't be guessed: files are fetched without a token. */
function keep(user_id: number, ending: string, store: (path: string) => void): string {
  const name = randomBytes(16).toString('hex') + ending
  const path = join(uploadFolder(), name)
  onRollback(() => rmSync(path, { force: true }))
  writeOrRefuse(() => store(path))
  return keptFiles.add({ user_id, url: `/file/${name}` }).url
}

export const keepFile = (user_id: number, bytes: Uint8Array, ending: string): string =>
  keep(user_id, ending, (path) => writeFileSync(path, bytes))

/** Our own pictures and videos, which everybody may use. */
const OURS = /^\/(picture|video)\/[\w-]+\.\w+$/

/** The address of what somebody shows to others: a file on another server would tell that server who looks at it. */
export function ownFile({ id: user_id }: Account, url: string): string {
  return OURS.test(url) || keptFiles.first({ user_id, url }) ? url : refuse('文件尚未上传')
}

/** The files that a request brings along as its `assets`. */
export function readAssets({ account, text }: Call): string[] {
  const assets = readTextList(text('assets', '[]')) ?? refuse('附件格式不正确')
  return assets.map((url) => ownFile(account, url))
}

const published: ((user_id: number) => string[])[] = []

/** Notes and reviews stay when their author's account goes, and so must their files: `addressesOf` names them. */
export function staysShown(addressesOf: (user_id: number) => string[]): void {
  published.push(addressesOf)
}

/** Erases a user's files, except those still shown. It can't be undone, so a request does it last. */
export function eraseFiles({ id: user_id }: Account): void {
  const shown = published.flatMap((addressesOf) => addressesOf(user_id))
  for (const file of keptFiles.list({ user_id })) {
    if (shown.some((address) => address.includes(file.url))) continue
    keptFiles.remove(file)
    rmSync(join(uploadFolder(), basename(file.url)), { force: true })
  }
}

/** Their paths begin with "/file". Each upload needs a new token. */
export const endpoints: Endpoints = {
  'POST /temporary': ({ account }): AnswerTo<typeof api.fileTemporary> => {
    const token = randomBytes(24).toString('base64url')
    fileTokens.add({ user_id: account.id, token })
    return { file_token: token }
  },

  'POST /uploads': ({ account, text, parameters }): api.UploadAnswer['data'] => {
    const token = fileTokens.first({ token: text('file_token'), user_id: account.id }) ?? refuse('上传令牌无效')
    fileTokens.remove(token)
    const files = [parameters['file[]'] ?? []].flat().filter((part) => part instanceof Upload)
    const endingOf = ({ name }: Upload) => extname(name).toLowerCase()
    if (!files.map(endingOf).every((ending) => ending in SHOWN || DOCUMENTS.includes(ending))) refuse('不支持这种文件')
    return { baseurl: files.map((file) => keep(account.id, endingOf(file), (path) => renameSync(file.path, path))) }
  },
}

export function serveFiles(server: Hono): void {
  server.get('/file/:name', (context) => sendFile(context, join(uploadFolder(), basename(context.req.param('name')))))
}
