/*
 * Runs BhugtaanState against a simulated phone and backend, and checks what is sent, what stays in
 * the phone's storage and how often a payment is booked. form() signs someone in and returns the
 * helpers; the tests then order faults or delays, move the clock and open further forms over the
 * same storage. The rule behind most cases is that one payment is booked once, and that an attempt
 * with an unknown outcome stays pending until the ledger or the user settles it.
 */
import { expect, test, vi } from 'vitest'
import { People } from '#backend/people/People.ts'
import { Suppliers } from '#backend/suppliers/Suppliers.ts'
import { testPhone } from '#backend/testPhone.ts'
import { JsonFields } from '#core/json/JsonFields.ts'
import { answerWritten } from '#core/pending/answerWritten.ts'
import { PENDING_WRITES_BOX } from '#core/session/PuraniAppSafai.ts'
import { settle, signIn, testApp } from '#core/testApp.ts'
import { SupplierPaymentAttempt, supplierPaymentScopeOf } from '#data/money/suppliers/SupplierPaymentAttempt.ts'
import { BhugtaanState } from './BhugtaanState.ts'

const PAY = { path: '/api/finance/vendors/transactions', method: 'POST' }
const [OWNER, MANAGER] = ['9000000001', '9000000003'] as const

/**
 * A form is already open on return, so the tests start after its first look for an older payment.
 */
async function form(person: string = OWNER, given: Parameters<typeof testApp>[0] = {}) {
  const phone = testApp(given)
  await signIn(phone, person)
  const suppliers = phone.world.get(Suppliers)
  const { id } = suppliers.all[0]!
  // Each call makes a new state over what is stored. Passing another app stands for a second
  // window or a restart.
  const open = async (app = phone.app) => {
    const state = new BhugtaanState(app, id)
    state.start()
    // start() goes on in the background, so the form is ready only once it isn't busy.
    await vi.waitUntil(() => !state.isBusy)
    return state
  }
  // Counts by the amount alone. That is why the payment under watch is 77 in these tests, and
  // others are 78, 79 or 83.
  const booked = () => suppliers.entries.filter(({ amount }) => amount === 77).length
  // Books straight into the backend, past any form, in the name of the person with this number and
  // at the simulated time.
  const paidBy = (number: string, amount: number) => {
    const at = phone.world.clock.now().toISOString()
    const { id: created_by, tenantId: tenant_id } = phone.world.get(People).known(number)
    suppliers.book({
      ...{ id: crypto.randomUUID(), tenant_id, vendor_id: id, transaction_type: 'payment', amount, created_by },
      ...{ payment_method: 'Cash', reference_no: '', description: '', created_at: at, transaction_date: at },
    })
  }
  /** What lies on the phone for him. */
  const lying = async () => {
    const box = phone.platform.boxes.open(PENDING_WRITES_BOX)
    // Entries are found by the supplier's id in their key, and the first one counts. Without one
    // the text is undefined, and so is the result.
    const [text] = await Promise.all((await box.keys()).filter((key) => key.includes(id)).map((key) => box.get(key)))
    return text && JSON.parse(`${text}`).state
  }
  // The phone is spread first, so that open here means opening a form; the phone's own open goes
  // on as openApp.
  return { ...phone, open, openApp: phone.open, booked, paidBy, lying, vendorId: id, state: await open() }
}

test('what is no amount stores nothing, and neither does who may not pay', async () => {
  const { state, sent } = await form()
  // 0.005 is more than nothing but only half a paisa, so it is no amount either.
  for (const amount of ['', '0', '-5', '0.005', 'x']) {
    state.change({ amount })
    expect(await state.likho()).toBeUndefined()
    expect(state.error).toBe('Enter a valid amount, like 1250 or 1250.50')
  }
  state.change({ amount: '77' })
  // Typing alone clears the error, before another try.
  expect(state.error).toBe('')
  // A second phone with its own list of calls, which is why both lists are searched below.
  const executive = await form('9000000005')
  executive.state.change({ amount: '77' })
  await executive.state.likho()
  expect(executive.state.error).toContain('ask the owner')
  expect([...sent, ...executive.sent].filter((call) => call.startsWith('POST /api/finance'))).toEqual([])
  expect([state.attempt, executive.state.attempt]).toEqual([undefined, undefined])
})

test('two taps are one payment; what never arrived locks the form, which sends the same again', async () => {
  const { state, order, booked, lying } = await form()
  await order('fail', { ...PAY, status: 503 })
  state.change({ amount: '₹77', reference: ' 5 ' })
  // Both taps start before either has an answer. Had they made two payments, the count at the end
  // would be 2.
  expect(await Promise.all([state.likho(), state.likho()])).toEqual([undefined, undefined])
  expect([state.attempt?.state, state.maySubmit, await lying()]).toEqual(['pending', true, 'pending'])
  // A pending attempt is fixed, so the change is dropped and the text stays as it was typed, with
  // its sign.
  state.change({ amount: '78' })
  expect(state.typed.amount).toBe('₹77')
  // The fault was ordered for one request, so the same payment now gets through and its entry
  // leaves the phone.
  expect([await state.likho(), booked(), await lying()]).toEqual(['₹77 payment recorded', 1, undefined])
})

test('nothing can be typed while the form looks for an older payment, whose end would empty it', async () => {
  const { state, order, openApp, vendorId, clock } = await form()
  const ledger = `/api/finance/vendors/${vendorId}/transactions`
  // Together with the next order this lets the server book the payment while the phone gets no
  // answer.
  await order('delay', { ...PAY, ms: 1000 })
  await order('fail', { ...PAY, cut: true })
  state.change({ amount: '77' })
  const paying = state.likho()
  await settle()
  // The ledger fails as well, so the booking can't be proved yet and the attempt stays on the
  // phone.
  await order('fail', { path: ledger, status: 503 })
  await clock.move(1000)
  await paying
  const next = new BhugtaanState(openApp(), vendorId)
  // Holds the new form in its look at the ledger for nine seconds, time enough to try typing.
  await order('delay', { path: ledger, ms: 9000 })
  next.start()
  await settle()
  next.change({ amount: '83' })
  expect([next.isFixed, next.typed.amount]).toEqual([true, '77'])
  await clock.move(9000)
  await vi.waitUntil(() => !next.isBusy)
  // The ledger has proved the 77, which empties the form. An 83 typed during the look would have
  // been lost with it.
  expect([next.error, next.typed.amount]).toEqual(['This payment was already recorded.', ''])
  next.change({ amount: '83' })
  expect(next.error).toBe('')
  expect(await next.likho()).toBe('₹83 payment recorded')
})

test('what was booked from another form is told as recorded, and not paid again', async () => {
  const { state, order, open, booked } = await form()
  await order('fail', { ...PAY, status: 503 })
  state.change({ amount: '77' })
  await state.likho()
  // Opened while the first payment is pending, this form takes the 77 from the phone and sends it.
  const other = await open()
  expect([other.typed.amount, await other.likho()]).toEqual(['77', '₹77 payment recorded'])
  // The first form still holds its attempt, yet trying it again only reports the booking that is
  // there.
  expect([await state.likho(), booked()]).toEqual(['₹77 payment recorded', 1])
})

test('a form that stood open in another window while this one paid is emptied, and pays nothing', async () => {
  const { state, open, openApp, order, booked } = await form()
  // The second app shares the phone's storage but was opened before the payment, so its form knows
  // nothing of it.
  const other = await open(openApp())
  for (const one of [state, other]) one.change({ amount: '77' })
  expect(await state.likho()).toBe('₹77 payment recorded')
  await other.likho()
  expect([other.error, other.typed.amount, booked()]).toEqual([expect.stringContaining('changed'), '', 1])
  // One that may have arrived is shown there, too.
  const next = await open()
  next.change({ amount: '78' })
  other.change({ amount: '79' })
  await order('fail', { ...PAY, status: 503 })
  await next.likho()
  await other.likho()
  // The form has taken over the pending 78 in place of its own 79, and sent neither.
  expect([other.typed.amount, other.attempt?.state, booked()]).toEqual(['78', 'pending', 1])
})

test('whoever calls his payment the same as a colleague’s pays nothing, and can pay it after all', async () => {
  const { app, state, open, booked, paidBy } = await form()
  paidBy(MANAGER, 77)
  state.change({ amount: '77', reference: 'UTR 5' })
  // Sets the answer to the question that likho will ask, and collects the questions. True says
  // that both payments are the same.
  const asked = answerWritten(app, true)
  expect([await state.likho(), state.saving.there?.same.length, booked()]).toEqual([undefined, 1, 1])
  // From now on the answer is that they are different payments.
  answerWritten(app, false)
  const next = await open()
  // The payment wasn't thrown away but put aside: the new form starts empty and can bring it back.
  expect([next.typed.amount, next.payment.hasAside]).toEqual(['', true])
  await next.payment.takeAside()
  // Two are booked now, the colleague's 77 and his own.
  expect([next.typed.reference, await next.likho(), booked(), asked.length]).toEqual([
    ...['UTR 5', '₹77 payment recorded'],
    ...[2, 1],
  ])
  expect((await open()).payment.hasAside).toBe(false)
})

test.each([
  ['a colleague', MANAGER],
  ['he himself on another phone', OWNER],
])('what waits for its proof isn’t sent unasked after %s has recorded it', async (_, number) => {
  const { app, state, open, booked, paidBy, clock, order, lying } = await form()
  state.change({ amount: '77' })
  await order('fail', { ...PAY, status: 503 })
  await state.likho()
  // A minute passes, so that the other booking bears a later time than the attempt.
  await clock.move(60_000)
  paidBy(number, 77)
  const later = await open()
  // If the user doesn't answer, everything stays as it was.
  const asked = answerWritten(app, undefined)
  expect([await later.likho(), later.attempt?.state, asked.length, booked()]).toEqual([undefined, 'pending', 1, 1])
  answerWritten(app, true)
  // Called the same, the attempt leaves the phone without being sent, and the one booking stays
  // the only one.
  expect([await later.likho(), await lying(), booked()]).toEqual([undefined, undefined, 1])
  // Its first try may still come: brought back it counts once.
  const next = await open()
  await next.payment.takeAside()
  // Two bookings: the one made by paidBy and the payment brought back.
  expect([await next.likho(), booked()]).toEqual(['₹77 payment recorded', 2])
})

// Each row gives the answer, a part of the error it leads to, and the state left on the phone. A
// 404 or 409 settles the matter only with a code the form knows: vendor_not_found drops the
// attempt, while a bare 404 leaves it pending. A 200 with a malformed body proves nothing and
// stays pending too.
test.each<[string, object, string, string | undefined]>([
  ['a fault', { status: 503 }, 'could not confirm', 'pending'],
  ['a role that was taken away', { status: 403 }, 'ask the owner', undefined],
  ['another 409', { status: 409, body: { code: 'busy' } }, 'could not confirm', 'pending'],
  ['taken back', { status: 409, body: { code: 'client_request_removed' } }, '', 'conflicted'],
  ['refused', { status: 400, body: { code: 'vendor_transaction_invalid' } }, 'did not accept', undefined],
  ['no such supplier', { status: 404, body: { code: 'vendor_not_found' } }, 'no longer available', undefined],
  ['some 404', { status: 404 }, 'could not confirm', 'pending'],
  ['malformed', { status: 200, body: { data: { id: 'x' } } }, 'could not confirm', 'pending'],
])('what the server answers, and what stays on the phone: %s', async (_, answer, told, left) => {
  const { order, state, open, lying } = await form()
  state.change({ amount: '77' })
  await order('fail', { ...PAY, ...answer })
  await state.likho()
  // The empty text of the conflict row matches any error; that row is checked by its notice at the
  // end.
  expect([state.error, await lying()]).toEqual([expect.stringContaining(told), left])
  const next = await open()
  // All follows from what is left: nothing gives a free form, pending a fixed one that may send
  // again, conflicted a fixed one that may not.
  expect([next.attempt?.state, next.isFixed, next.maySubmit]).toEqual([left, left !== undefined, left !== 'conflicted'])
  if (left === 'conflicted') expect(next.notice).toContain('later removed')
})

test('a conflict that the first try has made itself bars the supplier only until the ledger shows it', async () => {
  const { app, order, state, open, platform, vendorId, booked, world, lying } = await form()
  state.change({ amount: '77' })
  await order('fail', { ...PAY, status: 409, body: { code: 'client_request_conflict' } })
  await state.likho()
  expect([state.maySubmit, (await open()).maySubmit]).toEqual([false, false])
  const box = platform.boxes.open(PENDING_WRITES_BOX)
  const [key] = await box.keys()
  // Kept as raw text, to rebuild the attempt from it here and to put it back at the end.
  const text = await box.get(key!)
  const scope = supplierPaymentScopeOf(app.session.getTenantId(), app.session.getUserId(), vendorId)!
  // The attempt is read back from storage so that another device can send exactly the same
  // request, which plays the first try arriving late.
  const attempt = SupplierPaymentAttempt.fromStored(new JsonFields(JSON.parse(`${text}`)), scope)!
  const phone = testPhone(world, 'dev_2_2')
  await phone.signIn(OWNER)
  await phone.call('POST /api/finance/vendors/transactions', attempt.requestBody)
  // look() finds the payment in the ledger, which lifts the bar; likho then reports it without a
  // second booking.
  expect([await state.saving.entry!.look(), await state.likho(), booked()]).toEqual([true, '₹77 payment recorded', 1])
  // After a restart, too.
  await box.put(key!, text!)
  // The settled conflict lies on the phone again, and opening the form is enough to find the
  // payment and clear the entry.
  const later = await open()
  expect([later.error, later.maySubmit, await lying()]).toEqual(['This payment was already recorded.', true, undefined])
})

test('acknowledged under another id: it is neither sent again nor forgotten', async () => {
  const { order, state, open, lying, vendorId, sent, world } = await form()
  state.change({ amount: '77' })
  // Well formed and with the right supplier and amount, but under an id that isn't the attempt's.
  // The backend itself books nothing.
  const body = { data: { id: crypto.randomUUID(), vendor_id: vendorId, amount: 77 } }
  await order('fail', { ...PAY, status: 200, body })
  await state.likho()
  expect([state.maySubmit, await lying(), world.get(Suppliers).entries.some(({ amount }) => amount === 77)]).toEqual([
    ...[false, 'unverified'],
    false,
  ])
  // Marks the calls made so far, so that only those of the newly opened form are searched for a
  // POST.
  const posts = sent.length
  expect([await (await open()).likho(), sent.slice(posts).filter((call) => call.startsWith('POST'))]).toEqual([
    undefined,
    [],
  ])
})

// The last two columns are the text that likho gives and the state left on the phone. What decides
// is the ledger: a booking there is reported, its absence drops the attempt, and a ledger that
// can't be read leaves it pending.
test.each([
  ['is booked', true, {}, '₹77 payment recorded', undefined],
  ['is lost', false, {}, undefined, undefined],
  ['can’t be looked up', false, { status: 403, times: 9 }, undefined, 'pending'],
] as const)('who may not pay any more is told so, and his earlier try %s', async (_, hasCome, ledger, told, left) => {
  const { order, state, lying, vendorId, clock } = await form()
  state.change({ amount: '77' })
  // The request is held up before it reaches the backend. The clock moves 90 000 ms below and 20
  // 000 more later, 110 000 in all: enough for a delay of 100 000, but not for one of 1e9.
  await order('delay', { ...PAY, before: true, ms: hasCome ? 100_000 : 1e9 })
  const paying = state.likho()
  // The clock goes in small steps with a settle before each, so that timers set along the way get
  // their turn as well.
  for (let at = 0; at < 9; at++) await settle().then(() => clock.move(10_000))
  await paying
  // The form has stopped waiting although its request is still under way.
  expect(state.attempt?.state).toBe('pending')
  await clock.move(20_000)
  if ('status' in ledger) await order('fail', { path: `/api/finance/vendors/${vendorId}/transactions`, ...ledger })
  await order('fail', { ...PAY, status: 403 })
  expect([await state.likho(), await lying()]).toEqual([told, left])
  if (!told) expect(state.error).toContain('ask the owner')
})

test('who signs in meanwhile neither sends it nor sees it, and its owner finds it again', async () => {
  const phone = await form()
  const { app, order, clock, state, open, booked } = phone
  state.change({ amount: '77' })
  await order('delay', { ...PAY, before: true, ms: 1e9 })
  const paying = state.likho()
  await settle()
  // The session ends while the request still hangs.
  await app.session.clearSession()
  await signIn(phone, MANAGER)
  for (let at = 0; at < 9; at++) await settle().then(() => clock.move(10_000))
  // The old form is bound to the earlier sign-in: it locks itself and gives no result to whoever
  // is signed in now.
  expect([await paying, state.isLocked, state.maySubmit]).toEqual([undefined, true, false])
  expect(state.notice).toContain('Your sign-in changed')
  // Attempts are kept per user, so the manager's form for the same supplier starts empty.
  expect((await open()).typed.amount).toBe('')
  await app.session.clearSession()
  await signIn(phone, OWNER)
  // Back under his own sign-in the owner finds the 77 again; nothing was booked, as the held-up
  // request never got through.
  expect([(await open()).typed.amount, booked()]).toEqual(['77', 0])
})

test('what the phone can’t keep isn’t sent, and what it can’t read is told and bars the form', async () => {
  const { state, open, booked, platform, vendorId, app } = await form()
  const { boxes } = platform
  const box = boxes.open(PENDING_WRITES_BOX)
  // The working put is kept from before the mock, for writing an entry by hand later.
  const put = box.put
  // Boxes opened from here on read as before but refuse each write, as a full phone would.
  const full = vi
    .spyOn(boxes, 'open')
    .mockImplementation(() => ({ ...box, put: () => Promise.reject(new Error('No room')) }))
  const next = await open()
  next.change({ amount: '77' })
  // The attempt has to be stored before it is sent: a failed write means that no payment goes out.
  expect([await next.likho(), next.error, booked()]).toEqual([undefined, expect.stringContaining('Could not save'), 0])
  full.mockRestore()
  const { session } = app
  // The entry's key is made of tenant, user and supplier, so this has to match what the form looks
  // for.
  const name = [session.getTenantId(), session.getUserId(), vendorId].join('|')
  await put(`v2.supplier_payment_attempt.v1|${name}`, '{"v":2}')
  const barred = await open()
  // The form opened first had its look before the unreadable entry was there, so it stays
  // unlocked.
  expect([barred.isLocked, barred.notice, state.isLocked]).toEqual([
    true,
    expect.stringContaining('cannot be read'),
    false,
  ])
})
