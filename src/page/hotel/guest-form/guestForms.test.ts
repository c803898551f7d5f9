import { expect, test, vi } from 'vitest'
import { currentToast } from '@/app/feedback/ToastUtil'
import { loginOut, session } from '@/service/connection/session'
import { DomesticGuests, InternationalGuests } from './guestForms'
import { savedGuests } from './savedGuests'

vi.mock('@/service/connection/app', () => ({ app: { loggedOut() {} } }))

const people = (adult: number, ...ageList: number[]) => ({ adult, ageList })
const room = (id: number, adult: number, ...ageList: number[]) => ({ id, people: people(adult, ...ageList) })

function saved(name: string) {
  const [firstName = '', lastName = ''] = name.split(' ')
  return { id: name, isInter: true, name, firstName, lastName, phone: null, emil: null }
}

const guestsOf = (form: InternationalGuests) => form.rooms.flatMap(({ guests }) => guests)

function name(form: InternationalGuests, ...names: string[]) {
  for (const [place, guest] of guestsOf(form).entries()) form.fillIn(guest, saved(names[place] ?? ''))
}

test('at home the first character is the surname, and commas shift no field', () => {
  const form = new DomesticGuests()
  form.setRoomCount(4)
  form.nameList = ['𠮷田,茂', '欧阳修', '王', ',']
  expect(form.check()).toBe('亲 请填写入住人名字!')
  form.setRoomCount(3)
  const refusals = ['', '61230046', '+85261230046', '前台转小王'].map((phone) => Object.assign(form, { phone }).check())
  expect(refusals).toEqual(['亲 请填写联系电话哦!', '请在手机号前加上区号，如+852', undefined, undefined])
  expect(form.orderFields).toMatchObject({
    guest_list: ['1,𠮷,田茂,1', '2,欧,阳修,1', '3,王,,1'],
    contact_firstname: '𠮷',
    contact_lastname: '田茂',
    contact_email: '',
  })
})

test('abroad the given name comes first, children are marked, and an address is needed', () => {
  const form = new InternationalGuests(people(2, 5))
  name(form, 'ZHANG SAN', 'LI SI', 'WANG WU')
  form.phone = '138'
  expect(form.occupancy).toEqual([{ nums: '2,1', ages: '5' }])
  expect(form.orderFields.guest_list).toEqual(['1,SAN,ZHANG,1', '1,SI,LI,1', '1,WU,WANG,0'])
  const refusals = ['', 'a@b', 'san@example.com'].map((email) => Object.assign(form, { email }).check())
  expect(refusals).toEqual(['亲 请填写电子邮箱哦!', '请您填写正确的邮箱哦~', undefined])
})

test('abroad too a room begins with an adult, whoever was searched for', () => {
  const form = new InternationalGuests(people(0, 5))
  expect([form.occupancy, guestsOf(form).length]).toEqual([[{ nums: '1,1', ages: '5' }], 2])
  name(form, 'ZHANG SAN')
  expect(form.check()).toBe('亲 请填写入住人名字!')
})

test.each([
  ['stay in their room', [room(1, 2, 5), room(2, 1)], 'A B c | D'],
  ['move to a new one, children by their age', [room(1, 1, 9), room(2, 1), room(3, 1, 5)], 'A d | D | B c'],
  ['stay with a child whose age is corrected', [room(1, 2, 5, 8), room(2, 1)], 'A B c d | D'],
  ['of a deleted room find the free places', [room(2, 3)], 'D A B'],
  ['leave those empty who are new', [room(1, 3, 5, 9, 2), room(2, 1, 2)], 'A B - c d - | D -'],
])('names %s', (_, rooms, names) => {
  const form = new InternationalGuests(people(2, 5, 9))
  form.setRooms([...form.rooms, room(2, 1)])
  name(form, 'A A', 'B B', 'c c', 'd d', 'D D')
  form.setRooms(rooms)
  const shown = form.rooms.map(({ guests }) => guests.map(({ firstName }) => firstName || '-').join(' '))
  expect(shown.join(' | ')).toBe(names)
})

test('a saved guest is refused only when one guest has both names', () => {
  const form = new InternationalGuests(people(4))
  name(form, 'ZHANG SAN', 'LI SI', 'ZHANG SI', 'LI SI')
  expect(guestsOf(form).map(({ firstName }) => firstName)).toEqual(['ZHANG', 'LI', 'ZHANG', ''])
  expect(currentToast.value?.text).toBe('名字重复了')
})

test('twenty guests are remembered, each once, until the logout', () => {
  const names = Array.from({ length: 21 }, (_, number) => `LIN ${number}`)
  for (const one of [...names, 'LIN 1']) savedGuests.save(saved(one))
  expect(savedGuests.list(true).map((guest) => guest.name)).toEqual(names.slice(1))
  expect(savedGuests.list(false)).toEqual([])
  session.token = 'of the user'
  loginOut()
  expect(savedGuests.list(true)).toEqual([])
})
