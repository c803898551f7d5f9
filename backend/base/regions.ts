import { areaList } from '@vant/area-data'
import type { Region } from '../../src/service/api/address.ts'

/** A province, a city or a district. The ids are the official codes; `pid` is that of the region around it, or 0. */
export interface RegionRow extends Region {
  pid: number
}

const rowsOf = (list: Record<string, string>, parentOf: (id: number) => number): RegionRow[] =>
  Object.entries(list).map(([code, name]) => ({ id: Number(code), name, pid: parentOf(Number(code)) }))

const provinceOf = (id: number) => id - (id % 10_000)
const cityOf = (id: number) => id - (id % 100)

/** The official list divides these places into several cities, but people know each as one. */
const JOINED: Record<number, Region> = {
  500000: { id: 500100, name: '重庆市' },
  810000: { id: 810100, name: '香港' },
  820000: { id: 820100, name: '澳门' },
}

/** In the official list, counties without a city stand under a heading with such a code. Here they are cities themselves. */
const hasNoCity = ({ id }: Region) => cityOf(id) % 10_000 === 9000

const counties = rowsOf(areaList.county_list, (id) => JOINED[provinceOf(id)]?.id ?? cityOf(id))
const cities = rowsOf(areaList.city_list, provinceOf).filter((city) => !hasNoCity(city) && !JOINED[city.pid])

/** A town of the Xinjiang corps, named by its number. */
const CORPS_TOWN = { id: 659181, name: '181团' }

export const regions: readonly RegionRow[] = [
  ...rowsOf(areaList.province_list, () => 0),
  ...cities,
  ...Object.values(JOINED).map((city) => ({ ...city, pid: provinceOf(city.id) })),
  ...counties.filter((county) => !hasNoCity(county)),
  ...[...counties.filter(hasNoCity), CORPS_TOWN].flatMap(({ id, name }) => [
    { id, name, pid: provinceOf(id) },
    { id: id * 1000, name, pid: id },
  ]),
]

export const findRegion = (id: number) => regions.find((region) => region.id === id)
