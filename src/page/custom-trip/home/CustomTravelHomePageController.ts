import { watch } from 'vue'
import { CUSTOM_ORDERS_TAB, customOrdersWanted } from '@/app/jump/toOrders'
import { Controller } from '@/navigation/controller'

export class CustomTravelHomePageController extends Controller<'/home/jp/custom_travel/customTravelHome'> {
  tabIndex = this.entry.argument === CUSTOM_ORDERS_TAB ? CUSTOM_ORDERS_TAB : 0

  override onInit() {
    watch(customOrdersWanted, () => {
      this.tabIndex = CUSTOM_ORDERS_TAB
    })
  }
}
