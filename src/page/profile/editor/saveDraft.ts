import { Drafts, discardFiles, keepCopy } from '@/app/file/Drafts'
import type { PostTag } from '@/service/api/profile'
import type { PostFile, PostForm } from './PostForm'

/** `partly`: the draft is there, without a file that couldn't be copied. */
export type Saved = 'whole' | 'partly' | 'not'

/** Keeps the form on the phone, in place of the draft with that id if there is one. */
export async function saveDraft(form: PostForm, tagOptions: readonly PostTag[], id?: number): Promise<Saved> {
  const { cover, media, title, content, kind = 'image-txt', tags } = form
  const [first, second] = form.region
  const copies: string[] = []

  async function keep({ keptAs, file, file_path }: PostFile): Promise<string> {
    if (keptAs) return keptAs
    const name = await keepCopy(file ?? file_path)
    copies.push(name)
    return name
  }

  const [thumbnails, ...files] = await Promise.all([cover ? keep(cover) : '', ...media.map(keep)])
  const values = {
    title,
    content,
    type: kind,
    thumbnails,
    media: JSON.stringify(files.filter(Boolean)),
    area_id: first?.id ?? 0,
    area_val: first?.name ?? '',
    country_id: second?.id ?? 0,
    country_val: second?.name ?? '',
    tag_ids: JSON.stringify(tags),
    tags_value: JSON.stringify(tags.flatMap((tag) => tagOptions.find((option) => option.id === tag)?.title ?? [])),
    post_id: form.rejectedId,
  }
  try {
    await Drafts.save(values, id)
    return copies.includes('') ? 'partly' : 'whole'
  } catch {
    await discardFiles(copies.filter(Boolean))
    return 'not'
  }
}
