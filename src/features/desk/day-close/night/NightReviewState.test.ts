/*
 * Drives NightReviewState against a test backend, through loading, sending, failing and opening
 * again. atNight() prepares yesterday's night and the helpers. Each open() makes a new app and a
 * new state on the same phone, so what is found there again was kept by the phone or by the
 * server, not by the old state. The tests then compare the state with the number of forms that the
 * backend holds.
 */
import { expect, test } from 'vitest'
import { NightForms } from '#backend/corrections/NightForms.ts'
import { People } from '#backend/people/People.ts'
import { answerWritten } from '#core/pending/answerWritten.ts'
import { addDays, businessToday } from '#core/time/businessDay.ts'
import { testCorrections } from '#data/desk/corrections/testCorrections.ts'
import { NightReviewState } from './NightReviewState.ts'

/**
 * The request that sends a night. Failures are ordered for it alone, so looking at the day still
 * works.
 */
const ITEM = { path: '/api/sales/day-close/item', method: 'POST' }

async function atNight() {
  const phone = await testCorrections('9000000003')
  const { me, group, clock, world } = phone
  const businessDay = addDays(businessToday(clock.now()), -1)
  const scope = { groupId: group.id, shopId: group.form.shopId!, userId: me.id, businessDay }
  const isTrue = () => true
  /** As after tapping "Night form". */
  const open = async () => {
    const app = phone.open()
    const state = new NightReviewState(app, {
      scope,
      stillCurrent: isTrue,
      isEnabled: isTrue,
      onRecorded: () => {},
    })
    const close = state.start()
    // start() doesn't wait for its load; until that is over, the status is 'loading'.
    await expect.poll(() => state.busy).toBe(false)
    return { app, state, close }
  }
  // The least that check() accepts: a count of ₹500 notes, both sections ticked as none, and the
  // cash ticked as counted.
  const fill = (state: NightReviewState, count: string) => {
    state.notes.get(500)!.type(count)
    state.upi.tick(true)
    state.expenses.tick(true)
    state.tickCounted(true)
  }
  const submit = async (state: NightReviewState, count: string) => {
    fill(state, count)
    // A failed try doesn't reject, so the tests read the status afterwards.
    await state.submit(state.check()!)
  }
  // Counts the forms of everybody for that day, not just his own.
  const versions = () => world.get(NightForms).all.filter(({ day }) => day === businessDay).length
  return { ...phone, scope, open, fill, submit, versions }
}

test('a change that comes after the day was closed isn’t called received', async () => {
  const { open, submit, order, codeWith } = await atNight()
  const { state } = await open()
  await submit(state, '3')
  expect(state.status).toBe('received')
  state.edit()
  await order('fail', { ...ITEM, status: 422 })
  // Makes the day look closed in the answers while the change is being sent.
  const close = (json: Record<string, unknown>) => Object.assign(json.day as object, { status: 'closed' })
  await codeWith(close, () => submit(state, '4'), '/day-close')
  // 3 × 500 = 1500 is what the day was closed with; the refused change would have made 2000.
  expect(state).toMatchObject({
    status: 'held',
    acceptsNightInput: false,
    receipt: { formValues: { cash_total: 1500 } },
  })
})

test('a night without expenses is still one after it was changed', async () => {
  const { open, submit } = await atNight()
  const before = await open()
  await submit(before.state, '3')
  // So the version before has begun each change of it.
  before.state.edit()
  before.state.expenses.fill([{ label: 'confirmed none', amount: '0' }])
  before.close()
  const { state } = await open()
  state.edit()
  // The row that only says 'confirmed none' is dropped on loading, which leaves one blank row.
  expect(state.expenses.entries).toEqual([{ label: '', amount: '' }])
  await submit(state, '4')
  expect(state.receipt?.formValues.expenses).toEqual({ 'confirmed none': 0 })
})

test('each report has a row of its own, with what was spent in cash; what stands there by hand is asked about', async () => {
  const { open } = await atNight()
  const { app, state } = await open()
  const asked = answerWritten(app, true)
  // The figures are in paise, as in a report: 12_000 is ₹120.
  const take = async (by: string, figures: { upiTotal?: number; expenseTotal: number; cashExpense?: number }) => {
    const reported = { actorId: by, by, isOwn: false, at: new Date(), cashReceived: 0, digitalTotal: 0, upiTotal: 0 }
    await state.fillIn({ reported: { ...reported, ...figures } }, { upi: 'UPI', expenses: 'Expenses' })
    return [state.upi, state.expenses].map(({ isNone, entries }) =>
      isNone ? 'none' : entries.map(({ label, amount }) => `${label} ${amount}`.trim()),
    )
  }
  // Of the ₹20,000 spent nothing was cash, so the expenses are ticked as none.
  expect(await take('Suresh', { expenseTotal: 2_000_000, cashExpense: 0 })).toEqual(['none', 'none'])
  await take('Suresh', { upiTotal: 100_000, expenseTotal: 2_012_000, cashExpense: 12_000 })
  // Both have sold, and he has corrected his report since.
  await take('Vikram', { upiTotal: 50_000, expenseTotal: 30_000 })
  // A corrected report replaces the row with its own label and goes to the end, which puts Suresh
  // after Vikram.
  expect(await take('Suresh', { upiTotal: 110_000, expenseTotal: 12_000 })).toEqual([
    ['UPI · Vikram 500', 'UPI · Suresh 1100'],
    ['Expenses · Vikram 300', 'Expenses · Suresh 120'],
  ])
  // Rows that came from reports are never offered as possible doubles.
  expect(asked).toEqual([])
  // The tea is in the sum that he has reported.
  state.expenses.fill([{ label: 'Tea', amount: '50' }])
  // ₹120 reported less the ₹50 for tea leaves ₹70.
  expect((await take('Suresh', { expenseTotal: 12_000 }))[1]).toEqual(['Tea 50', 'Expenses · Suresh 70'])
  expect(asked).toHaveLength(1)
})

test('what was typed and not sent is there again, until the night is saved', async () => {
  const { open, fill, submit, order, versions } = await atNight()
  const first = await open()
  first.state.upi.rows[0]!.label.type('2026')
  first.state.expenses.rows[0]!.label.type('Chai')
  fill(first.state, '3')
  first.state.upi.tick(false)
  first.close()
  const second = await open()
  // The tick for counted cash isn't brought back: he has to look at the count again.
  expect(second.state).toMatchObject({ status: 'ready', isCounted: false, expenses: { isNone: true } })
  expect([second.state.notes.get(500)!.text, second.state.upi.entries]).toEqual(['3', [{ label: '2026', amount: '' }]])
  // What a tick has hidden is still there without it.
  second.state.expenses.tick(false)
  expect(second.state.expenses.entries).toEqual([{ label: 'Chai', amount: '' }])
  // The form reaches the server and only the answer is lost, hence the one version found below.
  await order('fail', { ...ITEM, cut: true })
  await submit(second.state, '3')
  expect(second.state.sent).toBe('unknown')
  second.close()
  const third = await open()
  expect([third.state.status, versions()]).toEqual(['existing', 1])

  // The same with changes of the saved night, for as long as it is the one that they change.
  third.state.edit()
  fill(third.state, '4')
  third.close()
  const fourth = await open()
  // Begun changes don't hide the saved night; they wait until edit() is called.
  expect(fourth.state.status).toBe('existing')
  fourth.state.edit()
  expect(fourth.state.notes.get(500)!.text).toBe('4')
  await submit(fourth.state, '5')
  fourth.close()
  const fifth = await open()
  fifth.state.edit()
  // Saving has removed the begun changes with their 4, so edit() starts from the saved 5.
  expect(fifth.state.notes.get(500)!.text).toBe('5')
})

test('a night that somebody has written down meanwhile is never replaced unseen', async () => {
  const { open, fill, submit, versions, world, scope } = await atNight()
  // Writes straight into the backend, as if another phone had sent the form.
  const night = (actorId: string, count: number) =>
    world.get(NightForms).add({
      shopId: scope.shopId,
      day: scope.businessDay,
      actorId,
      text: `{"denominations":{"500":${count}},"upi":{},"expenses":{"Chai":60}}`,
    })
  const { state } = await open()
  fill(state, '3')
  night(world.get(People).known('9000000001').id, 80)
  await submit(state, '3')
  // The look before sending finds the other night, so nothing goes out and the typed 3 stays.
  expect([state.status, versions()]).toEqual(['others', 1])
  expect(state.notes.get(500)!.text).toBe('3')

  // His own, from another phone.
  night(scope.userId, 81)
  await submit(state, '3')
  // The two versions are those written by night(); his own 3 still hasn't been sent.
  expect([state.status, versions()]).toEqual(['changed', 2])
  // Opening again loads the version of 81, so replacing it is allowed now.
  const again = await open()
  again.state.edit()
  await submit(again.state, '82')
  expect([again.state.status, versions()]).toEqual(['received', 3])
})

test('a night that is written down while his own is being refused isn’t replaced unseen either', async () => {
  const { open, fill, submit, versions, world, scope, order, codeWith } = await atNight()
  const { state } = await open()
  fill(state, '3')
  await order('fail', { ...ITEM, status: 409 })
  const text = '{"denominations":{"500":81},"upi":{},"expenses":{"Chai":60}}'
  let looks = 0
  // Adds the other night at the first answer only, after the look that comes before sending has
  // found none.
  const meanwhile = () => {
    looks += 1
    if (looks === 1)
      world.get(NightForms).add({ shopId: scope.shopId, day: scope.businessDay, actorId: scope.userId, text })
  }
  await codeWith(meanwhile, () => submit(state, '3'), '/day-close')
  await submit(state, '3')
  // The failed try doesn't take the new version as seen, so the second submit stops before
  // sending.
  expect([state.status, versions()]).toEqual(['changed', 1])
})
