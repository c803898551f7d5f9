import { Loader } from '@/app/state/Loader'
import { Reactive } from '@/navigation/Reactive'
import type { Material } from '@/service/api/visa'
import * as MainService from '@/service/MainService'

/** The kinds of applicants, and the materials of the one that is chosen; `ApplicantTypeTabs` shows the choice. */
export class ApplicantTypes extends Reactive {
  chosenId = 0
  private readonly all = new Loader(() => MainService.getVisaTypeList(), { retry: () => this.load() })
  private readonly materials = new Loader(() => MainService.getVisaTypeInfo({ id: this.chosenId }))

  get tabs() {
    return (this.all.data ?? []).map(({ id, name }) => ({ value: id, label: name }))
  }

  get state() {
    if (this.tabs.length > 0) return this.materials.state
    return this.all.data ? 'empty' : this.all.state
  }

  get necessary(): Material[] {
    return this.materials.data?.necessary_materials ?? []
  }

  get supplementary(): Material[] {
    return this.materials.data?.supplementary_material ?? []
  }

  /** Loads the kinds. The chosen one stays chosen if the back end still has it. */
  async load(): Promise<void> {
    await this.all.load()
    const tab = this.tabs.find(({ value }) => value === this.chosenId) ?? this.tabs[0]
    if (tab) await this.choose(tab.value)
  }

  async choose(id: number): Promise<void> {
    const clear = id !== this.chosenId
    this.chosenId = id
    await this.materials.load({ clear })
  }
}
