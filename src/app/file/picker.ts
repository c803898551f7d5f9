import { type PickOptions, pickFiles } from '@/platform/media/picker'
import { showable } from '@/platform/media/picture'
import { LoadingUtil } from '../feedback/LoadingUtil'
import { ToastUtil } from '../feedback/ToastUtil'

// Chooses files on the phone. Pictures that other phones can't display are refused.

/** Pictures from the gallery, in the order chosen; none when the user changed their mind. */
export const choosePictures = (most = 1) => choose({ accept: 'image/*', most }, () => true)

/** One picture from the gallery, no wider and no higher than `size` pixels. */
export const choosePicture = (size: number) =>
  choose({ accept: 'image/*', most: 1 }, () => true, size).then(([picture]) => picture)

export const chooseVideos = (most = 1) => pickMost({ accept: 'video/*', most })

export const choosePictureOrVideo = () => choose({ accept: 'image/*,video/*', most: 1 })

/** One file whose name has one of the endings, such as "pdf". */
export async function chooseFile(endings: readonly string[]): Promise<File | undefined> {
  const [file] = await choose({ accept: endings.map((ending) => `.${ending}`).join(), most: 1 })
  return file
}

/** A new picture from the camera, no wider and no higher than `size` pixels. */
export const takePicture = (size: number) =>
  choose({ accept: 'image/*', most: 1, capture: 'environment' }, () => true, size).then(([picture]) => picture)

/** By the file's name as well: some browsers don't know the type of the pictures that a phone takes. */
const looksLikePicture = ({ type, name }: File) =>
  type.startsWith('image/') || /\.(jpe?g|png|webp|bmp|hei[cf])$/i.test(name)

/** Lets the user choose files. If they choose too many, they are told so, and the last ones are left out. */
async function pickMost(options: PickOptions): Promise<File[]> {
  const files = await pickFiles(options)
  if (files.length > options.most) ToastUtil.showToast(`最多还可添加${options.most}个，其余未添加`)
  return files.slice(0, options.most)
}

async function choose(options: PickOptions, isPicture = looksLikePicture, size?: number): Promise<File[]> {
  const files = await pickMost(options)
  const kept: (File | undefined)[] = []
  // A phone can need seconds to convert large photos. Meanwhile nobody can touch the form, which would be sent without them.
  const hideLoading = LoadingUtil.showLoading()
  try {
    // One after the other: phones have no memory for nine at once.
    for (const file of files) kept.push(isPicture(file) ? await showable(file, size) : file)
  } finally {
    hideLoading()
  }
  const refused = files.find((_, index) => !kept[index])
  if (refused) ToastUtil.showToast(`系统已自动过滤掉不兼容的${refused.name.split('.').at(-1)}图片格式`)
  return kept.filter((file) => file !== undefined)
}
