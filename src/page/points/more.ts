import { navigator } from '@/navigation/Navigator'
import OptionSheet from '@/ui/sheet/OptionSheet.vue'

/** What each entry of a "more" sheet does, by its label. */
type Entries = Record<string, () => unknown>

export const openAddresses = () => navigator.open('/PointsDeliveryAddress')
export const openHistory = () => navigator.open('/PointsExchangeRecordPage')
export const openDescription = () => navigator.open('/OnlyHtmlStringPage', '积分说明')

export async function showMore(entries: Entries): Promise<void> {
  const options = Object.keys(entries).map((label) => ({ label, value: label }))
  const chosen = await navigator.sheet(OptionSheet, { options, cancel: true })
  if (chosen) entries[chosen]?.()
}
