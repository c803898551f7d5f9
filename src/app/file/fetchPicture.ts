import { getImgUrl } from '@/app/file/getImgUrl'
import { findPicture, type PictureName } from '@/asset/pictures'
import { within } from '@/util/async/wait'

/** After this time the sheet opens without its drawings. */
const TIMEOUT_MS = 3000

/** Preloads a picture of the back end, and returns whether it arrived. */
export async function fetchPicture(path: string | null | undefined): Promise<boolean> {
  return path ? load(getImgUrl(path)) : false
}

/** Preloads the app's own drawings for a sheet whose text lies on them. */
export async function fetchDrawings(...names: PictureName[]): Promise<void> {
  await within(TIMEOUT_MS, Promise.all(names.map((name) => load(findPicture(name).url))))
}

function load(address: string): Promise<boolean> {
  const picture = new Image()
  picture.src = address
  return picture.decode().then(
    () => true,
    () => false,
  )
}
