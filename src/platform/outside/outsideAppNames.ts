/** The other apps of a phone that we hand work to. The carrier's one-tap login counts as one. */
export const outsideAppNames = {
  wechat: '微信',
  qq: 'QQ',
  alipay: '支付宝',
  unionPay: '云闪付',
  amap: '高德地图',
  baiduMap: '百度地图',
  googleMap: '谷歌地图',
  appleMap: '苹果地图',
  oneTap: '本机号码认证',
} as const
