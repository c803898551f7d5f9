import { preferences } from '@/platform/storage/preferences'

const CHINESE = {
  appName: '沐程',
  tabName1: '首页',
  tabName2: '发现',
  tabName3: '商场',
  tabName4: '订单',
  tabName5: '我的',
  emptyStr: '暂无数据',
  loading: '加载中...',
  loadingStr: '加载中，稍等片刻',
  clickReload: '点击空白处重试',
  httpError: '请求错误',
  offline: '网络已断开，请检查网络',
  tryAgain: '没有收到结果，请检查网络后再试，不会重复提交',
  mayHaveWorked: '没有收到结果，但可能已经成功，请先查看',
  skip: '跳过',
  notFound: '页面错误',
  noMore: '到底啦~',
  cancel: '取消',
  searchHint: '输入目的地',
  search: '搜索',
  language: '语言',
  setting: '设置',
  more: '更多',
  hotDest: '热门目的地',
  hotType: '推荐玩法',
  youLike: '猜你喜欢',
  login: '登录',
}

const ENGLISH: typeof CHINESE = {
  appName: 'roamio',
  tabName1: 'Home',
  tabName2: 'Find',
  tabName3: 'Shop',
  tabName4: 'Order',
  tabName5: 'Me',
  emptyStr: 'No data',
  loading: 'loading',
  loadingStr: 'Loading, wait a moment',
  clickReload: 'Click on the blank space to try again',
  httpError: 'request error',
  offline: 'no connection, please check your network',
  tryAgain: 'no answer, please check your network and try again: nothing is done twice',
  mayHaveWorked: 'no answer, but it may have worked: please check first',
  skip: 'skip',
  notFound: 'not Found',
  noMore: 'no More',
  cancel: 'cancel',
  searchHint: 'input destination',
  search: 'search',
  language: 'language',
  setting: 'setting',
  more: 'more',
  hotDest: 'hot Dest',
  hotType: 'hot Type',
  youLike: 'you Like',
  login: 'login',
}

const TEXTS = { zh_CN: CHINESE, en_US: ENGLISH }

export type Locale = keyof typeof TEXTS

/** 0 for Chinese, any other number for English. */
export const language = preferences.getInteger('appLanguage') ?? 0

export const locale: Locale = language === 0 ? 'zh_CN' : 'en_US'

/** The text of that key in the user's language; an unknown key reads as itself. */
export function translate(key: string): string {
  const texts: Record<string, string> = TEXTS[locale]
  return texts[key] ?? key
}
