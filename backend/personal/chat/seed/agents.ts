import { type ChatMessage, ChatType } from '../../../../src/service/chat/chatMessage.ts'

const BY_TYPE: Partial<Record<ChatType, string>> = {
  [ChatType.picture]: '图片收到了，我这就帮您核对。',
  [ChatType.product]: '这个产品我看到了。您打算哪天出发、几位出行？我帮您查余位。',
}

const BY_WORD: [RegExp, string][] = [
  [/谢/, '不客气，祝您旅途愉快！'],
  [/退|改期|取消/, '可以的。请把订单号发给我，我帮您看看现在退改是否收费。'],
  [/接|几点|集合/, '早上 7:30 到酒店大堂接您，司机前一晚会先和您联系。'],
  [/发票/, '行程结束后就可以开。点下面的“常见问题”，“发票在哪里申请？”会带您过去。'],
  [/你好|您好|在吗/, '您好，我在的，请讲～'],
]

/** The reply that an agent gives by themselves, if nobody writes in their place on the operator's page. */
export const answerOfAgent = ({ type, content }: Pick<ChatMessage, 'type' | 'content'>): string =>
  BY_TYPE[type] ?? BY_WORD.find(([word]) => word.test(content))?.[1] ?? '收到，我向当地确认一下，有结果马上回复您。'
