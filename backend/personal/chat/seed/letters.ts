/*
 * Provides the words of seeded users: the conversations that the first account starts with, and
 * the replies given later to new letters. Each exchange lists its lines from the oldest to the
 * newest, and seedLetters turns them into messages, working out time and status by counting back
 * from the last line. Times are relative to now, so the conversations look recent whenever they
 * are made. answerToLetter is independent of this and chooses a reply from the type of a letter
 * and a count.
 */
import { type ChatMessage, ChatType, Delivery, Party } from '../../../../src/service/chat/chatMessage.ts'
import { NoticeSubject } from '../../../../src/service/model/kinds.ts'
import { photo } from '../../../base/picture.ts'
import { findPreview } from '../../../base/previews.ts'
import { HOUR, MINUTE, now } from '../../../base/time.ts'

type Said = Pick<ChatMessage, 'type' | 'content'>
/**
 * A plain string stands for a text message; pictures and product cards bring their own type.
 */
type Line = readonly [by: 'me' | 'they', said: string | Said]

const shot = (name: Parameters<typeof photo>[0]): Said => ({ type: ChatType.picture, content: photo(name) })

/**
 * The content of a product card is JSON. The preview is spread last, so its fields would win over
 * id and type if they had the same names.
 */
function tourCard(id: number): Said {
  return { type: ChatType.product, content: JSON.stringify({ id, type: 1, ...findPreview(NoticeSubject.tour, id) }) }
}

interface Exchange {
  readonly peer: number
  /** How long ago the last letter was sent. */
  readonly hoursAgo: number
  /**
   * How many letters at the end are unread, whoever wrote them. It should not exceed the closing
   * run of "they" lines, or one's own letter would count as unread by the peer.
   */
  readonly unread?: number
  readonly lines: readonly Line[]
}

/** Fans who have asked one thing, and what they were told. */
const questions: readonly (readonly [question: string, answer?: string])[] = [
  ['请问攀牙湾那篇里的长尾船是在哪个码头上的？', '奥波码头，早上八点那班人最少'],
  ['十一月去普吉还会下雨吗', '偶尔一阵，下完就晴，不影响出海'],
  ['照片是用什么拍的呀，颜色好舒服'],
  ['带六岁的孩子，皮皮岛和珊瑚岛选哪个？', '珊瑚岛吧，船程只有二十分钟'],
  ['照着你的路线走了一遍，特地来说声谢谢！'],
  ['老城那家咖啡馆周一开门吗', '周一休息，别跑空啦'],
  ['一个人去清迈住哪一片比较方便？', '宁曼路附近，晚上也热闹'],
  ['晕船药是上船前多久吃', '提前半小时，坐船尾会好很多'],
  ['同在广州，下次出发可以拼个车去机场'],
  ['落地签排队久不久？', '我那次二十分钟，表格提前填好更快'],
  ['浮潜面镜有近视款可以租吗', '有的，订的时候备注度数就行'],
  ['你那顶草帽太好看了，求个店名'],
  ['换泰铢在机场还是市区划算', '机场先换一点，剩下的去市区'],
  ['水灯节的位置要提前多久订？', '至少一个月，河边的最先没'],
  ['催更！斯米兰那篇什么时候写'],
  ['卡塔和卡伦哪个海滩安静些', '卡伦，沙子踩上去还会响'],
]

/** A whole evening about one hike: so many letters that a phone on which none are stored has to load them in parts. */
const hike: readonly Line[] = [
  ['me', '周哥，看了你因他农山那篇，想自己走一趟'],
  ['they', '好啊，打算什么时候去？'],
  ['me', '元旦前后，在清迈待五天'],
  ['they', '那时候最舒服，山上早晚只有几度，别穿少了'],
  ['me', '羽绒服要带吗？'],
  ['they', '薄的一件就够，走起来就热了'],
  ['me', '需要请向导吗'],
  ['they', '要，保护区规定必须有本地向导才能进步道'],
  ['me', '在哪里请？'],
  ['they', '步道口就有，一队一位，不用提前约'],
  ['me', '全程多长？我平时也就爬爬白云山'],
  ['they', '三公里左右，两个多小时，你没问题'],
  ['me', '那就放心了'],
  ['they', '前半段在云雾林里，地上湿，鞋底要抓地'],
  ['me', '徒步鞋有，去年武功山穿过'],
  ['they', shot('tea-hills-mist')],
  ['they', '出林子以后就是这样，云在脚下'],
  ['me', '太美了！这是几点拍的？'],
  ['they', '早上七点半，再晚云就散了'],
  ['me', '那从城里几点出发？'],
  ['they', '四点半。包车两个小时，路上可以接着睡'],
  ['me', '四点半……行吧'],
  ['they', '值得的。下山顺路去看双塔，再吃个苗族市场'],
  ['me', '市场有什么好吃的？'],
  ['they', '烤糯米饼，还有草莓，一月正当季'],
  ['me', '草莓！本来只想爬山的'],
  ['they', '瀑布也别漏了，回程路边就是'],
  ['me', '一天走得完吗？'],
  ['they', '走得完，下午四点能回到古城'],
  ['me', '司机你有推荐的吗'],
  ['they', '直接在平台上包一天车就行，我每次都这样'],
  ['me', '好嘞，今晚就订'],
  ['they', '到了发张照片给我看看云海'],
  ['me', '一定！谢谢周哥'],
]

/**
 * The fans have consecutive ids in the order of the questions: with 16 questions, 301 to 316. Each
 * needs a seeded account.
 */
const FIRST_FAN = 301

/**
 * A function, so the previews for product cards are looked up when the letters are made and not at
 * import. Each peer may appear only once, since the marks are built from the peer and the
 * position.
 */
const exchanges = (): readonly Exchange[] => [
  {
    peer: 2,
    hoursAgo: 0.2,
    unread: 2,
    lines: [
      ['me', '阿杉，你上次说的那个能钻海蚀洞的一日游是哪一个？'],
      ['they', '就是这个，我报的早班'],
      ['they', tourCard(1)],
      ['me', '收到！长尾船会不会很颠？'],
      ['they', shot('sea-cave-longtail')],
      ['they', '湾里几乎没有浪，进洞要躺平，记得带防水袋'],
    ],
  },
  {
    peer: 4,
    hoursAgo: 3,
    unread: 1,
    lines: [
      ['me', '阿浪，斯米兰这周能见度怎么样？'],
      ['they', '二十五米往上，今天还遇到它了'],
      ['they', shot('coral-garden-turtle')],
    ],
  },
  {
    peer: 3,
    hoursAgo: 9,
    lines: [
      ['they', '三月一起去甲米吗？我假已经请好了'],
      ['me', '去！今晚我把机票看一下'],
    ],
  },
  { peer: 5, hoursAgo: 27, lines: [['they', '广州飞普吉选右边靠窗，降落前能看到攀牙湾。']] },
  { peer: 7, hoursAgo: 31, lines: [['they', '借用了你水灯节的路线，已注明出处，谢谢～']] },
  {
    peer: 9,
    hoursAgo: 40,
    lines: [
      ['me', '周末夜市那家烤鱼还在吗'],
      ['they', '还在，搬到钟楼对面了，七点前去不用排队'],
    ],
  },
  ...questions.map(([question, answer], index): Exchange => {
    // Without an answer the fan's question is the last line; it still counts as read, because
    // unread is not set.
    const answered: Line[] = answer ? [['me', answer]] : []
    // The fans' letters lie six hours apart, from 46 to 136 hours ago, and so between the friends'
    // letters and the hike.
    return { peer: FIRST_FAN + index, hoursAgo: 46 + index * 6, lines: [['they', question], ...answered] }
  }),
  { peer: 8, hoursAgo: 17 * 24, lines: hike },
]

/**
 * The same account as FIRST_TRAVELLER in the module that sends letters; the two have to agree.
 */
const ME = 1

/** All seeded letters: those between the account that people log in with and others. */
export const seedLetters = (): ChatMessage[] =>
  exchanges().flatMap(({ peer, hoursAgo, unread = 0, lines }) =>
    lines.map(([by, said], index) => {
      // The number of lines after this one. For peer 2, the last of six lines was sent 12 minutes
      // ago and the first 15 minutes before that; with two unread, the lines with 1 and 0 after
      // them stay at "sent".
      const following = lines.length - 1 - index
      return {
        ...(typeof said === 'string' ? { type: ChatType.text, content: said } : said),
        mark: `letter-${peer}-${index}`,
        time: now() - hoursAgo * HOUR - following * 3 * MINUTE,
        status: following < unread ? Delivery.sent : Delivery.read,
        from_type: Party.user,
        from_id: by === 'me' ? ME : peer,
        to_type: Party.user,
        to_id: by === 'me' ? peer : ME,
      }
    }),
  )

/**
 * Given in this order, so the first one has to suit as an opening.
 */
const answers = [
  '你好呀，刚看到消息～想问什么尽管说',
  '我是上个月去的，早上出发人少，光线也最好',
  '防晒和防水袋一定要带，别的到了再买都来得及',
  '等我翻翻当时的记录，晚点告诉你',
  '玩得开心，回来记得发攻略！',
]

/** A seeded user's reply. `written` counts their earlier letters to that person. */
export function answerToLetter({ type }: Said, written: number): string {
  // With five answers, counts 0 and 5 both give the first. A picture always gets the same reply,
  // which still moves the count on. The empty text only satisfies the type, as the remainder is
  // always a valid index.
  return type === ChatType.picture ? '这张真好看，是在哪儿拍的？' : (answers[written % answers.length] ?? '')
}
