/** What people type, and what products and notes say for it. */
const sayings: [typed: string, said: string][] = [
  ['儿童 孩子 小孩 宝宝 带娃 家庭 全家', '亲子'],
  ['海边 大海 看海', '海岛 海滩 沙滩'],
  ['出海 坐船', '跳岛 船'],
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
  ['情侣', '蜜月'],
  ['一日游', '一日'],
  ['半日游', '半日'],
  ['跟团', '小团'],
  ['包车', '轿车'],
  ['国内', '中国'],
  ['欧洲', '希腊 挪威 荷兰'],
  ['北海道', '登别'],
]

const said = new Map(
  sayings.flatMap(([typed, said]) => typed.split(' ').map((word) => [word, said.split(' ')] as const)),
)

/** Whether a word, or another one for the same, stands anywhere in one of the texts, in capitals or not. */
export function mentions(word: string, texts: readonly string[]): boolean {
  const wanted = [word.toLowerCase(), ...(said.get(word) ?? [])]
  return texts.some((text) => wanted.some((one) => text.toLowerCase().includes(one)))
}
