import { type Component, h } from 'vue'
import { ProductType } from '@/service/model/kinds'
import AppPicture from '@/ui/picture/AppPicture.vue'
import AirplaneIcon from '~icons/fluent-emoji-flat/airplane'
import IslandIcon from '~icons/fluent-emoji-flat/desert-island'
import HotelIcon from '~icons/fluent-emoji-flat/hotel'
import LuggageIcon from '~icons/fluent-emoji-flat/luggage'
import ShipIcon from '~icons/fluent-emoji-flat/passenger-ship'
import BagsIcon from '~icons/fluent-emoji-flat/shopping-bags'
import TaxiIcon from '~icons/fluent-emoji-flat/taxi'

/** What lists of orders call each product. The icons are as large as the words around them. */
export const products: readonly { type: ProductType; name: string; icon: Component }[] = [
  { type: ProductType.tour, name: '套餐', icon: IslandIcon },
  { type: ProductType.transfer, name: '接送机', icon: TaxiIcon },
  { type: ProductType.ferry, name: '包船', icon: ShipIcon },
  { type: ProductType.hotel, name: '酒店', icon: HotelIcon },
  { type: ProductType.flight, name: '机票', icon: AirplaneIcon },
  { type: ProductType.customTrip, name: '定制游', icon: LuggageIcon },
  { type: ProductType.goods, name: '商品', icon: BagsIcon },
  { type: ProductType.visa, name: '签证', icon: () => h(AppPicture, { name: 'order/order_qz', class: 'size-[1em]' }) },
]

export const productOf = (type: ProductType | undefined) => products.find((product) => product.type === type)
