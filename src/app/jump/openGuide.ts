import { navigator } from '@/navigation/Navigator'
import { ContentType } from '@/service/model/kinds'

/** Opens a guide on the page for its kind. */
export function openGuide({ id, type }: { id?: number; type?: number }): void {
  if (!id) return
  void navigator.open(type === ContentType.video ? '/strategy/guideVideoInfo' : '/strategy/guideInfo', id)
}
