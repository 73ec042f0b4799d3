/*
 * Checks the rules behind the cash handover: texts for refusals, the sorting of requests and
 * people, and the two states that send and answer requests. The first tests call plain functions
 * with made-up data. The others sign a test phone in to a simulated backend, tell it through order
 * how the next calls shall fail, and then compare what the state shows with what the backend
 * holds. An order has to be given before the call that it is meant for.
 */
import { expect, test } from 'vitest'
import { CashRequests } from '#backend/cash/CashRequests.ts'
import { People } from '#backend/people/People.ts'
import { Shops } from '#backend/shops/Shops.ts'
import { JsonFields } from '#core/json/JsonFields.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { CashClient } from '#data/money/cash/CashClient.ts'
import { type CashRequest, readCashRequests } from '#data/money/cash/CashRequest.ts'
import { readTenantUser } from '#data/money/cash/TenantUser.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { testClock } from '#platform/clock/testClock.ts'
import { cashActionErrorText } from './cashActionErrorText.ts'
import { HandoverState } from './HandoverState.ts'
import { peopleToAsk } from './peopleToAsk.ts'
import { RequestFormState } from './RequestFormState.ts'
import { recentRequests } from './recentRequests.ts'

const refusal = (statusCode: number, fields: object) => new ApiResponse({ success: false, statusCode, ...fields })

// The third column is the text for somebody who asks for cash, where it differs from that for
// handing over. A 403, for example, speaks of the shop when asking and is a general failure
// otherwise.
test.each<[ApiResponse, string, string?]>([
  [refusal(400, { body: { code: 'cash_person_not_found' } }), 'This person is not in the team any more'],
  [refusal(404, { said: ' User not found ' }), 'This person is not in the team any more'],
  [refusal(404, { said: 'The user not found there' }), 'Not saved. Try again.'],
  [refusal(400, { said: 'Shop is required' }), 'Select a shop first'],
  // A conflict says "Conflict", and its own words stand in the data.
  [refusal(409, { said: 'Conflict', data: { error: 'Request expired' } }), 'Time is up'],
  [refusal(409, { said: 'Conflict', data: { error: 'request is not pending' } }), 'This was already settled'],
  [refusal(400, { said: 'INSUFFICIENT funds' }), 'You do not have', 'They do not have'],
  [refusal(400, { said: 'Already expired, balance 0' }), 'Time is up'],
  [refusal(403, { said: 'This shop is not yours' }), 'Not saved. Try again.', 'for this shop any more'],
  [refusal(500, { said: 'panic' }), 'Not saved. Try again.'],
  [new ApiResponse({ success: false, mayHaveArrived: false }), 'Not saved. Check your network'],
])('a refusal is told in the user’s words: %j', (response, told, whenAsking = told) => {
  // Both readings of a refusal are checked in every row. The texts are compared by a part, so a
  // row needs only the words that matter.
  const bhasha = testApp().app.get(Bhasha)
  expect(cashActionErrorText(bhasha, response)).toContain(told)
  expect(cashActionErrorText(bhasha, response, true)).toContain(whenAsking)
})

test('recent requests: each once, the newest first, those without a date last, thirty at most', () => {
  // Without a day the spread adds nothing, and the request has no created_at at all.
  const made = (id: string, day?: number) => ({ id, amount: 1, ...(day && { created_at: `2026-01-${day}T10:00:00Z` }) })
  const read = (...all: object[]): CashRequest[] => readCashRequests({ requests: all })
  const received = read(made('waits', 14), made('a', 10), made('both', 12), made('none'))
  // 'waits' is the newest, of the 14th, but is left out because it is still waiting. 'both' comes
  // in two lists and stays once. That leaves the 13th, the 12th, the 10th and the one without a
  // date.
  const ids = recentRequests(received, read(made('both', 12), made('b', 13)), read(made('waits', 14)))
  expect(ids.map(({ id }) => id)).toEqual(['b', 'both', 'a', 'none'])
  // One more than the limit, so exactly one has to fall away.
  const many = Array.from({ length: 31 }, (_, at) => made(`r${at}`, 10))
  expect(recentRequests(read(...many), [], [])).toHaveLength(30)
})

test('people who share a name are told apart by their shops, and within one by their numbers', () => {
  const user = (id: string, user_name: string, username = '') =>
    readTenantUser(new JsonFields({ id, user_name, username, shop_name: 'Main Road' }))
  // The two Ravis differ in case only and count as sharing a name. Their shop is the same, so the
  // end of the number is added where there is one; the second has none and shows the shop alone.
  // Anita shares her name with nobody and gets no details.
  const users = [user('2', 'Ravi', '9000000012'), user('3', 'ravi'), user('1', 'Anita', '9000000013')]
  expect(peopleToAsk(users, 'me', new Set()).map(({ name, details }) => [name, details])).toEqual([
    ['Anita', undefined],
    ['Ravi', 'Main Road · •••• ••012'],
    ['ravi', 'Main Road'],
  ])
})

test('who asks for cash is told from a colleague of the same name, who may have asked for nothing', async () => {
  const { app, world } = await phoneOf('9000000003')
  const [request] = world.get(CashRequests).all
  const { firstName, lastName } = request!.requester
  // Changes the backend's own record before the state reads anything, so the phone sees two people
  // with one name from the start.
  Object.assign(world.get(People).known('9000000004'), { firstName, lastName })
  const state = new HandoverState(app)
  await state.refresh()
  const [asked] = state.waiting.value!
  // The requester now needs the end of his number. The one who was asked has a name of his own and
  // gets no details.
  expect(state.detailsOf(asked!.requester)).toMatch(/ · •••• ••\d{3}$/)
  expect(state.detailsOf(asked!.requestedFrom)).toBeUndefined()
})

/**
 * Signs in before any state is made. requests reads the backend's list at each call, so a test
 * sees what the server holds and not what the phone believes.
 */
async function phoneOf(number: string) {
  const phone = testApp()
  await signIn(phone, number)
  return { ...phone, requests: () => phone.world.get(CashRequests).all }
}

test('an answer that never arrived goes out again, also when fifty people have asked since', async () => {
  const { app, order, requests } = await phoneOf('9000000003')
  const asked = requests()[0]!
  // The copies are 1 to 50 milliseconds younger than the first request, which makes it older than
  // all of them.
  for (let at = 0; at < 50; at++) {
    requests().push({ ...asked, id: `later ${at}`, createdAt: new Date(asked.createdAt.getTime() + at + 1) })
  }
  const state = new HandoverState(app)
  await state.refresh()
  const request = state.waiting.value!.find(({ id }) => id === asked.id)!
  await order('fail', { path: '/api/finance/cash/requests', method: 'POST', status: 502 })
  // The first try meets the 502. The same answer is then given again, and the backend must end up
  // with the request rejected.
  await state.answer(request, 'No cash here')
  await state.answer(request, 'No cash here')
  expect(asked.status).toBe('rejected')
})

test('what nobody knows about can only be looked for, and isn’t answered in the other way', async () => {
  const { app, order, requests } = await phoneOf('9000000003')
  const state = new HandoverState(app)
  await state.refresh()
  const [request] = state.waiting.value!
  // The answer reaches the backend but its reply is lost: the request turns out approved at the
  // end, although the phone couldn't know it.
  await order('fail', { path: '/api/finance/cash/requests', method: 'POST', cut: true })
  // The lists fail as well, so the state can't look up what became of the answer. It stays
  // 'unknown', and the row remains although the reading failed.
  await order('fail', { path: '/api/finance/cash/requests', method: 'GET', times: 4 })
  await state.answer(request!)
  expect([state.answerTo(request!)?.state, state.waiting.hasFailed, state.waiting.value?.length]).toEqual([
    'unknown',
    true,
    1,
  ])
  // Now he refuses, but the earlier yes had arrived. The state finds that out: the request stays
  // approved, the row goes, and no open answer is kept.
  await state.answer(request!, 'No cash')
  expect([requests()[0]!.status, state.waiting.value, state.answerTo(request!)]).toEqual(['approved', [], undefined])
})

test('a request runs out by the server’s time: a phone may be wrong by days', async () => {
  // 48 times 3,600,000 milliseconds puts the phone two days ahead. Judged by its own clock, the
  // request would be two days older than it is.
  const ahead = testClock(new Date(testClock().now().getTime() + 48 * 3_600_000))
  const phone = testApp({ clock: ahead })
  await signIn(phone, '9000000003')
  const state = new HandoverState(phone.app)
  await state.refresh()
  expect(state.waiting.value).toHaveLength(1)
})

test('it reads again after 15 seconds on top, and not below another page or in the background', async () => {
  const { app, clock, sent } = await phoneOf('9000000003')
  const state = new HandoverState(app)
  let isOnTop = true
  const end = state.start(() => isOnTop)
  const readings = () => sent.filter((call) => call.endsWith('/requests/pending')).length
  // After 14 seconds there is just the reading that start makes at once.
  await clock.move(14_000)
  expect(readings()).toBe(1)
  isOnTop = false
  await clock.move(60_000)
  expect(readings()).toBe(1)
  isOnTop = true
  // The time below another page wasn't lost: the reading has long been due, and follows within a
  // second of being on top again.
  await clock.move(1000)
  expect(readings()).toBe(2)
  end()
  await clock.move(60_000)
  expect(readings()).toBe(2)
})

test('a request for cash that was on its way when the app ended comes back locked, and is made once', async () => {
  const { app, open, world, order } = await phoneOf('9000000003')
  const path = '/api/finance/cash/request'
  // Asks the backend for sent requests and keeps those over 77, an amount that marks the one made
  // here.
  const asked = async () => (await app.get(CashClient).getRequests('sent')).data!.filter(({ amount }) => amount === 77)
  const form = new RequestFormState(app, { shopId: world.get(Shops).all[0]!.id })
  form.change({ personId: world.get(People).known('9000000004').id, amount: '77', reason: 'Ice' })
  await order('fail', { path, method: 'POST', status: 503 })
  expect(await form.send()).toBe('unknown')
  // Opens the app a second time on the same phone, as after a restart. The session is awaited
  // before the new form is made.
  const next = open()
  await next.session.isAuthenticated()
  // Opened without a shop, unlike the first form. What was left in doubt is found all the same,
  // because the shop isn't part of the name under which it is kept.
  const again = new RequestFormState(next, {})
  await again.entry.ready
  expect(again).toMatchObject({ personId: form.personId, amount: '77', reason: 'Ice', saving: { locked: true } })
  // The elements are evaluated from left to right, so the requests are counted after the second
  // send has ended.
  expect([await again.send(), (await asked()).length]).toEqual(['saved', 1])
})

test('a form asks for what is missing in its order; whoever has left the firm goes from the list', async () => {
  const { app, world } = await phoneOf('9000000005')
  await app.get(ShopSelectionProvider).ensureLoaded()
  const form = new RequestFormState(app, {})
  await form.people.load()
  // Sends first and reads the error afterwards, so the pair belongs to the same try.
  const sent = async () => [await form.send(), form.error]
  expect(await sent()).toEqual([undefined, 'Choose whom to ask'])
  const people = world.get(People)
  const left = people.known('9000000019')
  expect(form.people.value?.some(({ id }) => id === left.id)).toBe(false)
  const gone = people.known('9000000004')
  // The amount has three decimals and is wrong too, but the shop is asked for first. The amount's
  // own error comes once a shop is picked.
  form.change({ personId: gone.id, amount: '12.345' })
  expect([form.mustPickShop, ...(await sent())]).toEqual([true, undefined, 'Select a shop first'])
  form.pickShop(world.get(Shops).all[0]!)
  expect(await sent()).toEqual([undefined, 'Enter a valid amount, like 1250 or 1250.50'])
  // He leaves after the list was loaded, so the form still offers him and the refusal has to come
  // from the server.
  gone.isActive = false
  form.change({ amount: '1,000.50' })
  expect([await form.send(), form.personId]).toEqual(['refused', ''])
  expect(form.people.value?.some(({ id }) => id === gone.id || id === app.session.getUserId())).toBe(false)
  // Only the person has to be chosen again. Shop and amount outlast the refusal, and '1,000.50'
  // arrives as 1000.5.
  form.change({ personId: people.known('9000000003').id })
  expect(await form.send()).toBe('saved')
  expect((await app.get(CashClient).getRequests('sent')).data![0]).toMatchObject({ amount: 1000.5, reason: '' })
})
