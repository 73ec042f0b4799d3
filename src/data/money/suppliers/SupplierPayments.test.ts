/*
 * Runs supplier payments against a test backend and compares what `pay` answers, what `look` still
 * finds on the phone, and how many payments the server has booked. A test first lets `begin` write
 * the attempt down, then sends it with `pay`; `look` afterwards tells whether it was deleted, kept
 * or settled from the ledger. Faults and delays are ordered before the call that is to meet them.
 * A second app from `open()` works on the same storage and serves as another window or as the app
 * after a restart.
 */
import { expect, test } from 'vitest'
import { Suppliers } from '#backend/suppliers/Suppliers.ts'
import { PENDING_WRITES_BOX } from '#core/session/PuraniAppSafai.ts'
import { signIn, testApp } from '#core/testApp.ts'
import type { Locks } from '#platform/locks/Locks.ts'
import { testLocks } from '#platform/locks/testLocks.ts'
import type { SupplierPaymentAttempt } from './SupplierPaymentAttempt.ts'
import { SupplierPayments } from './SupplierPayments.ts'
import { VendorProvider } from './VendorProvider.ts'

/**
 * The request that books a payment. Tests spread their fault over it, so reading the ledger, which
 * has another path, still works.
 */
const PAY = { path: '/api/finance/vendors/transactions', method: 'POST' }
const [OWNER, MANAGER] = ['9000000001', '9000000003'] as const

async function phone(given: { locks?: Locks } = {}) {
  const all = testApp(given)
  await signIn(all, OWNER)
  const suppliers = all.world.get(Suppliers)
  const vendorId = suppliers.all[0]!.id
  const payments = all.app.get(SupplierPayments)
  const scope = payments.scopeOf(vendorId)!
  // Each call gives a new id with equal content. 125_050 paise go out as 1250.5 rupees, the blank
  // reference is trimmed to "", and the empty note is sent as "Payment to vendor".
  const attempt = () => payments.newAttempt(scope, { paise: 125_050, method: 'UPI', reference: ' ', note: '' })
  const booked = () => suppliers.entries.filter((entry) => entry.amount === 1250.5).length
  const due = (app = all.app) => app.get(VendorProvider).of(vendorId).known?.outstandingBalance
  return { ...all, suppliers, vendorId, payments, attempt, scope, booked, due }
}

test('a payment is written down, booked once, and gone from the phone; the supplier is loaded anew', async () => {
  const { payments, attempt, scope, booked, due } = await phone()
  const one = attempt()
  expect(await payments.begin(one)).toBe('started')
  // The second attempt has its own id but the same scope, and one unfinished payment blocks that
  // scope.
  expect(await payments.begin(attempt())).toBe('occupied')
  expect(await payments.pay(one)).toEqual({ outcome: 'confirmed', storeUpdated: true })
  // `begin` noted its own id as the newest, so `look` says "none" here and not "changed".
  expect([await payments.look(scope), booked()]).toEqual(['none', 1])
  await expect.poll(() => due()).toBe(842_350 - 1250.5)
})

test('a lost answer: the ledger settles it, or the same one is sent again', async () => {
  const { order, payments, attempt, scope, booked, due, open } = await phone()
  const one = attempt()
  await payments.begin(one)
  // With `cut` the server books the payment and only its answer is lost.
  await order('fail', { ...PAY, cut: true })
  expect(await payments.pay(one)).toMatchObject({ outcome: 'ambiguous', storeUpdated: false })
  expect(await payments.pay(one)).toMatchObject({ outcome: 'confirmed' })

  const two = attempt()
  await payments.begin(two)
  await order('fail', { ...PAY, cut: true })
  await payments.pay(two)
  // As after a restart.
  const later = open()
  const found = later.get(SupplierPayments)
  // The order matters: the first `look` finds the payment in the ledger and deletes the phone's
  // copy, so the second finds nothing. Three sends under two ids make two bookings. `look` waits
  // for the supplier to reload, so the balance below needs no polling.
  expect([await found.look(scope), await found.look(scope), booked()]).toEqual(['settled', 'none', 2])
  // Old figures on the screen would make the user pay again.
  expect(due(later)).toBe(842_350 - 2 * 1250.5)
})

// Columns: title, answer, outcome, what is left. The code decides as well as the status: a 404
// with `vendor_not_found` deletes the attempt, while a bare 404 proves nothing and leaves it
// pending.
test.each<[string, object, string, string]>([
  ['a fault', { status: 503 }, 'ambiguous', 'pending'],
  ['a role that was taken away', { status: 403 }, 'rejected', 'none'],
  ['another 409', { status: 409, body: { code: 'busy' } }, 'ambiguous', 'pending'],
  ['taken back', { status: 409, body: { code: 'client_request_removed' } }, 'conflict', 'conflicted'],
  ['refused', { status: 400, body: { code: 'vendor_transaction_invalid' } }, 'rejected', 'none'],
  ['no such supplier', { status: 404, body: { code: 'vendor_not_found' } }, 'rejected', 'none'],
  ['some 404', { status: 404 }, 'ambiguous', 'pending'],
  ['malformed', { status: 200, body: { data: { id: 'x' } } }, 'ambiguous', 'pending'],
])('what the server answers, and what stays on the phone: %s', async (_, answer, outcome, left) => {
  const { order, payments, attempt, scope } = await phone()
  const one = attempt()
  await payments.begin(one)
  await order('fail', { ...PAY, ...answer })
  expect((await payments.pay(one)).outcome).toBe(outcome)
  const stored = await payments.look(scope)
  expect(typeof stored === 'string' ? stored : stored.found.state).toBe(left)
  if (left === 'conflicted') {
    expect((stored as { found: SupplierPaymentAttempt }).found.toJSON()).toMatchObject({
      conflict_code: 'client_request_removed',
    })
    // Only a pending attempt is sent; this one is turned away before the lock is even asked for.
    expect(await payments.pay((stored as { found: SupplierPaymentAttempt }).found)).toEqual({ outcome: 'stale' })
  }
})

test.each([
  ['is booked', { cut: true }, 'confirmed', 'none', 1],
  ['is lost', { status: 503 }, 'rejected', 'none', 0],
  ['can’t be looked up', { cut: true }, 'ambiguous', 'pending', 1],
])('who may not pay any more is told so, and his earlier try %s', async (end, fault, outcome, left, count) => {
  const { order, payments, attempt, scope, booked, vendorId } = await phone()
  const one = attempt()
  await payments.begin(one)
  await order('fail', { ...PAY, ...fault })
  await payments.pay(one)
  await order('fail', { ...PAY, status: 403 })
  if (end === 'can’t be looked up') {
    // Twice, because `pay` reads the ledger after the 403 and `look` reads it again. If the second
    // read worked, it would settle the payment.
    await order('fail', { path: `/api/finance/vendors/${vendorId}/transactions`, status: 403, times: 2 })
  }
  // `true` says that an earlier try may have arrived, so the 403 alone doesn't decide: a matching
  // ledger line confirms, a ledger without one rejects, an unreadable one leaves it ambiguous.
  expect((await payments.pay(one, undefined, true)).outcome).toBe(outcome)
  const stored = await payments.look(scope)
  expect([typeof stored === 'string' ? stored : stored.found.state, booked()]).toEqual([left, count])
})

test('acknowledged under another id: it is neither sent again nor forgotten', async () => {
  const { order, payments, attempt, scope, vendorId } = await phone()
  const one = attempt()
  await payments.begin(one)
  // Supplier and amount fit, but the id is not the one that was sent.
  await order('fail', { ...PAY, status: 200, body: { data: { id: 'other', vendor_id: vendorId, amount: 1250.5 } } })
  expect(await payments.pay(one)).toMatchObject({ outcome: 'unverified', storeUpdated: true })
  expect(await payments.look(scope)).toMatchObject({ found: { state: 'unverified' } })
})

test('two windows: while one pays, the other begins nothing, and finds the payment done', async () => {
  const { order, clock, open, payments, attempt, scope, booked } = await phone()
  const one = attempt()
  await payments.begin(one)
  await order('delay', { ...PAY, ms: 5000 })
  const paid = payments.pay(one)
  const other = open().get(SupplierPayments)
  expect(await other.begin(attempt())).toBe('occupied')
  // Not awaited: it reads the attempt first, then waits for the paying window's lock. Finding the
  // attempt gone afterwards makes the answer "changed".
  const seen = other.look(scope)
  await clock.move(5000)
  expect([(await paid).outcome, await seen, booked()]).toEqual(['confirmed', 'changed', 1])
  expect((await other.pay(one)).outcome).toBe('stale')
})

test('a form that stood open while another window paid begins nothing before it has looked again', async () => {
  const { open, payments, attempt, scope, booked } = await phone()
  const other = open().get(SupplierPayments)
  // This first look notes the newest payment known to this window. Without it, `begin` would have
  // nothing to compare and would not notice the others.
  expect(await other.look(scope)).toBe('none')
  const pay = async (from: SupplierPayments) => {
    const one = attempt()
    const begun = await from.begin(one)
    return begun === 'started' ? (await from.pay(one)).outcome : begun
  }
  expect([await pay(payments), await pay(payments), await pay(other), booked()]).toEqual([
    'confirmed',
    'confirmed',
    'occupied',
    2,
  ])
  // The refused `begin` has already caught up, so `look` says "none". After the other window pays,
  // the first one is behind and gets "changed".
  expect([await other.look(scope), await pay(other), await payments.look(scope)]).toEqual([
    'none',
    'confirmed',
    'changed',
  ])
})

test('who signs in meanwhile neither sends it nor sees it, and its owner finds it again', async () => {
  const all = await phone()
  const { app, order, clock, payments, attempt, scope, vendorId } = all
  const one = attempt()
  await payments.begin(one)
  await order('delay', { ...PAY, ms: 5000 })
  const paid = payments.pay(one)
  // The ledger must fail to load: otherwise it would settle the payment.
  await order('fail', { path: '/api/finance/vendors/', times: 9, status: 503 })
  await app.session.clearSession()
  await signIn(all, MANAGER)
  await clock.move(5000)
  // The answer arrives in another session, so it isn't noted and the attempt stays as it was.
  expect((await paid).outcome).toBe('sessionChanged')
  expect((await payments.pay(one)).outcome).toBe('sessionChanged')
  // The scope contains the user, so the manager looks under another key.
  expect(await payments.look(payments.scopeOf(vendorId)!)).toBe('none')
  await app.session.clearSession()
  await signIn(all, OWNER)
  expect(await payments.look(scope)).toMatchObject({ found: { id: one.id } })
})

test('without locks nothing is written or sent, and what lies there is still told', async () => {
  const locks = testLocks()
  const without =
    <A extends unknown[], T>(call: (name: string, ...rest: A) => Promise<T>) =>
    async (name: string, ...rest: A) => {
      // Only the locks for pending writes fail; others still work, so that the app can run.
      if (name.startsWith('pending-write')) throw new TypeError('no locks')
      return call(name, ...rest)
    }
  const { platform, payments, attempt, scope, booked } = await phone({
    locks: { exclusive: without(locks.exclusive) as Locks['exclusive'], tryHold: without(locks.tryHold) },
  })
  const one = attempt()
  expect([await payments.begin(one), (await payments.pay(one)).outcome, booked()]).toEqual(['noLock', 'noLock', 0])
  expect(await payments.look(scope)).toBe('none')
  const box = platform.boxes.open(PENDING_WRITES_BOX)
  // The key must equal the one `SupplierPayments` builds, or `look` would find nothing.
  // `fromStored` accepts only `v` 1, so this entry can't be read and blocks.
  await box.put(`v2.supplier_payment_attempt.v1|${scope.tenantId}|${scope.userId}|${scope.vendorId}`, '{"v":2}')
  expect(await payments.look(scope)).toBe('blocked')
})
