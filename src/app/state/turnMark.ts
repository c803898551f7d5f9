import { type BaseModel, noAnswer } from '@/service/model/BaseModel'
import { translate } from '../feedback/translation'
import { whenRenewed } from './Renewal'

/**
 * Sets or clears a mark, such as a star, a heart or a follow, whichever the tap asked for. One request does both, so it must
 * never follow from an old state on the screen: nothing is sent before the present one is known, nor when that is what was
 * asked for. Then there is no answer.
 */
export async function turnMark<Data>(
  isSet: () => boolean,
  request: () => Promise<BaseModel<Data>>,
  /** Waits until the screen shows the present state, and returns whether it does. */
  isPresent = whenRenewed,
): Promise<BaseModel<Data> | undefined> {
  const wanted = !isSet()
  if (!(await isPresent())) return noAnswer(translate('httpError'))
  return isSet() === wanted ? undefined : request()
}
