import { getImgUrl } from '@/app/file/getImgUrl'

/** A picture of the back end as a value of a style. */
export const cssPicture = (path: string | undefined) => (path ? `url(${JSON.stringify(getImgUrl(path))})` : 'none')

/** The style of something that lies on a picture, which is stretched over it. */
export const backdrop = (path: string | undefined) => ({
  backgroundImage: cssPicture(path),
  backgroundSize: '100% 100%',
})
