import { getImgUrl } from './getImgUrl'

/** Loads a picture of the back end before it is shown, and answers whether it came. */
export async function fetchPicture(path: string | null | undefined): Promise<boolean> {
  if (!path) return false
  const picture = new Image()
  picture.src = getImgUrl(path)
  return picture.decode().then(
    () => true,
    () => false,
  )
}
