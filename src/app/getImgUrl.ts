import { Env } from '@/service/Env'

/** The back end gives most pictures as paths on its picture server. */
export function getImgUrl(path: string | null | undefined): string {
  if (!path || /^https?:\/\//i.test(path)) return path ?? ''
  return `${Env.imgUrl.replace(/\/$/, '')}/${path.replace(/^\/+/, '')}`
}
