import { RecentList } from '@/app/history/RecentList'
import { Loader } from '@/app/state/Loader'
import { Reactive } from '@/navigation/Reactive'
import * as MainService from '@/service/MainService'
import { HotelRegion } from '@/service/model/kinds'
import { confirmDeleting } from '../confirmDeleting'

export interface PickedCity {
  readonly name: string
  /** Empty where the back end told none. */
  readonly code: string
}

const hotCitiesOf = (type: HotelRegion) =>
  new Loader(() => MainService.hotelCity({ type, keyword: '', isRecommend: 1 }))

/** The three ways to a city: picked before, hot, or typed. */
export class CityFinder extends Reactive {
  readonly history = RecentList.ofRecords<PickedCity>('hotelCityHistoryRecord', ({ name }) => name, {
    limit: 20,
    knownStays: true,
    oldestFirst: true,
  })
  text = ''
  /** The cities that match the typed text; missing while the field is empty. */
  matches: ReturnType<typeof hotCitiesOf> | undefined

  private readonly hotByRegion = {
    [HotelRegion.domestic]: hotCitiesOf(HotelRegion.domestic),
    [HotelRegion.international]: hotCitiesOf(HotelRegion.international),
  }

  constructor(public type: HotelRegion) {
    super()
    this.chooseTab(type)
  }

  get hot() {
    return this.hotByRegion[this.type]
  }

  chooseTab(type: HotelRegion) {
    this.type = type
    if (!this.hot.data?.result?.length) void this.hot.load({ clear: true })
  }

  onChanged(text: string) {
    this.text = text
    if (!text) return
    this.matches ??= new Loader(() => MainService.hotelCity({ type: this.type, keyword: this.text }))
    void this.matches.load()
  }

  clearMatches() {
    this.matches = undefined
  }

  async deleteHistory() {
    if (await confirmDeleting()) this.history.clear()
  }
}
