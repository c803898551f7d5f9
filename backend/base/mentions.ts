/** What people type, and what products and notes say for it. */
const sayings: [typed: string, said: string][] = [
  ['儿童 孩子 小孩 宝宝 带娃 家庭 全家', '亲子'],
  ['海边 大海 看海', '海岛 海滩 沙滩'],
  ['出海 坐船', '跳岛 船'],
  ['邮轮 游轮', '游艇 帆船'],
  ['接送机', '接机'],
  ['接机 送机', '接送机'],
  ['住宿 民宿 度假', '酒店'],
  ['吃饭 海鲜 餐厅', '美食'],
  ['购物 逛街', '市场 夜市'],
  ['爬山 登山', '徒步'],
  ['森林', '雨林'],
  ['动物', '大象 海龟 骆驼'],
  ['历史 文化 古镇 老街', '古城 老城'],
  ['寺庙', '金塔'],
  ['拍照', '摄影'],
  ['夕阳', '日落'],
  ['泡汤', '温泉'],
  ['看雪 滑雪', '雪'],
  ['赏花', '樱花 郁金香'],
  ['情侣 蜜月', '蜜月 水上屋 白房子 泳池酒店'],
  ['跟团', '小团'],
  ['包车 租车', '轿车'],
  ['国内', '中国'],
  ['出境 出国 国外', '泰国 日本 印度尼西亚 马尔代夫 越南 菲律宾 希腊 土耳其 挪威 荷兰 新西兰'],
  ['东南亚', '泰国 印度尼西亚 越南 菲律宾'],
  ['欧洲', '希腊 挪威 荷兰'],
  ['印尼', '印度尼西亚'],
  ['东京 大阪 富士山', '日本'],
  ['北海道', '登别'],
  ['芭提雅', '曼谷'],
  ['马代', '马尔代夫'],
]

const said = new Map(
  sayings.flatMap(([typed, said]) => typed.split(' ').map((word) => [word, said.split(' ')] as const)),
)

/** What all tours and notes are. */
const ANYWAY = /(旅游|旅行|自由行|自助游|必去|景点|攻略|(?<=..)游){1,4}$/

const INSIDE_LATIN_WORD = /^[a-z]{2}$/

/**
 * Whether texts have all that somebody typed, in capitals or not: as it stands, in other words that mean the same, or
 * one word here and the next there. Chinese needs no spaces, and some write them around numbers.
 */
export function mentions(typed: string, texts: readonly string[]): boolean {
  const all = texts.join('\n').toLowerCase().replaceAll(' ', '')
  const hasWord = (word: string) => [word, ...(said.get(word) ?? [])].some((one) => all.includes(one))
  function hasAll(words: string): boolean {
    if (hasWord(words)) return true
    for (let end = words.length - 2; end >= 2; end--) {
      if (INSIDE_LATIN_WORD.test(words.slice(end - 1, end + 1))) continue
      if (hasWord(words.slice(0, end))) return hasAll(words.slice(end))
    }
    return false
  }
  return typed
    .toLowerCase()
    .split(/\s+/)
    .every((words) => hasAll(words.replace(ANYWAY, '')))
}
