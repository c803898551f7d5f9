/*
 * Holds the questions that the robot can answer, with their answers as HTML, and the messages it
 * shows in four situations. Everything is derived once, at import, from the order of the entries
 * in one object: the position gives a question its id, and fixed slices choose which questions
 * appear where. A question therefore has the same id in every list.
 */
import type { CommonQuestion, SmartMessages } from '../../../../src/service/api/service-chat.ts'
import { SmartKey } from '../../../../src/service/chat/chatMessage.ts'
import type { Whole } from '../../../base/endpoint.ts'
import { picture } from '../../../base/picture.ts'

/**
 * The texts go in unescaped, so they may hold markup, as the link to the invoice page does. A
 * literal < or & would have to be written as an entity.
 */
const paragraphs = (...texts: string[]) => texts.map((text) => `<p>${text}</p>`).join('')
const list = (...items: string[]) => `<ul>${items.map((item) => `<li>${item}</li>`).join('')}</ul>`

/**
 * Each key becomes a heading and its text one paragraph below it, in the order written here, so
 * this gives eight headings in a single answer.
 */
const ADVICE_AT_SEA = {
  出发之前:
    '前一晚八点以前，司机会把车牌号和到达酒店的时间发给您，请保持手机畅通。出海当天早饭吃到七分饱就好，不要空腹，也不要喝酒或吃得太油腻。容易晕船的朋友请在上船前半小时服用晕船药，码头也有免费的药片和饮用水。护照原件留在酒店的保险箱里，手机里存一张照片就够了。',
  随身物品:
    '请把泳衣直接穿在里面，另带一套干衣服、一条浴巾、一双不怕水的凉鞋和少量现金。防晒霜请选对珊瑚无害的种类，下水前二十分钟涂好；长袖的防晒衣比任何防晒霜都管用。手机和相机放进防水袋，眼镜最好系上绳子。行李箱和贵重首饰请不要带上船，船上没有可以上锁的地方。',
  乘船途中:
    '上船以后请全程穿好救生衣，听从船员安排的座位。快艇的船头颠簸得最厉害，老人、孩子和腰背不好的朋友请坐在船尾。航行中不要站立走动，不要把手放在船舷外面，靠岸和两船并靠的时候尤其如此。觉得不舒服就望向远处的海平线，别低头看手机，并且马上告诉导游。',
  下水活动:
    '浮潜只在导游划定的范围内进行，至少两人结伴，不会游泳也可以参加，但救生衣不能脱。先在浅水处练习用呼吸管换气，面镜进水时抬头排掉即可。不要踩踏或触摸珊瑚，不要追逐海龟，不要给鱼喂食，贝壳和沙子也不能带走。海滩上插着红旗时表示有离岸流，任何人都不能下水。',
  不宜参加的人:
    '孕妇、一岁以下的婴儿，以及患有心脏病、高血压、哮喘、癫痫或者近期做过手术的朋友，不能乘坐快艇，也不能参加水下项目。六十五岁以上的长辈请在下单前告诉我们，我们会推荐更平稳的大船。参加过深潜的朋友，请至少间隔二十四小时再乘坐飞机。',
  天气变化:
    '每年五月到十月是雨季，阵雨来得快去得也快，一般不影响出海。遇到大风大浪，船长有权调整游览的顺序，或者改去更避风的海湾。海事部门通知停航时，我们会第一时间联系您，可以免费改期，也可以全额退款。已经出发以后因为天气取消的项目，按没有发生的费用退还。',
  遇到意外:
    '每条船上都有急救箱和受过训练的船员。被水母蜇到或者被礁石划伤，请立刻上船处理，不要用淡水冲洗，也不要用手揉搓。需要就医时导游会全程陪同，请保留好诊断证明和收费单据，回国以后凭这些材料申请保险理赔。和队伍走散了就留在原地，拨打凭证上的当地电话，我们随时有人接听。',
  返程以后:
    '回到码头后请按手环的颜色找到自己的车，司机会把您送回原来的酒店。下船前记得归还面镜和脚蹼，并检查座位下面有没有落下东西。晚上多喝水，晒红的地方先冷敷再涂芦荟胶。',
}

/**
 * The order matters: the first six questions appear with the welcome, and the seventh to ninth
 * when the service is busy. Inserting one further up shifts the ids of all that follow and pushes
 * others across these borders. The last three are in the full list only.
 */
const answers = {
  '订单怎么改期或退款？': `${paragraphs('打开订单，点“申请退款”即可，改期请联系人工客服。一日游按申请的时间收费：')}${list(
    '商家确认前：免费',
    '出发前 7 天及以上：免费',
    '出发前 3 至 6 天：扣除 20%',
    '出发前 1 至 2 天：扣除 50%',
  )}`,
  '一日游包含酒店接送吗？': paragraphs('芭东、卡塔、卡伦一带的酒店免费接送，司机会在前一晚 20:00 前和您约好时间。'),
  '儿童票按年龄还是身高算？': paragraphs('按出行当天的年龄算：未满 12 周岁选儿童价，满 12 周岁按成人价。'),
  '发票在哪里申请？': paragraphs(
    '行程结束后就可以开，机票和定制游也一样：<a href="/me/order/invoice">申请发票</a>',
    '电子发票会在 3 个工作日内发到您的邮箱。',
  ),
  '到了机场怎么找司机？': `${paragraphs('取完行李走到到达大厅，司机会举着写有您姓名的“沐程”接机牌等候。')}<p><img src="${picture('airport-hall')}" alt="到达大厅"></p>${paragraphs('航班延误不用担心，司机会按实际落地的时间来。')}`,
  '出海要注意些什么？': Object.entries(ADVICE_AT_SEA)
    .map(([heading, text]) => `<h4>${heading}</h4>${paragraphs(text)}`)
    .join(''),
  '退款多久能到账？': paragraphs('审核通过后原路退回，一般 1 至 3 个工作日到账，银行卡最长 7 个工作日。'),
  '订单多久能确认？': paragraphs('大多数订单在付款后 2 小时内确认，夜间的订单次日上午确认。未能确认的会全额退款。'),
  '订单超时取消了还能恢复吗？': paragraphs('不能恢复，重新下单即可。用掉的优惠券已经退回您的账户。'),
  '订单里的出行人填错了怎么办？': paragraphs('请在出发前联系人工客服更正。机票出票后改名可能需要重新购票。'),
  '一个订单可以用几张优惠券？': paragraphs('每个订单限用一张，下单时可以自己挑选。'),
  '下雨天还能出海吗？': paragraphs('小雨照常出发。海事部门通知停航时，可以免费改期或全额退款。'),
}

export const commonQuestions: CommonQuestion[] = Object.entries(answers).map(([title, content], index) => ({
  id: index + 1,
  title,
  content,
}))

/**
 * Exactly the six questions of the welcome and the three of the busy message, so a change to one
 * slice calls for a look at the others.
 */
export const mostCommonQuestions = commonQuestions.slice(0, 9)

/**
 * issue_linkage is 1 exactly for those messages that bring questions along, and 0 where the list
 * is empty.
 */
export const smartMessages: Whole<SmartMessages> = {
  [SmartKey.welcome]: {
    content: '您好，我是沐程小助手，想问点什么？',
    issue_linkage: 1,
    problems: commonQuestions.slice(0, 6),
    time: 0,
  },
  [SmartKey.noReply]: { content: '客服正在为您查询，请再稍等一会儿。', issue_linkage: 0, problems: [], time: 1 },
  [SmartKey.busy]: {
    content: '现在咨询的人比较多，您可以先留言，或者看看这些问题：',
    issue_linkage: 1,
    problems: commonQuestions.slice(6, 9),
    time: 0,
  },
  [SmartKey.offline]: {
    content: '客服暂时不在线。请留下您的问题，我们会在 9:30 至 22:30 之间回复。',
    issue_linkage: 0,
    problems: [],
    time: 0,
  },
}
