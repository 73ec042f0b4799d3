import { expect, test, vi } from 'vitest'
import { People } from '#backend/people/People.ts'
import { Suppliers } from '#backend/suppliers/Suppliers.ts'
import type { EqualEntry } from '#core/pending/EqualEntry.ts'
import { settle, signIn, testApp } from '#core/testApp.ts'
import { SupplierPayments } from '#data/money/suppliers/SupplierPayments.ts'
import { VendorProvider } from '#data/money/suppliers/VendorProvider.ts'
import { BhugtaanState } from './BhugtaanState.ts'

const PAY = { path: '/api/finance/vendors/transactions', method: 'POST' }
const [OWNER, MANAGER] = ['9000000001', '9000000003'] as const

async function form(person: string = OWNER) {
  const phone = testApp()
  await signIn(phone, person)
  const suppliers = phone.world.get(Suppliers)
  const { id } = suppliers.all[0]!
  const open = async (app = phone.app) => {
    const state = new BhugtaanState(app, id)
    state.start()
    await vi.waitUntil(() => !state.isBusy)
    return state
  }
  const booked = () => suppliers.entries.filter(({ amount }) => amount === 77).length
  const paidBy = (number: string, amount: number) => {
    const at = phone.world.clock.now().toISOString()
    const { id: created_by, tenantId: tenant_id } = phone.world.get(People).known(number)
    suppliers.book({
      ...{ id: crypto.randomUUID(), tenant_id, vendor_id: id, transaction_type: 'payment', amount, created_by },
      ...{ payment_method: 'Cash', reference_no: '', description: '', created_at: at, transaction_date: at },
    })
  }
  return { ...phone, open, openApp: phone.open, booked, paidBy, vendorId: id, state: await open() }
}

test('what is no amount stores nothing, and neither does who may not pay', async () => {
  const { state, sent } = await form()
  for (const amount of ['', '0', '-5', '0.005', 'x']) {
    state.change({ amount })
    expect(await state.likho()).toBeUndefined()
    expect(state.error).toBe('Enter a valid amount, like 1250 or 1250.50')
  }
  state.change({ amount: '77' })
  expect(state.error).toBe('')
  const executive = await form('9000000005')
  executive.state.change({ amount: '77' })
  await executive.state.likho()
  expect(executive.state.error).toContain('ask the owner')
  expect([...sent, ...executive.sent].filter((call) => call.startsWith('POST /api/finance'))).toEqual([])
  expect([state.attempt, executive.state.attempt]).toEqual([undefined, undefined])
})

test('two taps are one payment; a lost answer locks the form, which sends the same again', async () => {
  const { state, order, booked } = await form()
  await order('fail', { ...PAY, cut: true })
  state.change({ amount: '₹77', reference: ' 5 ' })
  expect(await Promise.all([state.likho(), state.likho()])).toEqual([undefined, undefined])
  expect([state.attempt?.state, state.typed.reference, state.maySubmit]).toEqual(['pending', '5', true])
  state.change({ amount: '78' })
  expect(state.typed.amount).toBe('77')
  expect([await state.likho(), booked()]).toEqual(['₹77 payment recorded', 1])
})

test('nothing can be typed while the form looks for an older payment, whose end would empty it', async () => {
  const { state, order, openApp, vendorId, clock } = await form()
  await order('fail', { ...PAY, cut: true })
  state.change({ amount: '77' })
  await state.likho()
  const next = new BhugtaanState(openApp(), vendorId)
  await order('delay', { path: `/api/finance/vendors/${vendorId}/transactions`, ms: 9000 })
  next.start()
  await settle()
  next.change({ amount: '83' })
  expect([next.isFixed, next.typed.amount]).toEqual([true, ''])
  await clock.move(9000)
  await vi.waitUntil(() => !next.isBusy)
  expect(next.error).toBe('This payment was already recorded.')
  next.change({ amount: '83' })
  expect(next.error).toBe('')
  expect(await next.likho()).toBe('₹83 payment recorded')
})

test('what was booked meanwhile doesn’t wait in the form for one more tap', async () => {
  const { state, order, open, booked } = await form()
  await order('fail', { ...PAY, status: 503 })
  state.change({ amount: '77' })
  await state.likho()
  const other = await open()
  expect([other.typed.amount, await other.likho()]).toEqual(['77', '₹77 payment recorded'])
  await state.likho()
  await vi.waitUntil(() => !state.isBusy)
  expect([state.error, state.typed.amount, state.attempt, booked()]).toEqual([
    'This payment changed on this device. Check it again before sending.',
    '',
    undefined,
    1,
  ])
})

test('a form that stood open in another window while this one paid is emptied, and pays nothing', async () => {
  const { state, open, openApp, order, booked } = await form()
  const other = await open(openApp())
  for (const one of [state, other]) one.change({ amount: '77' })
  expect(await state.likho()).toBe('₹77 payment recorded')
  await other.likho()
  expect([other.error, other.typed.amount, booked()]).toEqual([expect.stringContaining('changed'), '', 1])
  const next = await open()
  for (const one of [next, other]) one.change({ amount: '77' })
  await order('fail', { ...PAY, cut: true })
  await next.likho()
  await other.likho()
  expect([other.error, other.typed.amount, booked()]).toEqual([expect.stringContaining('already recorded'), '', 2])
})

test('whether a payment is another one than the equal one of a colleague is asked, and what was typed stays', async () => {
  const { app, open, booked, paidBy, vendorId: vendor_id, order, clock } = await form()
  await app.get(VendorProvider).of(vendor_id).load()
  const state = await open()
  state.change({ amount: '77', reference: 'UTR 5' })
  const paidByColleague = (amount: number) => paidBy(MANAGER, amount)
  paidByColleague(77)
  const asked: number[] = []
  const answer =
    (isAnother: boolean) =>
    async ({ amount }: EqualEntry) => {
      asked.push(amount)
      return isAnother
    }
  expect([await state.likho(answer(false)), state.typed.reference, state.isFixed, booked()]).toEqual([
    undefined,
    'UTR 5',
    false,
    1,
  ])

  // What the user has said about one amount doesn't hold for the next.
  await order('fail', { ...PAY, status: 400, body: { code: 'vendor_transaction_invalid' } })
  expect([await state.likho(answer(true)), booked(), asked]).toEqual([undefined, 1, [77, 77]])
  paidByColleague(88)
  state.change({ amount: '88' })
  expect([await state.likho(answer(false)), asked]).toEqual([undefined, [77, 77, 88]])
  expect(await state.likho(answer(true))).toBe('₹88 payment recorded')

  // A user who has left before the ledger loaded is asked, too.
  await app.get(VendorProvider).of(vendor_id).load()
  const left = new BhugtaanState(app, vendor_id)
  const leave = left.start()
  await vi.waitUntil(() => !left.isBusy)
  left.change({ amount: '99' })
  paidByColleague(99)
  await order('delay', { path: `/api/finance/vendors/${vendor_id}/transactions`, ms: 1000 })
  const paying = left.likho(answer(true))
  await settle()
  leave()
  await clock.move(1000)
  expect([await paying, asked.length]).toEqual(['₹99 payment recorded', 5])
})

test.each(['not', 'only as it was yesterday'])('who has seen the ledger %s is asked, too', async (seen) => {
  const { openApp, booked, paidBy, vendorId, order, clock, state } = await form()
  paidBy(MANAGER, 77)
  await clock.move(24 * 3_600_000)
  const app = openApp()
  const { ledger } = app.get(VendorProvider).of(vendorId)
  if (seen !== 'not') {
    await ledger.load()
    await order('fail', { path: `/api/finance/vendors/${vendorId}/transactions`, status: 503 })
    await ledger.load()
  }
  paidBy(MANAGER, 77)
  const later = new BhugtaanState(app, vendorId)
  later.start()
  await vi.waitUntil(() => !later.isBusy)
  // The ledger loads after the form was opened.
  await ledger.load()
  later.change({ amount: '77' })
  const asked: (Date | undefined)[] = []
  await later.likho(async ({ at }) => {
    asked.push(at)
    return false
  })
  expect([asked, booked(), state.error]).toEqual([[clock.now()], 2, ''])
})

test.each([
  ['a colleague', MANAGER],
  ['he himself on another phone', OWNER],
])('what waits for its proof isn’t sent unasked after %s has recorded it', async (_, number) => {
  const { app, open, booked, paidBy, clock, order, vendorId } = await form()
  paidBy(number, 77)
  await clock.move(60_000)
  await app.get(VendorProvider).of(vendorId).load()
  const state = await open()
  state.change({ amount: '77' })
  await order('fail', { ...PAY, status: 503 })
  await state.likho()
  const asked: number[] = []
  const answer = (isAnother?: boolean) => async (equal: EqualEntry) => {
    asked.push(equal.amount)
    return isAnother
  }
  await clock.move(60_000)
  paidBy(number, 77)
  const later = await open()
  // If the user doesn't answer, everything stays as it was.
  expect([await later.likho(answer()), later.attempt?.state, booked()]).toEqual([undefined, 'pending', 2])
  expect([await later.likho(answer(false)), later.isFixed, later.typed.amount, booked()]).toEqual([
    undefined,
    false,
    '',
    2,
  ])
  const payments = app.get(SupplierPayments)
  expect(await payments.look(payments.scopeOf(vendorId)!)).toBe('none')

  // An equal payment that is older than this one is another: nobody is asked about it.
  await clock.move(60_000)
  await app.get(VendorProvider).of(vendorId).load()
  const next = await open()
  next.change({ amount: '77' })
  await order('fail', { ...PAY, status: 503 })
  await next.likho()
  expect([await next.likho(answer()), booked(), asked]).toEqual(['₹77 payment recorded', 3, [77, 77]])
})

test('after another sign-in, even of the same person, the form says so and does nothing more', async () => {
  const phone = await form()
  const { app, state, booked } = phone
  state.change({ amount: '77' })
  await app.session.clearSession()
  await signIn(phone, OWNER)
  expect([await state.likho(), state.isLocked, state.maySubmit, booked()]).toEqual([undefined, true, false, 0])
  expect(state.notice).toContain('Your sign-in changed')
})
