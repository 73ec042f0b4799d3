/*
 * Tries the readers, the service and the state of tips against a simulated backend. `start` signs
 * in, waits for the shops and returns the state together with the backend's own `Tips`, so a test
 * can compare what the phone shows with what the server holds. Faults are ordered before the call
 * that is to meet them. A save starts its refresh without waiting for it, so tests call `settle`
 * before they look at the lists again.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { People } from '#backend/people/People.ts'
import { Tips } from '#backend/tips/Tips.ts'
import { JsonFields } from '#core/json/JsonFields.ts'
import { entryOf } from '#core/pending/entryOf.ts'
import { settle, signIn, testApp } from '#core/testApp.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { TipsService } from './TipsService.ts'
import { TipsState } from './TipsState.ts'
import { readTipPayout, readTipPool } from './tipRecords.ts'

async function start() {
  const phone = testApp()
  await signIn(phone, '9000000003')
  const shops = phone.app.get(ShopSelectionProvider)
  await shops.ensureLoaded()
  // There is a selected shop only once the shops are loaded, hence the wait above.
  const shopId = shops.selectedShop!.id
  return { ...phone, shopId, held: phone.world.get(Tips), state: new TipsState(phone.app, shopId) }
}

// A stubbed time zone would otherwise stay for the tests that follow.
afterEach(() => void vi.unstubAllEnvs())

test('words of a pool and a payout', () => {
  const pool = (json: object) => readTipPool(new JsonFields(json))
  expect(pool({})).toMatchObject({ name: 'Tip Pool', type: 'pooled', distributionMethod: 'equal' })
  expect(pool({ type: 'other', distribution_method: 'HOURSWORKED' })).toMatchObject({
    type: 'individual',
    distributionMethod: 'hoursWorked',
  })
  // Words that aren't known fall back, and an empty employee still gets its defaults through the
  // nested reader.
  expect(pool({ distribution_method: 'hours_worked', employees: [{}] })).toMatchObject({
    distributionMethod: 'equal',
    employees: [{ points: 1, isEligible: true }],
  })
  expect(readTipPayout(new JsonFields({ status: 'soon', employee_count: 3 })).status).toBe('pending')
  // A fraction is no count of people, and unlike an odd word it has no fallback.
  expect(() => readTipPayout(new JsonFields({ employee_count: 2.5 }))).toThrow()
})

test.each(['America/New_York', 'Asia/Dubai', 'Asia/Singapore'])('a payout in %s is of the shop’s days', (zone) => {
  vi.stubEnv('TZ', zone)
  // 18:30 UTC on the 11th is midnight of the 12th at +05:30, but still the 11th in New York and
  // Dubai. The end is already the 19th in Singapore. So in each zone the phone's own calendar
  // would get one of the two days wrong.
  const week = { period_start: '2026-01-11T18:30:00Z', period_end: '2026-01-18T23:59:59+05:30' }
  expect(readTipPayout(new JsonFields(week))).toMatchObject({ periodStart: '2026-01-12', periodEnd: '2026-01-18' })
})

test('a list is read from each of its envelopes, and one bad entry fails all of it', async () => {
  const { app, order } = await start()
  // Gives the count on success and the reason on failure, so one value shows which of them
  // happened.
  const ask = async (body: unknown) => {
    await order('fail', { path: '/api/tips', status: 200, body })
    const { success, data, reason } = await app.get(TipsService).getTips({})
    return success ? data?.length : reason
  }
  expect([
    await ask([{}]),
    await ask({ data: [{}] }),
    await ask({ data: { tips: [{}] } }),
    await ask({ tips: [{}] }),
  ]).toEqual([1, 1, 1, 1])
  // An object without the list counts as an empty list, not as a failure.
  expect(await ask({ data: {} })).toBe(0)
  expect(await ask([{}, { created_at: 'yesterday' }])).toBe('unreadable')
})

test('an owner abroad sees the tips of the shop’s week, up to now', async () => {
  vi.stubEnv('TZ', 'America/New_York')
  const { clock, state, world } = await start()
  // Monday 01:00 in the shop is Sunday 14:30 in New York, where the week would still have begun on
  // the 18th. The expected end is 01:01, because `TipsState` asks for one minute beyond now.
  clock.set(new Date('2027-01-25T01:00:00+05:30'))
  // Set after `start`, so that the first call it sees is the one for the tips.
  const asked = vi.spyOn(world, 'fetch')
  await state.tips.load()
  const { searchParams } = new URL(asked.mock.calls[0]![0].url)
  expect([searchParams.get('start_date'), searchParams.get('end_date')]).toEqual([
    '2027-01-25T00:00:00.000',
    '2027-01-25T01:01:00.000',
  ])
})

test('a tip is in the list and in the total, also on a Monday and weeks after the page was opened', async () => {
  const { app, clock, state, shopId, order } = await start()
  // A Monday, a minute after midnight.
  const monday = new Date('2027-01-25T00:01:00+05:30')
  // The state was made before this. It works out its week at each load, so the new time counts.
  clock.set(monday)
  await state.refresh()
  const [tips, total, pool] = [state.tips.value!.length, state.summary.value!.totalTips, state.pools.value![0]!]
  // The first POST gets no whole answer, yet the save has to end as saved, with 250 added once and
  // not twice.
  await order('fail', { path: '/api/tips', method: 'POST', cut: true })
  const tip = { shopId, amount: 250, addToPool: true }
  const add = () => entryOf(app, state.newTip).save(tip)
  expect(await add()).toBe('saved')
  await settle()
  expect([state.tips.value!.length, state.summary.value!.totalTips]).toEqual([tips + 1, total + 250])
  expect(state.tips.value![0]).toMatchObject({ amount: 250, isPooled: true })
  expect(state.pools.value![0]!.totalAmount).toBe(pool.totalAmount + 250)
  // `pooledIn` comes from the answer to a send, so a second tip goes through uncut first. The
  // array is evaluated from left to right, which makes the order hold.
  expect([await add(), state.pooledIn?.name]).toEqual(['saved', pool.name])
})

test('a tip is booked though a login page has answered, and equal ones stand there of whom nobody knows', async () => {
  const { app, held, state, shopId, order } = await start()
  const before = held.all.length
  await order('fail', { path: '/api/tips', method: 'POST', status: 200, body: '<html>' })
  // Equal in amount and pooling, but without `created_by`. `newTip` must not take it for the tip
  // that was just sent.
  const tips = [{ id: 'old', amount: 250, is_pooled: true }]
  await order('fail', { path: '/api/tips', method: 'GET', status: 200, body: { tips }, times: 2 })
  const [form, tip] = [entryOf(app, state.newTip), { shopId, amount: 250, addToPool: true }]
  // The same form is saved twice with the same tip: the first time nobody can tell, the second
  // time it is settled. The backend has just one tip more afterwards.
  expect([await form.save(tip), await form.save(tip)]).toEqual(['unknown', 'saved'])
  expect(held.all.length).toBe(before + 1)
})

test('each step of a payout is taken once, and a failed one is told', async () => {
  const { state, held, order, sent } = await start()
  await state.refresh()
  // Looks the payout up anew each time, because a refresh brings new records and a step belongs to
  // the status it was taken on.
  const payout = () => state.payouts.value!.find(({ id }) => id === pending)!
  const pending = state.payouts.value!.find(({ status }) => status === 'pending')!.id
  // Drops the calls of signing in and loading, so that the count below is of this step alone.
  sent.length = 0
  await order('fail', { path: '/api/tips/payouts', method: 'POST', cut: true })
  // Both calls get the same `SureStep`, as id and status are the same. The second finds it busy
  // and ends with undefined, without a request.
  expect(await Promise.all([state.approve(payout()), state.approve(payout())])).toEqual(['saved', undefined])
  expect(sent.filter((call) => call.startsWith('POST'))).toHaveLength(1)
  await settle()
  expect(payout().status).toBe('approved')

  await order('fail', { path: '/api/tips/payouts', method: 'POST', status: 503 })
  // After a refusal the payout is still approved, so `stepOn` returns the very step that holds the
  // refusal.
  expect([await state.pay(payout()), state.stepOn(payout()).saving.refusal?.statusCode]).toEqual(['refused', 503])
  expect(held.payouts.find(({ id }) => id === pending)!.status).toBe('approved')
  expect(await state.pay(payout())).toBe('saved')
})

test('whoever marks a payout as paid after a colleague has is told so', async () => {
  const { state, held, world } = await start()
  const [payout] = held.payouts.filter(({ status }) => status === 'pending')
  const me = world.get(People).known('9000000003')
  held.take(me, payout!, 'approve')
  await state.refresh()
  // Taken before the colleague pays, so the phone acts on a payout that it still believes to be
  // approved.
  const seen = state.payouts.value!.find(({ id }) => id === payout!.id)!
  held.take(world.get(People).known('9000000002'), payout!, 'pay')
  expect(await state.pay(seen)).toBe('refused')
  expect(state.stepOn(seen).saving.refusal).toMatchObject({ statusCode: 409, said: 'This payout is paid' })
})

test('lists that fail are no empty lists', async () => {
  const { state, order } = await start()
  // A refresh with a shop starts four loads. Nine leaves room for requests that are repeated.
  await order('fail', { path: '/api/tips', times: 9 })
  await state.refresh()
  // Undefined and not an empty list: `hasPool` is false for an empty one, and would then say that
  // the shop has no pool when nobody knows.
  expect([state.pools, state.payouts].map(({ value, hasFailed }) => [value, hasFailed])).toEqual([
    [undefined, true],
    [undefined, true],
  ])
})
