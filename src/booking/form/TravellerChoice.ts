import { watch } from 'vue'
import { Loader, stateOfAll } from '@/app/state/Loader'
import { navigator } from '@/navigation/Navigator'
import { Reactive } from '@/navigation/Reactive'
import { paperOf, type Traveller, TravellerType } from '@/service/api/traveller'
import * as MainService from '@/service/MainService'
import { AddedHere } from './AddedHere'

/** Who goes, out of the account's travellers; shown by `TravellerCard`. */
export class TravellerChoice extends Reactive {
  readonly all = new Loader(() => MainService.userList())
  /** In the order in which they were chosen. */
  chosen: Traveller[] = []

  private readonly defaults = new Loader(() => MainService.userList({ isDefault: true }), {
    renews: false,
    reload: () => this.load(),
  })
  private readonly added = new AddedHere(this.all)
  /** The person has chosen, or taken somebody out. */
  wasTouched = false

  /** `hasRoom`: whether one more of this kind is paid for. */
  constructor(hasRoom: (traveller: Traveller) => boolean = () => true) {
    super()
    // The chosen keep their places, as they are now. Who was deleted goes, and who is new is chosen if added here.
    watch(
      () => this.all.data,
      (data) => {
        if (!data) return
        this.chosen = this.ids.flatMap((chosen) => data.filter(({ id }) => id === chosen))
        for (const one of this.added.take()) if (hasRoom(one)) this.chosen = [...this.chosen, one]
      },
    )
  }

  get ids(): number[] {
    return this.chosen.map(({ id }) => id)
  }

  /** With their documents, as the form shows them. */
  get papers(): string[] {
    return this.chosen.map(({ name, id_no }) => paperOf(name, id_no))
  }

  /** For a form that waits for both lists. */
  get state() {
    return stateOfAll(this.all, this.defaults)
  }

  /** The account's default travellers start out chosen, unless the person was quicker: also by adding somebody. */
  async load(): Promise<void> {
    void this.all.refresh()
    await this.defaults.refresh()
    if (!this.wasTouched && !this.chosen.length) this.chosen = [...(this.defaults.data ?? [])]
  }

  has({ id }: Traveller): boolean {
    return this.ids.includes(id)
  }

  toggle(traveller: Traveller): void {
    this.wasTouched = true
    const others = this.chosen.filter(({ id }) => id !== traveller.id)
    this.chosen = others.length < this.chosen.length ? others : [...others, traveller]
  }

  /** Opens the editor, for a new traveller without one. */
  async edit(traveller?: Traveller): Promise<void> {
    if (traveller) await navigator.open('/NewAddContact', { id: traveller.id })
    else await this.added.during(navigator.open('/NewAddContact'))
  }
}

/** How many are paid for, and how many of them are chosen, by what they are called: "成人". */
type Party = Record<string, readonly [paid: number, chosen: number]>

/** Says who is missing, or too many; nothing where the chosen travellers are those that are paid for. */
export function compareParty(party: Party): string | undefined {
  const tell = (differenceOf: (paid: number, chosen: number) => number) =>
    Object.entries(party)
      .filter(([, counts]) => differenceOf(...counts) > 0)
      .map(([who, counts]) => `${differenceOf(...counts)}位${who}`)
      .join('、')
  const missing = tell((paid, chosen) => paid - chosen)
  if (missing) return `还需选择${missing}`
  const extra = tell((paid, chosen) => chosen - paid)
  return extra && `多选了${extra}，请移除或增加购买数量`
}

/** The same for a tour, where children don't go alone. */
export function checkTravellers(chosen: readonly Traveller[], adults: number, children: number): string | undefined {
  const chosenAdults = chosen.filter(isAdult).length
  const refusal = compareParty({ 成人: [adults, chosenAdults], 儿童: [children, chosen.length - chosenAdults] })
  return refusal || (adults ? undefined : '儿童须有成人同行')
}

export const isAdult = ({ type }: Traveller) => type === TravellerType.adult
