import { navigator } from '@/navigation/Navigator'
import GroupSheet from './GroupSheet.vue'
import type { Groups } from './Groups'

/** Opens the sheet of one group; without a number, that of the user's own. */
export function showGroup(groups: Groups, index = groups.deal?.group_index ?? undefined): void {
  void navigator.sheet(GroupSheet, { groups, index })
}
