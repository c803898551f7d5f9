import { FOLLOWS_UP, WITH_TOKEN, WRITES } from '../connection/BaseService'
import { main } from '../connection/main'
import type { Paged } from './common'

/** The keys are off by one level: `areas` is the city and `cities` the district. */
export interface AddressRegion {
  provinces_id: number
  provinces_name: string
  areas_id: number
  areas_name: string
  cities_id: number
  cities_name: string
}

export interface DeliveryAddress extends AddressRegion {
  id: number
  name: string
  mobile: string
  details: string
  /** 1: the default address. */
  default: number
}

export const getDeliveryAddressList = () => main.get<Paged<DeliveryAddress>>('/address/list', {}, WITH_TOKEN)

export const getAddressDetails = (parameters: { id: number }) =>
  main.get<DeliveryAddress>('/address/details', parameters, WITH_TOKEN)

export type AddressForm = {
  name: string
  mobile: string
  default: boolean
  provinces_id: number
  /** The city. */
  areas_id: number
  /** The district. */
  cities_id: number
  details: string
}

export const createDeliveryAddress = (form: AddressForm) =>
  main.post('/address/create', { ...form, default: Number(form.default) }, WRITES)

export const updateDeliveryAddress = (form: AddressForm & { id: number }) =>
  main.post('/address/update', { ...form, default: Number(form.default) }, WRITES)

export const deleteAddress = (parameters: { id: number }) => main.get('/address/delete', parameters, FOLLOWS_UP)

export const setDefaultAddress = (parameters: { id: number }) => main.get('/address/switch_default', parameters, WRITES)

export interface Region {
  id: number
  name: string
}

/** The regions directly within the one with the id `pid`; 0 for the provinces. */
export const getRegionList = (parameters: { pid: number }) =>
  main.get<Region[]>('/regions/list', parameters, WITH_TOKEN)

/** Finds the region of a place by its names; `cities_name` is that of the district. */
export const getRegionOrientation = (parameters: { province_name: string; cities_name: string }) =>
  main.get<AddressRegion>('/regions/orientation', parameters, WITH_TOKEN)
