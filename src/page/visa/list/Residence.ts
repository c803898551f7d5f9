import { watch } from 'vue'
import type { Place } from '@/app/place/findPlace'
import { LocationUtil } from '@/app/place/LocationUtil'
import { Loader } from '@/app/state/Loader'
import { Reactive } from '@/navigation/Reactive'
import { requestPermission } from '@/platform/phone/permissions'
import type { Region } from '@/service/api/address'
import * as MainService from '@/service/MainService'
import { type BaseModel, dataOf, FAILED, ok } from '@/service/model/BaseModel'
import { within } from '@/util/async/wait'

type Whereabouts = Pick<Place, 'province' | 'district'>

const USUAL: Whereabouts = { province: '四川省', district: '成都市' }

/** The browser's location prompt can stay unanswered. */
const TIMEOUT_MS = 3000

/** The province where the applicant lives, which decides the consulate. */
export class Residence extends Reactive {
  private place = USUAL
  picked: Region | undefined
  private readonly found = new Loader(() => provinceOf(this.place), { renews: false })
  private settling: Promise<void> | undefined
  private isSettled = false

  constructor(onChange: () => void) {
    super()
    // It was picked, the phone was found late, or the back end could be asked only now.
    watch(
      () => this.regionId,
      () => this.isSettled && onChange(),
      { flush: 'sync' },
    )
  }

  get provinceName(): string {
    return (this.picked ?? this.found.data)?.name ?? this.place.province
  }

  /** 0 where it isn't known: the visas of all provinces are listed then. */
  get regionId(): number {
    return (this.picked ?? this.found.data)?.id ?? 0
  }

  /** Starts from where the phone is, once. A place that is found too late for that still counts, unless one was picked. */
  settle(): Promise<void> {
    this.settling ??= this.start()
    return this.settling
  }

  private async start(): Promise<void> {
    const located = locate()
    const place = await within(TIMEOUT_MS, located)
    await this.lookUp(place)
    this.isSettled = true
    if (!place) void located.then((late) => late && this.lookUp(late))
  }

  private async lookUp(place = USUAL): Promise<void> {
    this.place = place
    await this.found.refresh()
  }
}

/** Says nothing to the person, however it goes. */
async function locate(): Promise<Whereabouts | undefined> {
  if (!(await requestPermission('location').catch(() => false))) return undefined
  const place = await LocationUtil.getCurrentPlacemarkFirst(true, { showToast: false })
  return place?.province ? place : undefined
}

/** Abroad there is no such province, so the usual one counts. */
async function provinceOf(place: Whereabouts): Promise<BaseModel<Region | null>> {
  const { province: name, district } = place
  const answer = await MainService.getRegionOrientation({ province_name: name, cities_name: district })
  if (answer.code === FAILED) return answer
  const id = dataOf(answer)?.provinces_id
  if (id !== undefined) return ok({ id, name })
  return place === USUAL ? ok(null) : provinceOf(USUAL)
}
