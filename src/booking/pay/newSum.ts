import { shallowRef, watch } from 'vue'
import { currentToast, ToastUtil } from '@/app/feedback/ToastUtil'
import type { Entry } from '@/navigation/Entry'
import { useView, View } from '@/navigation/view'
import { formatFixed } from '@/util/money'

// Data renews itself, and a form's sum with it. Nobody orders at a sum that they haven't been told of.

/** What a form says of its sum. */
interface Quote {
  readonly sum: number
  /** What the back end wants for a piece, a person, a night, unless that is the sum. */
  readonly price?: unknown
  /** What that price is for: whoever chooses something else expects another one. */
  readonly choice?: unknown
}

/** So long it takes people to see another sum. Until then a tap is meant for the last one. */
const REACTION_MS = 500

/** When a sum last changed without its person's doing. */
const newSumAt = shallowRef(Number.NEGATIVE_INFINITY)

/** Whether somebody who tapped then can't have known of it. */
export const hasNewSum = (tappedAt = performance.now()): boolean => newSumAt.value > tappedAt - REACTION_MS

/** What people were told last: a refused request may have said it already. */
let heard = ''
watch(
  currentToast,
  (toast) => {
    if (toast) heard = toast.text
  },
  { flush: 'sync' },
)

/** `news`: the words that nobody needs to hear twice. */
export function tellNewSum(words: string, news = words): void {
  newSumAt.value = performance.now()
  if (!heard.includes(news)) ToastUtil.showToast(words)
  heard = ''
}

export const PRICE_CHANGED = '价格有变动，请核对新的总价'

export const tellNewPrice = (sum: number): void => tellNewSum(PRICE_CHANGED, `￥${formatFixed(sum)}`)

/** Closes a sheet that leads on to an order, once the form below has another sum. What the sheet has sent ends first. */
export function closeAtNewSum(sheet: Entry, isAtWork: () => boolean): void {
  watch(
    () => newSumAt.value >= sheet.openedAt && !isAtWork(),
    (isOld) => isOld && sheet.close(),
    { immediate: true },
  )
}

/**
 * Tells whenever the sum of a form has become another one by itself; a change under another page once that has closed.
 * `find` answers nothing while there is no price.
 */
export function watchSum(find: () => Quote | undefined, tell: (sum: number) => void = tellNewPrice): void {
  const view = useView()
  let known: Quote | undefined
  watch(
    () => (view?.() === View.none ? undefined : find()),
    (now) => {
      const before = known
      // Before anybody is chosen who pays, no price can be seen: it's told with the first sum.
      if (!now || (before && !before.sum && !now.sum)) return
      known = now
      if (!before || now.choice !== before.choice || now.sum === before.sum) return
      if (now.price === undefined || now.price !== before.price) tell(now.sum)
    },
    { immediate: true },
  )
}
