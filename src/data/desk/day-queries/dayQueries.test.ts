/*
 * Checks the reading of day queries and the two services that ask for them, against a backend in
 * memory. The first tables hand odd JSON straight to the readers, with no app. The later tests
 * sign in and go through `SawaalAsliSeva`, where each answer or closing changes what the next call
 * finds, so their order matters.
 */
import { expect, test } from 'vitest'
import { JsonFields } from '#core/json/JsonFields.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { SawaalAsliSeva } from './SawaalAsliSeva.ts'
import { SawaalChhanniSeva } from './SawaalChhanniSeva.ts'
import { openCount, readSawaalDin } from './SawaalDin.ts'
import { openQuestions, readSawaalDinPoora } from './SawaalDinPoora.ts'

const MANAGER = '9000000003'
const OWNER = '9000000001'

/**
 * Each call makes another test app, so what one signed-in user does isn't carried over to the
 * next.
 */
async function signedIn(phone = MANAGER) {
  const phoneInMemory = testApp()
  await signIn(phoneInMemory, phone)
  return { ...phoneInMemory, seva: phoneInMemory.app.get(SawaalAsliSeva) }
}

// Each row holds the JSON, the fields read and the open count. With 3 asked and -2 answered the
// difference is 5, but no more than the 3 asked can be open; with 9 answered it is -6 and becomes
// 0.
test.each([
  [{ asked: '7', answered: 2.9, closed: 'true' }, { asked: 7, answered: 2, closed: false }, 5],
  [{ asked: 3, answered: 9, closed: true }, { asked: 3, answered: 9, closed: true }, 0],
  [{ asked: 3, answered: -2 }, { asked: 3, answered: -2 }, 3],
  [{ asked: -4 }, { asked: -4, answered: 0 }, 0],
  [{ asked: 'x', date: null }, { asked: 0, date: '' }, 0],
])('a listed day with odd fields is read: %j', (json, fields, open) => {
  const day = readSawaalDin(new JsonFields(json))
  expect(day).toMatchObject(fields)
  expect(openCount(day)).toBe(open)
})

// An unreadable option stays as "", because answers name options by place. A box from 0.6 with
// width 0.5 ends at 1.1, outside the photo, and is dropped whole; one that ends at exactly 1
// stays.
test.each([
  [{ options: ['4', null, 10] }, { options: ['4', '', '10'] }],
  [{ options: 'no' }, { options: [] }],
  [{ custom_option: '2' }, { customOption: -1 }],
  [{ custom_option: 0 }, { customOption: 0 }],
  [{ category: 'beer' }, { category: 'other' }],
  [{ box: { x: 0.5, y: 0.2, w: 0.5, h: 0.1 } }, { box: { x: 0.5, y: 0.2, w: 0.5, h: 0.1 } }],
  [{ box: { x: 0.6, y: 0.2, w: 0.5, h: 0.1 } }, { box: undefined }],
  [{ box: { x: 0.6, y: 0.2, w: 0, h: 0.1 } }, { box: undefined }],
  [{ box: { x: '0', y: '0', w: '1', h: '1' } }, { box: undefined }],
  [{ answer: 'yes' }, { answer: undefined }],
])('a question with odd fields hides nothing: %j', (json, fields) => {
  // 7 and "x" are no objects and drop out, while the questions around them remain.
  const { questions } = readSawaalDinPoora(new JsonFields({ questions: [7, { key: 'a', ...json }, 'x', { key: 'b' }] }))
  expect(questions).toMatchObject([{ key: 'a', ...fields }, { key: 'b' }])
})

test('the list holds the days of the shops in view, and what was answered is in the next one', async () => {
  const { seva, world, app, sent } = await signedIn()
  const all = (await seva.dinSuchi())!
  const [first, second] = [...new Set(all.map(({ shopId }) => shopId))]
  expect(all.map(openCount)).toEqual([6, 1, 0, 0])
  const daysOf = (...shopIds: string[]) => new SawaalChhanniSeva(seva, { shopIds: new Set(shopIds) }).dinSuchi()
  expect((await daysOf(second!))!.map(({ shopId }) => shopId)).toEqual([second])
  expect(await daysOf('another', first!)).toHaveLength(3)
  // Without shops the server is asked for the whole list, and the filter then leaves none of it.
  expect(await daysOf()).toEqual([])

  const { shopId, date } = all[0]!
  const [question] = (await seva.dinLao(shopId, date))!.questions
  const typed = await seva.jawabDo(shopId, date, question!.key, -1, '14')
  expect(typed).toMatchObject({
    day: { questions: [{ answer: { choice: -1, value: '14', by: 'Vikram Rao' } }, {}, {}, {}, {}, {}] },
  })
  expect((await seva.dinSuchi())!.map(openCount)).toEqual([5, 1, 0, 0])

  // Emptied so that only the requests from here on are compared: the blank date sends none, and
  // the odd shop id is escaped into a single path segment.
  sent.length = 0
  expect(await seva.dinLao(shopId, '')).toBeUndefined()
  await seva.dinLao('a/b?c', date)
  expect(sent).toEqual([`GET /api/sales/day-queries/a%2Fb%3Fc/${date}`])
  await app.session.clearSession()
  // Signed out, the list is undefined rather than empty, though the backend still holds its four
  // days.
  expect([await seva.dinSuchi(), world.holds().day_queries]).toMatchObject([undefined, [{}, {}, {}, {}]])
})

test('each refusal says why, wherever the server puts its code', async () => {
  const { seva } = await signedIn()
  const { shopId, date } = (await seva.dinSuchi())![0]!
  // Six questions are still open, so closing without a reason is refused.
  expect(await seva.bandKaro(shopId, date, '')).toEqual({ code: 'open_queries' })
  expect(await seva.jawabDo(shopId, date, 'gone', 0, '')).toEqual({ code: 'not_found' })
  expect(await seva.jawabDo(shopId, date, 'goods-3', -1, ' ')).toEqual({ code: 'no_answer' })

  const owner = (await signedIn(OWNER)).seva
  expect(await owner.bandKaro(shopId, date, 'no')).toEqual({ code: 'override_reason_required' })
  // The accepted closing records how many questions it left open.
  expect(await owner.bandKaro(shopId, date, 'Inspection')).toMatchObject({ day: { close: { openAtClose: 6 } } })
  expect(await owner.bandKaro(shopId, date, 'Inspection')).toEqual({ code: 'day_closed' })
  expect(await owner.phirKholo(shopId, date, 'Wrong page')).toMatchObject({ day: { close: undefined } })
})

test('done without an answer that can be read is done: the day is read by itself', async () => {
  const { seva, order } = await signedIn()
  const { shopId, date } = (await seva.dinSuchi())![0]!
  // This reply takes the place of the real one, so the answer isn't saved. The service then reads
  // the day by itself, which is why all six questions are still open below.
  await order('fail', { path: '/api/sales/day-queries', method: 'POST', status: 200, body: { data: {} } })
  const result = await seva.jawabDo(shopId, date, 'goods-3', 0, '')
  expect('day' in result && openQuestions(result.day)).toHaveLength(6)
})
