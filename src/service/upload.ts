import { Env } from './connection/Env'
import { host } from './connection/host'
import { readEnvelope } from './connection/request'
import { getUserToken } from './connection/session'
import { type BaseModel, FAILED, SUCCESS } from './model/BaseModel'

/** An upload that makes no progress for this long has failed. */
const TIMEOUT_MS = 30_000

/** Asks for the token that one upload needs. */
export async function fileTemporary(signal?: AbortSignal): Promise<BaseModel<{ file_token: string }>> {
  try {
    return readEnvelope(await post(Env.fileTemporaryUrl, new Blob(['{}'], { type: 'application/json' }), signal))
  } catch {
    return { code: FAILED, message: null, data: {} }
  }
}

/**
 * Returns the addresses of the stored files in the order given; none when the upload failed, which the user is told, or
 * when they have cancelled it.
 */
export async function uploadFiles(files: readonly File[], signal?: AbortSignal): Promise<string[]> {
  const tellFailure = () => signal?.aborted || host.showToast('上传失败')
  const permit = await fileTemporary(signal)
  if (permit.code !== SUCCESS) {
    tellFailure()
    return []
  }
  try {
    const answer = (await post(Env.imgUploadUrl, uploadForm(permit.data.file_token, files), signal)) as UploadAnswer
    if (!Array.isArray(answer.data.baseurl)) throw new Error('The answer names no files')
    return answer.data.baseurl
  } catch {
    tellFailure()
    return []
  }
}

export interface UploadAnswer {
  data: { baseurl: string[] }
}

/** The server reads the token before the files. */
function uploadForm(fileToken: string, files: readonly File[]): FormData {
  const form = new FormData()
  form.append('file_token', fileToken)
  for (const file of files) form.append('file[]', new Blob([file], { type: 'application/octet-stream' }), file.name)
  return form
}

/** Not `fetch`, which can't tell a slow upload from one that hangs. */
function post(address: string, body: Blob | FormData, signal?: AbortSignal): Promise<unknown> {
  return new Promise((resolve, reject) => {
    const request = new XMLHttpRequest()
    let watchdog: ReturnType<typeof setTimeout>
    const waitAnew = () => {
      clearTimeout(watchdog)
      watchdog = setTimeout(() => request.abort(), TIMEOUT_MS)
    }
    request.upload.onprogress = waitAnew
    signal?.addEventListener('abort', () => request.abort())
    request.onloadend = () => {
      clearTimeout(watchdog)
      if (request.status >= 200 && request.status < 300) resolve(request.response)
      else reject(new Error(`The server answered ${request.status}`))
    }
    request.open('POST', address)
    request.responseType = 'json'
    request.setRequestHeader('token', getUserToken())
    waitAnew()
    request.send(body)
  })
}
