// How the seeded account gets to the pages that need an argument.

/** @typedef {import('./walk.js').Way} Way */

const PICTURES = ['/picture/maldives.webp', '/picture/start-advert-whale.webp']
const VIDEO = '/video/jungle-fall.mp4'
const DAY = /\d{4}-\d\d-\d\d/
const FLIGHT_ORDER = { type: 5, order_id: '8800215001' }

/** @type {Way} */
export const TO_HOTELS = ['/home/hotel', undefined, '国内·港澳台', '搜索酒店']

/** @type {Way} */
export const LETTERS = ['/PrivateLetterPage', { otherUserInfo: { id: 2, nickname: '阿杉慢慢走' }, canSend: true }]

/** @type {Way[]} */
export const ways = [
  ['/development', 'longList'],
  ['/OnlyHtmlStringPage', '用户协议'],
  ['/previewPage', { urls: PICTURES }],
  ['/previewVideoPage', [{ kind: 2, url: VIDEO }]],
  ['/BigImagePage', { imgList: PICTURES, url: PICTURES[0] }],
  ['/BigImageAndVideo', { imgList: [...PICTURES, VIDEO], url: VIDEO }],
  ['/BigImageVideoPage', { imgList: PICTURES, videoList: [VIDEO], url: VIDEO, isVideo: true }],
  ['/FileNetImageAndVideoBanner', { items: [{ url: VIDEO, isVideo: true }], start: 0 }],
  ['/Face2FacePage', 'https://example.com/invite'],
  ['/inputCode', '13800138000'],
  ['/NewPhone', { token: 'expired' }],
  ['/NewPhoneVerify', { token: 'expired', phone: '13900002222' }],
  ['/EditAvatar', { avatar: PICTURES[0], saveDirectly: true }],

  ['/packageInfo', 1, DAY, '立即预定'],
  ['/typeInfo', 1],
  ['/me/orderInfo', { type: 1, order_id: '8800211001' }, '去支付', '微信支付'],
  ['/me/orderInfo', { type: 1, order_id: '8800211003' }, '申请退款'],
  ['/me/orderInfo', { type: 1, order_id: '8800211014' }, /评价/],

  [...TO_HOTELS, /\d星 ?\(/, /报价/, /^订/],
  ['/home/hotel', undefined, '试试搜索酒店/地标/关键词'],
  ['/home/comment', 1],
  ['/home/interSelectRoom', { roomList: [{ id: 1, people: { adult: 1, ageList: [] } }], maxPeople: 3, maxRoom: 3 }],

  ['/home/plane', undefined, '往返', '搜索机票', /含税总价/, /含税总价/],
  ['/PlaneOrderInfo', FLIGHT_ORDER, '退款/退票', /^我知道了$/],
  ['/PlaneOrderInfo', FLIGHT_ORDER, '改签', /^我知道了$/],

  ['/home/visa/packageList', 1],
  ['/home/visa/packageInfo', { id: 1 }, '立即预定'],
  ['/VisaOrderInfo', { type: 9, order_id: '8800219003' }, '上传材料', '白底证件照'],

  ['/home/ship/info', 101],
  ['/home/transfer/info', 1, '立即购买', /^七座商务车$/, /^接机$/, /^不限品牌$/, DAY, /^立即购买$/],
  ['/home/new_transfer/info', { id: 102, promotion_type: 2 }],
  ['/home/new_ship/info', { id: 103, promotion_type: 3 }, '立即预定', DAY, /^立即购买$/],
  ['/home/combo_package/combo_package_info', { id: 2 }, '立即预定', DAY, '立即预定'],
  ['/home/new_package/group_or_time_package/group_or_time_package_info', { id: 2, type: 2 }, DAY, '立即预定'],
  ['/home/marketingRedEnvelope', 1],
  ['/home/activity', 1],
  ['/ActivityRule', '<p>每人每天可抽奖一次。</p>'],

  ['/home/jp/custom_travel/customTravelPlanDetail', { id: 15, status: 2 }],
  ['/home/jp/custom_travel/customTravelOrderDetail', 1],
  ['/ReturnMoneyPage', 2],

  ['/destInfo', 5],
  ['/DestComment', { id: 5 }],
  ['/home/newMap', undefined, '搜索'],
  ['/trip/tripDays', '8800211006'],

  ['/home/shopList', 1],
  ['/home/shop/goodsInfo', 16, '立即购买', /^8 张$/, /^立即购买$/],
  ['/BigGoodsImg', { pictures: PICTURES.map((url) => ({ url, caption: '海盐蓝' })), url: PICTURES[0] }],
  ['/home/shop/goodsOrderInfo', '8800217003', '申请退款'],
  ['/PointsGoodsDetailsPage', 16],
  ['/PointsRulePage', 1],

  ['/me/my_main_page', 1],
  ['/me/other_main_page', 2],
  ['/me/main/my/focus', 1],
  ['/me/main/my/fans', 1],
  ['/me/main/other/focus', 2],
  ['/me/main/other/fans', 2],
  ['/NoticeList', 6],
  ['/MessageActivityDetail', { id: 1, title: '水灯节早鸟开抢', content: '<p>清迈水灯节夜游开放预订。</p>' }],
  ['/MessageReportDetail', { id: 701, title: '举报已处理', type: 2, info: { describe: '在评论区发广告' } }],
  LETTERS,

  ['/ShipCommentList', { id: 101 }],
  ['/TransferCommentList', { id: 1 }],
  ['/VisaCommentList', { id: 1 }],
  ['/GoodsCommentList', { id: 1 }],
  ['/DestCommentList', { id: 5 }],
  ['/strategy/strategyInfo', 6],
  ['/strategy/strategyVideoInfo', 23],
  ['/NewStrategyVideoInfo', 23],
  ['/strategy/guideList', 1],
  ['/strategy/guideInfo', 1],
  ['/strategy/guideVideoInfo', 306],
  ['/OtherSearch', 5],
  ['/SearchInfoPage', '普吉'],
  ['/VideoSearchInfoPage', { word: '海', notes: 'all' }],

  ['/me/order/invoice/order', undefined, '全选', '去开票'],
  ['/InvoiceIncludeOrderPage', [1014]],
  ['/InvoiceDetailsPage', 1],
  ['/InvoiceReapplyPage', 1],

  ['/reserve', 46, '添加出行人', '林小满', '下一步', '交通服务', '四驱越野车', /5座SUV/],
  ['/reserve', 46, '添加出行人', '林小满', '下一步', /客栈/],
  ['/reserve', 46, '添加出行人', '林小满', '下一步', '下一步'],
]
