import { photo } from '../../../base/picture.ts'
import { authorAt, nth, seededRandom } from '../../../base/seededRandom.ts'
import type { ReviewSeed } from '../../../personal/review/index.ts'
import { visas } from './visas.ts'

const said = [
  '材料拍照上传就行，比预计早一天出签，带爸妈玩得很开心。',
  '照片背景不合格，专员当晚就提醒我重拍，没有耽误送签。',
  '第一次自己办签证，照着样图准备，一遍就过了。',
  '一家三口一起办的，孩子要交什么写得清清楚楚。',
  '赶上假期多等了两天，好在进度一直有人告知。',
  '自由职业没有在职证明，客服教我用流水代替，顺利出签。',
  '价格就是页面上的，没有再收别的钱，护照也是包邮寄回。',
  '申请表有几项不会填，打电话过去讲得很耐心。',
  '第二次在这里办了，省心。',
  '出签那天是周日，专员还是第一时间把电子签发给了我。',
  '爸妈不会用手机，我替他们全传完了，二十分钟。',
  '集体户口，以为很麻烦，客服发了个样本就解决了。',
  '比朋友自己跑领馆省了一天假。',
  '护照只剩七个月有效期，专员一开始就提醒我留意。',
  '孩子的出生证明要翻译，他们帮忙做了，没有加钱。',
  '在职证明的模板很好用，改个名字就能盖章。',
  '中间补了一次材料，说得很具体，没有来回折腾。',
  '签证页拍得清清楚楚发过来，名字和日期都核对过。',
  '父母退休了，交退休证就行，比想的简单。',
  '行程单和酒店单都有样例，照着填就好。',
  '本来担心拒签，结果比说好的还早两天。',
  '节前人多，专员提前说了会慢，心里有数。',
  '还在读书，交了在读证明和照片，一样顺利。',
]

const exchanges = [
  ['流水的余额要多少才够呀？', '我的是六万左右，供你参考。'],
  ['护照原件要寄过去吗？', '看签证类型，下单后专员会告诉你。'],
  ['白本护照也能办吗？', '可以的，我就是第一次出国。'],
] as const

const SCORES = [5, 5, 4.5, 5, 4]

function exchangeUnder(author: number, place: number): ReviewSeed['replies'] {
  const [question, answer] = nth(exchanges, place)
  const asked = { user_id: authorAt(author + 3), content: question }
  return [asked, { user_id: author, content: answer, ref: asked }]
}

/** The first visa has more reviews than a page holds, and one by the first account. */
export const seededVisaReviews = (): ReviewSeed[] =>
  visas
    .filter(({ isNew }) => !isNew)
    .flatMap(({ id, area }, rank) =>
      Array.from({ length: rank ? 1 + seededRandom(id, 'reviews', 4) : 23 }, (_, place) => {
        const user_id = !rank && place === 1 ? 1 : authorAt(id * 5 + place * 7)
        return {
          product_id: id,
          user_id,
          anonymous: place % 6 === 2,
          score: nth(SCORES, rank + place),
          content: nth(said, rank * 2 + place),
          assets: place % 4 ? [] : area.pictures.slice(-3).map(photo),
          daysAgo: 2 + (id % 5) + place * 9,
          likes: seededRandom(id + place * 300, 'likes', 26),
          replies: place % 3 && user_id !== 1 ? [] : exchangeUnder(user_id, id + place),
        }
      }),
    )
