import { type Component, h, markRaw } from 'vue'
import type { PageSource } from '@/navigation/Entry'
import PlannedPage from './PlannedPage.vue'

interface Rules {
  /** Opens the login page instead while nobody is logged in. */
  readonly guarded?: true
  /** Only the app's own code opens it, never a link of the back end. */
  readonly internal?: true
  /** Few ever open it: its code isn't fetched ahead. */
  readonly rare?: true
}

export type Route = PageSource & Rules

const GUARDED: Rules = { guarded: true }
const INTERNAL: Rules = { internal: true }

/** A page whose code arrives when it is first opened, or ahead of that. */
function page(fetch: () => Promise<{ default: Component }>, rules: Rules = {}): Route {
  let ready: Component | null = null
  return {
    ...rules,
    get ready() {
      return ready
    },
    async load() {
      ready ??= markRaw((await fetch()).default)
      return ready
    },
  }
}

/** Holds the name of a page until the page itself is built. */
function planned(name: string, rules: Rules = {}): Route {
  const ready = markRaw(() => h(PlannedPage, { name }))
  return { ...rules, ready, load: () => Promise.resolve(ready) }
}

/** All pages by name. The names stand in links of the back end, so they must not change. */
export const routes: Readonly<Record<string, Route>> = {
  '/splash': page(() => import('@/page/splash/SplashPage.vue')),
  '/search': planned('SearchPage'),
  '/main': page(() => import('@/page/main/MainPage.vue')),
  '/main/main/home': page(() => import('@/page/home/NewHomePage.vue')),
  '/main/main/strategy': planned('StrategyPage'),
  '/main/main/me': page(() => import('@/page/me/MePage.vue')),
  '/destInfo': planned('DestInfoPage'),
  '/typeInfo': planned('TypePackageListPage'),
  '/packageInfo': planned('PackageInfoPage'),
  '/msg': planned('MsgPage', GUARDED),
  '/setting': planned('SettingPage'),
  '/setting/about': planned('AboutPage'),
  '/login': page(() => import('@/page/account/LoginQuick.vue')),
  '/loginByPhone': planned('LoginByPhone'),
  '/inputCode': planned('InputCode'),
  '/countryCode': planned('ChooseCountryCode'),
  '/reserve': planned('ReservePage', GUARDED),
  '/reserve/addUser': planned('AddUserPage'),
  '/reserveHousing': planned('ReserveHousingPage'),
  '/reserveConfirm': planned('ReserveConfirmPage'),
  '/reserve/userList': planned('UserListPage'),
  '/reserve/payOk': planned('PayOkPage'),
  '/reserve/transportationList': planned('TransportationListPage'),
  '/reserve/carInfo': planned('CarInfoPage'),
  '/reserve/orderList': planned('OrderListPage', GUARDED),
  '/reserve/editUser': planned('EditUserInfo'),
  '/me/myLike': planned('MyLikePage', GUARDED),
  '/me/myJourney': planned('JourneyPage', GUARDED),
  '/me/updatePhone': planned('UpdatePhone'),
  '/strategy/strategyInfo': planned('StrategyInfo'),
  '/strategy/strategyVideoSearch': planned('StrategyVideoSearchPage'),
  '/strategy/strategyVideoInfo': planned('NewStrategyVideoInfo'),
  '/trip/tripDays': planned('TripDays'),
  '/trip/tripInfo': planned('TripInfo'),
  '/order/packageRating': planned('PackageRating'),
  '/me/myRating': planned('NewMyRating', GUARDED),
  '/home/moreDest': planned('MoreDest'),
  '/me/myContact': planned('MyContact', GUARDED),
  '/me/emailBind': planned('EmailBind', GUARDED),
  '/me/phoneBind': planned('PhoneBind', GUARDED),
  '/me/phoneForceBind': planned('PhoneForceBind'),
  '/setPass': planned('SetPass', GUARDED),
  '/strategy/guideList': planned('GuideList'),
  '/home/newMap': planned('NewMap'),
  '/strategy/guideInfo': planned('GuideInfo'),
  '/strategy/guideVideoInfo': planned('GuideVideoInfo'),
  '/home/morePlay': planned('MorePlay'),
  '/home/transfer': planned('TransferPage'),
  '/home/ship': planned('ShipPage'),
  '/home/plane': planned('PlanePage'),
  '/home/transfer/info': planned('TransferInfo'),
  '/home/ship/info': planned('ShipInfo'),
  '/me/orderInfo': planned('OrderInfo'),
  '/me/coupon': planned('CouponPage', GUARDED),
  '/me/myCoupon': planned('MyCouponPage', GUARDED),
  '/home/hotel': planned('HotelPage', GUARDED),
  '/home/hotel/search': planned('HotelSearchPage'),
  '/home/hotel/result': planned('HotelSearchResultPage'),
  '/home/details': planned('HotelDetailsPage'),
  '/home/roomReservation': planned('RoomReservationPage'),
  '/home/interSelectRoom': planned('InterSelectRoomPage'),
  '/home/comment': planned('HotelCommentPage'),
  '/previewPage': planned('PreviewPage'),
  '/previewVideoPage': planned('PreviewVideoPage'),
  '/home/activity': planned('ActivityPage'),
  '/home/activity2': planned('Activity2Page', GUARDED),
  '/me/order/invoice': planned('InvoicePage'),
  '/me/order/invoice/record': planned('InvoiceRecordPage'),
  '/me/order/invoice/title': planned('InvoiceTitlePage'),
  '/me/order/invoice/order': planned('InvoiceOrderPage'),
  '/me/order/invoice/title/add': planned('AddInvoiceTitlePage'),
  '/me/order/invoice/apply': planned('InvoiceApplyPage'),
  '/me/points_draw/pointsDraw': planned('PointsDrawPage', GUARDED),
  '/me/points_draw/winningRecord': planned('WinningRecordPage'),
  '/me/points/center': planned('PointsCenterPage', GUARDED),
  '/me/integral/shopping': planned('PointsShoppingPage', GUARDED),
  '/me/task_center/taskCenter': planned('TaskCenterPage', GUARDED),
  '/home/jp/custom_travel/customTravelHome': planned('CustomTravelHomePage', GUARDED),
  '/home/jp/custom_travel/customTravelSubmit': planned('CustomTravelSubmitPage'),
  '/home/jp/custom_travel/submitSuccess': planned('SubmitSuccessPage'),
  '/home/jp/custom_travel/customTravelPlanDetail': planned('CustomTravelPlanDetailPage'),
  '/home/jp/custom_travel/customTravelOrderDetail': planned('CustomTravelOrderDetailPage'),
  '/kefu/manualCustomerService': planned('ManualCustomerServicePage', GUARDED),
  '/main/strategy/publish': planned('StrategyPublish', GUARDED),
  '/me/wallet': planned('MyWalletPage', GUARDED),
  '/me/wallet/withdraw_record': planned('WithDrawRecord', GUARDED),
  '/me/wallet/withdraw_apply': planned('WithDrawApply', GUARDED),
  '/main/share/ShareApp': planned('AppSharePage', GUARDED),
  '/me/my_main_page': planned('MyMainPage', GUARDED),
  '/me/other_main_page': planned('OtherMainPage', GUARDED),
  '/me/main/my/focus': planned('MyFocusPage', GUARDED),
  '/me/main/my/fans': planned('MyFansPage', GUARDED),
  '/me/main/other/focus': planned('OtherFocusPage', GUARDED),
  '/me/main/other/fans': planned('OtherFansPage', GUARDED),
  '/me/myActivity': planned('MyActivityPage', GUARDED),
  '/home/new_transfer/info': planned('NewTransferInfo'),
  '/home/new_ship/info': planned('NewShipInfo'),
  '/home/combo_package/combo_package_info': planned('ComboPackageInfoPage'),
  '/home/new_package/group_or_time_package/group_or_time_package_info': planned('GroupOrTimePackageInfoPage'),
  '/home/marketingMain': planned('MarketingMain'),
  '/home/marketingRedEnvelope': planned('MarketingRedEnvelope'),
  '/home/shopMain': planned('ShopMain'),
  '/home/shop/goodsInfo': planned('GoodsInfo'),
  '/home/shopList': planned('GoodsList'),
  '/home/shop/goodsOrderMain': planned('GoodsOrderMain'),
  '/home/shop/goodsOrderInfo': planned('GoodsOrderInfo'),
  '/home/visa': planned('VisaMainPage'),
  '/home/visa/packageList': planned('VisaPackageListPage'),
  '/home/visa/packageInfo': planned('VisaPackageInfoPage'),
  '/home/visa/materialInfo': planned('VisaMaterialInfoPage'),
  '/home/rankMain': planned('RankMain'),

  '/development': page(() => import('@/page/development/DevelopmentPage.vue'), { internal: true, rare: true }),
  '/OnlyHtmlStringPage': page(() => import('@/page/account/OnlyHtmlStringPage.vue'), INTERNAL),
  '/BigImagePage': planned('BigImagePage', INTERNAL),
  '/BigImageVideoPage': planned('BigImageVideoPage', INTERNAL),
  '/PointsDeliveryAddress': planned('PointsDeliveryAddress', INTERNAL),
}

export const notFound = page(() => import('./NotFoundPage.vue'))
