import type { Place } from '@/app/place/findPlace'
import { LocationUtil } from '@/app/place/LocationUtil'
import { Reactive } from '@/navigation/Reactive'
import { requestPermission } from '@/platform/phone/permissions'
import type { Region } from '@/service/api/address'
import * as MainService from '@/service/MainService'
import { dataOf, FAILED } from '@/service/model/BaseModel'
import { within } from '@/util/async/wait'

type Whereabouts = Pick<Place, 'province' | 'district'>

const USUAL: Whereabouts = { province: '四川省', district: '成都市' }

/** The browser's location prompt can stay unanswered. */
const TIMEOUT_MS = 3000

/** The province where the applicant lives, which decides the consulate. */
export class Residence extends Reactive {
  provinceName = USUAL.province
  /** 0 where it isn't known: the visas of all provinces are listed then. */
  regionId = 0
  private wasPicked = false
  private settling: Promise<void> | undefined

  constructor(private readonly onChange: () => void) {
    super()
  }

  /** Starts from where the phone is, once. A place that is found too late for that still counts, unless one was picked. */
  settle(): Promise<void> {
    this.settling ??= this.start()
    return this.settling
  }

  pick(province: Region): void {
    this.wasPicked = true
    this.moveTo(province)
  }

  private async start(): Promise<void> {
    const located = locate()
    const place = await within(TIMEOUT_MS, located)
    const province = (place && (await provinceOf(place))) ?? (await provinceOf(USUAL))
    if (this.wasPicked) return
    this.provinceName = province?.name ?? USUAL.province
    this.regionId = province?.id ?? 0
    if (!place) void located.then((late) => late && this.follow(late))
  }

  private async follow(place: Whereabouts): Promise<void> {
    const province = await provinceOf(place)
    if (province?.id && !this.wasPicked) this.moveTo(province)
  }

  private moveTo({ id, name }: Region): void {
    this.provinceName = name
    this.regionId = id
    this.onChange()
  }
}

/** Says nothing to the person, however it goes. */
async function locate(): Promise<Whereabouts | undefined> {
  if (!(await requestPermission('location').catch(() => false))) return undefined
  const place = await LocationUtil.getCurrentPlacemarkFirst(true, { showToast: false })
  return place?.province ? place : undefined
}

/** Nothing where there is no such province, as abroad. Its id is 0 where the back end couldn't be asked. */
async function provinceOf({ province, district }: Whereabouts): Promise<Region | undefined> {
  const answer = await MainService.getRegionOrientation({ province_name: province, cities_name: district })
  const id = answer.code === FAILED ? 0 : dataOf(answer)?.provinces_id
  return id === undefined ? undefined : { id, name: province }
}
