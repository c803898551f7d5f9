import { findPicture, type PictureName } from '@/asset/pictures'
import { within } from '@/util/async/wait'
import { getImgUrl } from './getImgUrl'

/** So many milliseconds a sheet waits for its drawings. */
const PATIENCE = 3000

/** Loads a picture of the back end before it is shown, and answers whether it came. */
export async function fetchPicture(path: string | null | undefined): Promise<boolean> {
  return path ? load(getImgUrl(path)) : false
}

/** Loads the app's own drawings for a sheet whose words would stand on nothing without them. */
export async function fetchDrawings(...names: PictureName[]): Promise<void> {
  await within(PATIENCE, Promise.all(names.map((name) => load(findPicture(name).url))))
}

function load(address: string): Promise<boolean> {
  const picture = new Image()
  picture.src = address
  return picture.decode().then(
    () => true,
    () => false,
  )
}
