import { parcelLabel } from '../../../src/booking/address.ts'
import type { DeliveryAddress } from '../../../src/service/api/address.ts'
import type * as api from '../../../src/service/MainService.ts'
import { StringUtil } from '../../../src/util/text.ts'
import { keepOneDefault, ofAccount } from '../../base/belongings.ts'
import { type AnswerTo, type Call, type Endpoints, refuse } from '../../base/endpoint.ts'
import type { Account } from '../../base/people.ts'
import { findRegion } from '../../base/regions.ts'
import { mustBeShown, refuseChanged } from '../../base/shown.ts'
import { type KeptAddress, seededAddresses } from './seed/addresses.ts'

export const addresses = ofAccount<KeptAddress>('addresses', seededAddresses)

/** Somebody else's address is as unknown as a deleted one. */
const ownAddress = (account: Account, id: number): KeptAddress =>
  addresses.first({ id, user_id: account.id }) ?? refuseChanged('收货地址不存在')

const regionOf = (id: number) => findRegion(id) ?? refuse('所在地区有误')

/** An address with the names of its regions, as the app gets it and as orders keep it. */
export function addressRecord({ id, name, mobile, district_id, details, is_default }: KeptAddress): DeliveryAddress {
  const district = regionOf(district_id)
  const city = regionOf(district.pid)
  const province = regionOf(city.pid)
  return {
    id,
    name,
    mobile,
    details,
    default: Number(is_default),
    provinces_id: province.id,
    provinces_name: province.name,
    areas_id: city.id,
    areas_name: city.name,
    cities_id: district.id,
    cities_name: district.name,
  }
}

/** Where a request wants a parcel sent. */
export function readDestination(call: Call): KeptAddress {
  const address = ownAddress(call.account, call.number('address_id'))
  mustBeShown(call, 'shown_address', parcelLabel(addressRecord(address)), '收货地址已在别处修改')
  return address
}

function readAddress({ account, number, text }: Call): Omit<KeptAddress, 'id'> {
  const [district, city] = [regionOf(number('cities_id')), regionOf(number('areas_id'))]
  if (district.pid !== city.id || city.pid !== regionOf(number('provinces_id')).id) refuse('所在地区有误')
  return {
    user_id: account.id,
    name: text('name'),
    mobile: StringUtil.isPhone(text('mobile')) ? text('mobile') : refuse('请输入正确的大陆手机号'),
    district_id: district.id,
    details: text('details'),
    is_default: number('default', 0) === 1,
  }
}

const askedFor = ({ account, number }: Call) => ownAddress(account, number('id'))

type FindKept = (account: Account, id: number) => KeptAddress | undefined

const keepers: FindKept[] = []

/**
 * Parcels keep a copy of the address that they went to. If the app asks for an address that isn't in the address book,
 * `find` looks for such a copy.
 */
export function keepsAddresses(find: FindKept): void {
  keepers.push(find)
}

const onCorrection: ((address: KeptAddress) => void)[] = []

/** Runs when somebody corrects an address: parcels that haven't been sent yet go to the corrected one. */
export function onAddressCorrected(callback: (address: KeptAddress) => void): void {
  onCorrection.push(callback)
}

function correct(address: KeptAddress, values: Omit<KeptAddress, 'id'>): KeptAddress {
  const corrected = addresses.change(address, values)
  for (const callback of onCorrection) callback(corrected)
  return corrected
}

export const endpoints: Endpoints = {
  'GET /address/list': ({ account }): AnswerTo<typeof api.getDeliveryAddressList> => {
    const result = addresses.list({ user_id: account.id }).map(addressRecord)
    return { result, total: result.length }
  },

  'GET /address/details': (call): AnswerTo<typeof api.getAddressDetails> => {
    const id = call.number('id')
    const kept = addresses.find(id) ? undefined : keepers.map((find) => find(call.account, id)).find(Boolean)
    return addressRecord(kept ?? askedFor(call))
  },

  'POST /address/create': (call) => keepOneDefault(addresses, addresses.add(readAddress(call))),

  'POST /address/update': (call) => keepOneDefault(addresses, correct(askedFor(call), readAddress(call))),

  'GET /address/delete': (call) => addresses.remove(askedFor(call)),

  'GET /address/switch_default': (call) =>
    keepOneDefault(addresses, addresses.change(askedFor(call), { is_default: true })),
}
