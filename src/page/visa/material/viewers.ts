import { navigator } from '@/navigation/Navigator'
import type { Material, MaterialFile, MaterialTemplate } from '@/service/api/visa'
import { FileType } from '@/service/model/kinds'
import { DownloadUtil } from '@/ui/download/DownloadUtil'
import { asDocument, asPicture } from '@/ui/viewer/mediaKind'
import { readTextList } from '@/util/json'
import MaterialViewer from './MaterialViewer.vue'

const itemOf = ({ type, url, name }: Partial<MaterialTemplate>) =>
  type === FileType.picture ? asPicture(url ?? '') : asDocument(url ?? '', name ?? '')

/** The address from which a file is shown. One that was just chosen is still on the phone. */
export const addressOf = ({ isFile, path, url }: MaterialFile): string | undefined => (isFile ? path : url)

export function showMaterialExample({ name, material_sample }: Material): void {
  void navigator.sheet(MaterialViewer, {
    title: `${name ?? ''}样图`,
    items: (readTextList(material_sample ?? '') ?? []).map(asPicture),
    button: { label: '保存', keep: DownloadUtil.downloadImage },
  })
}

export function showMaterialTemplate({ name, material_document_template }: Material): void {
  void navigator.sheet(MaterialViewer, {
    title: `${name ?? ''}模板`,
    items: (material_document_template ?? []).map(itemOf),
    button: { label: '下载', keep: DownloadUtil.downloadFile },
  })
}

export function showMaterialPreview(files: readonly MaterialFile[], start: number): void {
  const items = files.map((file) => itemOf({ ...file, url: addressOf(file) }))
  void navigator.sheet(MaterialViewer, { title: '材料预览', items, start })
}
