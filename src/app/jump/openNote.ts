import { navigator } from '@/navigation/Navigator'
import { ContentType } from '@/service/model/kinds'

/** Opens a travel note: a video in the feed, any other on its own page. */
export function openNote({ id, type }: { id?: number; type?: number }): void {
  if (!id) return
  void navigator.open(type === ContentType.video ? '/strategy/strategyVideoInfo' : '/strategy/strategyInfo', id)
}
