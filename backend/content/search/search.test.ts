/*
 * Checks the search through its endpoints, as the app calls it, against the seeded tours,
 * destinations and notes. Most tests only read as a visitor; the last one changes data as staff.
 * Several expectations name ids or counts from the seeds, so they must follow when the seeds
 * change.
 */
import { expect, test } from 'vitest'
import { logIn, operate, visitor } from '../../testing.ts'

const ids = (rows: { id: number }[]) => rows.map(({ id }) => id)
/**
 * Asks for 50 of each kind, which is the length that the test of the limit expects.
 */
const search = async (word: string) =>
  (await visitor.get(`/search/search?limit=50&entry=${encodeURIComponent(word)}`)).data
const videosFor = async (word: string) =>
  (await visitor.get(`/strategy/list?type=2&page_size=100&search=${encodeURIComponent(word)}`)).data

test('every hot word finds tours and videos', async () => {
  for (const { entry } of (await visitor.get('/search/entrys?type=1')).data.result) {
    // The word is passed as the message, so a failure tells which one found nothing.
    expect((await search(entry)).package, entry).not.toEqual([])
    expect((await videosFor(entry)).result, entry).not.toEqual([])
  }
})

test('what the home page and the cards say of a tour finds it too, after those whose name says it', async () => {
  // The subject's id is looked up by its title, so the test doesn't depend on the number.
  const { id } = (await visitor.get('/subject/hot')).data.find(({ title }: { title: string }) => title === '亲子')
  const ofSubject = (await visitor.get(`/subject/packages?subject_id=${id}`)).data
  // The search may find more tours than the subject has, but must not miss one of them.
  expect(ids((await search('亲子')).package)).toEqual(expect.arrayContaining(ids(ofSubject)))
  expect((await search('亲子')).package[0].title).toContain('亲子')
  expect((await search('中文导游')).package).not.toEqual([])
})

test.each(['出海', '蜜月', '寺庙', '包车'])('%s finds the tours whose programme says it', async (word) => {
  expect((await search(word)).package).not.toEqual([])
})

test.each(['儿童', '海边'])('the everyday word %s finds tours, notes and videos', async (word) => {
  const found = await search(word)
  // Fails if either of the two lists is empty.
  expect([found.package, found.strategy]).not.toContainEqual([])
  expect((await videosFor(word)).result).not.toEqual([])
})

test('several words must all be said', async () => {
  const [found, ofPlace] = [await search('普吉 美食'), await search('普吉')]
  expect(found.package).not.toEqual([])
  // A second word can only narrow the result: each tour found by both must be among those found by
  // the first alone.
  expect(ids(ofPlace.package)).toEqual(expect.arrayContaining(ids(found.package)))
  expect((await search('普吉 火星')).package).toEqual([])
})

test('a word is found in capitals or not, and no more than is asked for', async () => {
  // The package list must hold this one tour and no other, as toMatchObject also compares the
  // length of arrays.
  expect(await search('padi')).toMatchObject({ package: [{ id: 46 }], area: [], strategy: [] })
  expect(ids((await search('BANGKOK')).area)).toEqual([1])
  expect((await search('Tokyo')).area).toEqual([])
  expect((await search('泰国')).strategy).toHaveLength(50)
  // The total counts all matches, beyond the 100 that one page holds.
  expect((await videosFor('泰国')).total).toBeGreaterThan(100)
})

test('a note is found once the staff has approved it, and a withdrawn destination no longer', async () => {
  const author = await logIn()
  const { title } = (await author.get('/strategy/info?id=20')).data
  // Being logged in and able to open the note isn't enough to find it before its approval.
  expect((await author.get(`/search/search?entry=${encodeURIComponent(title)}`)).data.strategy).toEqual([])
  await operate('攻略', 20, '通过')
  expect(ids((await search(title)).strategy)).toEqual([20])

  await operate('目的地', 1, '下架')
  // The same word found destination 1 in the test above, so the empty list comes from the
  // withdrawal.
  expect((await search('Bangkok')).area).toEqual([])
})
