import { ToastUtil } from '@/app/feedback/ToastUtil'
import { mergeRows } from '@/app/state/saveChanges'
import { endWithOwner, Reactive } from '@/navigation/Reactive'
import type { Material, MaterialFile } from '@/service/api/visa'
import * as MainService from '@/service/MainService'
import { FileType } from '@/service/model/kinds'
import { isAlike } from '@/util/record'

export const MOST_FILES = 9

/** What the file picker offers. Some pickers hand over other files all the same. */
export const OFFERED_ENDINGS = ['rar', 'zip', 'pdf', 'doc', 'docx', 'jpg', 'jpeg', 'png']

function typeOf(name: string): FileType | undefined {
  if (/\.(jpe?g|webp|bmp|png)$/i.test(name)) return FileType.picture
  return /\.(rar|pdf|zip|docx?|txt)$/i.test(name) ? FileType.other : undefined
}

/** As they go back with a save: with all their keys, and under the id of their material. */
export const storedFilesOf = ({ id, user_materials }: Material): MaterialFile[] =>
  (user_materials ?? []).map((file) => ({ ...file, id, path: '', isFile: false }))

/** The files of one material, while they are being added and removed. */
export class MaterialFiles extends Reactive {
  list: MaterialFile[]
  private readonly stored: MaterialFile[]
  /** The chosen files by their `path`: they would be lost in an entry, which is sent as JSON. */
  private readonly chosen = new Map<string, File>()

  constructor(private readonly material: Material) {
    super()
    this.stored = storedFilesOf(material)
    this.list = this.stored
    endWithOwner(() => {
      for (const path of this.chosen.keys()) URL.revokeObjectURL(path)
    })
  }

  get isChanged(): boolean {
    return !isAlike(this.list, this.stored)
  }

  /** Documents go to the front, pictures to the end. Returns false for a file that is neither. */
  add(file: File): boolean {
    const type = typeOf(file.name)
    if (!type) return false
    const path = URL.createObjectURL(file)
    this.chosen.set(path, file)
    const entry = { id: this.material.id, name: file.name, path, type, isFile: true, url: '' }
    this.list = type === FileType.picture ? [...this.list, entry] : [entry, ...this.list]
    return true
  }

  remove(entry: MaterialFile): void {
    this.list = this.list.filter((other) => other !== entry)
  }

  /** With what another phone has handed in since. */
  addedTo(newest: Material | undefined): MaterialFile[] {
    return mergeRows(newest ? storedFilesOf(newest) : [], this.stored, this.list, 'url')
  }

  /** Uploads those that have no address yet, one after the other. Returns whether all have one now; if not, the user is told. */
  async upload(): Promise<boolean> {
    const person = MainService.personHere()
    for (const entry of this.list) {
      const file = entry.url ? undefined : this.chosen.get(entry.path ?? '')
      if (!file) continue
      entry.url = (await MainService.uploadFiles([file], { failure: '' }))[0] ?? ''
      // The others are nothing for whoever has logged in meanwhile.
      if (person !== MainService.personHere()) return false
    }
    const isWhole = this.list.every(({ url }) => url)
    if (!isWhole) ToastUtil.showToast('材料上传失败')
    return isWhole
  }
}
