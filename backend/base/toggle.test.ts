import { expect, test } from 'vitest'
import { MessageCategory } from '../../src/service/model/kinds.ts'
import { logIn } from '../testing.ts'

const [one, other] = [await logIn(), await logIn()]

test('two phones that want the same get the same; an app that names no state gets the other one', async () => {
  const isLiked = async () => (await one.get('/strategy/info?id=15')).data.is_star
  for (const is_on of [true, false]) {
    const answers = [one, other].map((phone) => phone.get(`/strategy/star?id=15&is_on=${is_on}`))
    expect(await Promise.all(answers)).toMatchObject([{ code: 20000 }, { code: 20000 }])
    expect(await isLiked()).toBe(is_on)
  }
  await one.get('/strategy/star?id=15')
  expect(await isLiked()).toBe(true)
})

test('a reminder that is on, though the back end keeps the ones that are off', async () => {
  const sub_type = MessageCategory.comment
  const isOn = async () =>
    (await one.get('/msg/remind_list')).data.find((row: { sub_type: number }) => row.sub_type === sub_type).is_remind
  for (const is_on of [false, false, true, true]) {
    await one.post('/msg/msg_remind', { sub_type, is_on })
    expect(await isOn()).toBe(is_on)
  }
})
