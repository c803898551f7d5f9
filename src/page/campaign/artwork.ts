import { getImgUrl } from '@/app/file/getImgUrl'

/** The address of a back end's picture, as a value for CSS. */
export const cssPicture = (path: string | undefined) => (path ? `url(${JSON.stringify(getImgUrl(path))})` : 'none')

/** The style of an element with this picture behind it, stretched to the element's size. */
export const backdrop = (path: string | undefined) => ({
  backgroundImage: cssPicture(path),
  backgroundSize: '100% 100%',
})
