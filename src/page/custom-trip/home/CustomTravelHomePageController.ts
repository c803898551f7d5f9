import { CUSTOM_ORDERS_TAB } from '@/app/jump/toCustomOrders'
import { eventBus } from '@/app/state/eventBus'
import { Controller } from '@/navigation/controller'

export class CustomTravelHomePageController extends Controller<'/home/jp/custom_travel/customTravelHome'> {
  tabIndex = this.entry.argument === CUSTOM_ORDERS_TAB ? CUSTOM_ORDERS_TAB : 0

  override onInit() {
    eventBus.on('ShowCustomOrders', () => {
      this.tabIndex = CUSTOM_ORDERS_TAB
    })
  }
}
