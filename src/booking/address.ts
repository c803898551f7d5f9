import type { AddressRegion, DeliveryAddress, Region } from '@/service/api/address'

/** Province, city and district. */
export const regionsOf = (address: AddressRegion): Region[] => [
  { id: address.provinces_id ?? 0, name: address.provinces_name ?? '' },
  { id: address.areas_id ?? 0, name: address.areas_name ?? '' },
  { id: address.cities_id ?? 0, name: address.cities_name ?? '' },
]

export const regionText = (regions: readonly Region[], gap = ' '): string => regions.map(({ name }) => name).join(gap)

/** "浙江省 杭州市 西湖区 桂花巷 18 号"; `gap` stands between the three regions. */
export const addressText = (address: DeliveryAddress, gap = ' '): string =>
  `${regionText(regionsOf(address), gap)} ${address.details ?? ''}`

/** Who gets the parcel, and where. */
export const parcelLabel = (address: DeliveryAddress): string =>
  `${address.name} ${address.mobile} ${addressText(address, '')}`

export const isDefault = (address: DeliveryAddress): boolean => address.default === 1
