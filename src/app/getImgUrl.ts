import { Env } from '@/service/Env'

/** The back end gives most pictures as paths on its picture server. Files that the user chose have `blob:` addresses. */
export function getImgUrl(path: string | null | undefined): string {
  if (!path || /^(https?:\/\/|blob:)/i.test(path)) return path ?? ''
  return `${Env.imgUrl.replace(/\/$/, '')}/${path.replace(/^\/+/, '')}`
}
