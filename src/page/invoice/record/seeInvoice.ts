import { seeState } from '@/app/state/seenStates'

/** For every invoice that the back end hands over: once it is issued, its row in the list below follows. */
export const seeInvoice = (id: number, { status }: { status?: number }) => seeState(`invoice ${id}`, Boolean(status))
