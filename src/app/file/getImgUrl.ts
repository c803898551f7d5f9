import { Env } from '@/service/connection/Env'

/** The back end gives most pictures as paths on its picture server. Chosen files and pasted pictures are whole addresses. */
export function getImgUrl(path: string | null | undefined): string {
  if (!path || /^(https?:\/\/|blob:|data:image\/)/i.test(path)) return path ?? ''
  return `${Env.imgUrl.replace(/\/$/, '')}/${path.replace(/^\/+/, '')}`
}
