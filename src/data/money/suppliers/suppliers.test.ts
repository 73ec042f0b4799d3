/*
 * Checks the plain functions around suppliers, without an app or a server: what a form may send,
 * how JSON becomes suppliers and ledger lines, which lines raise what is due, and when a payment
 * counts as proven. The payment tests share `scope`, `stored` and `read`; each case changes
 * `stored` or the answer in one place, so that a failure points to one rule.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { JsonFields } from '#core/json/JsonFields.ts'
import { buildVendorRequest, validateSupplier } from './newSupplier.ts'
import { SupplierPaymentAttempt, supplierPaymentScopeOf } from './SupplierPaymentAttempt.ts'
import { maskVendorAccountNumber, readVendor } from './Vendor.ts'
import { raisesDue, readVendorTransaction } from './VendorTransaction.ts'
import { isAsSent, notEmptied } from './vendorChanges.ts'

// The time zone set by one test must not reach the next.
afterEach(() => void vi.unstubAllEnvs())

const times = { created_at: '2026-01-02T03:04:05Z', updated_at: '2026-01-02T03:04:05Z' }

test('a new supplier: what may be typed, and what is sent', () => {
  const phones = ['+91 98765 43210', '098765 43210', '9876543210', ' ', '98765', '0919876543210']
  // The last two fail: five digits are too few, and 0 before 91 isn't a form that is understood.
  // The blank one passes, as the number is optional.
  expect(phones.filter((phone) => validateSupplier('Ram', phone))).toEqual(phones.slice(4))
  // The name is looked at first: " R " has one letter after trimming, so its bad phone isn't
  // mentioned. "Om" is just long enough.
  expect([' R ', 'Om'].map((name) => validateSupplier(name, 'x'))).toEqual(['name', 'phone'])
  const typed = { name: ' sri  lakshmi  depot ', phone: phones[0]!, city: ' ', gst: ' 29abcde1234f1z5' }
  const request = { name: 'sri lakshmi depot', phone: '+919876543210', tax_id: '29ABCDE1234F1Z5', is_active: true }
  // Going through JSON drops the undefined city, as the request's body would.
  expect(JSON.parse(JSON.stringify(buildVendorRequest(typed)))).toEqual(request)
})

test('a supplier as the server tells him', () => {
  const vendor = readVendor(new JsonFields({ id: '1', name: 'Depot', credit_limit: 5, email: 'a@b.in', ...times }))
  expect(vendor).toMatchObject({ isActive: true, creditLimit: 5, outstandingBalance: 0, bankAccounts: [] })
  // Without its times a supplier can't be read at all, while a missing balance simply counts as 0.
  expect(() => readVendor(new JsonFields({ id: '1', name: 'Depot' }))).toThrow()
  expect(['1234', '12345678'].map(maskVendorAccountNumber)).toEqual(['1234', '****5678'])
  const sent = { name: 'Depot', is_active: true, email: undefined, phone: undefined }
  // An undefined field asks for nothing, so the supplier counts as sent although he has an email.
  // `notEmptied` is what names a field that was left empty and still has its old value.
  expect([isAsSent(vendor, sent), notEmptied(vendor, sent)]).toEqual([true, ['email']])
  expect(isAsSent(vendor, { ...sent, phone: '1' })).toBe(false)
})

test('a line of the ledger has older names of its fields', () => {
  const entry = readVendorTransaction(
    new JsonFields({
      id: '1',
      vendor_id: 'v',
      transaction_type: 'purchase',
      amount: 5,
      tcs_amount: 18.5,
      transaction_date: '1900-01-01',
      items: [{ product_name: 'Old Fort - 750ML', size: '750ml', quantity: 2.7, total: 9 }],
      ...times,
    }),
  )
  // The tax comes from `tcs_amount`, as there is no `tax_amount`. The day 1900-01-01 lies before
  // `FIRST_DAY`, so the day of `created_at` stands in for it.
  expect(entry).toMatchObject({ taxAmount: 18.5, day: '2026-01-02' })
  expect(entry.items[0]).toMatchObject({ quantity: 2, totalAmount: 9 })
})

test('what was paid in the morning stands under the shop’s day for an owner abroad, too', () => {
  // In New York 03:04 UTC is still 22:04 on 1 January, so a day taken from the device's zone would
  // come out one too early.
  vi.stubEnv('TZ', 'America/New_York')
  const line = { id: '1', vendor_id: 'v', transaction_type: 'payment', amount: 5, created_at: '2026-01-02T03:04:05Z' }
  const days = ['2026-01-02T03:04:05Z', '2026-01-02', undefined].map(
    (transaction_date) => readVendorTransaction(new JsonFields({ ...line, transaction_date })).day,
  )
  expect(days).toEqual(['2026-01-02', '2026-01-02', '2026-01-02'])
})

test('a payment or purchase that was taken back changes what is due the other way', () => {
  const kinds = ['purchase', 'payment', 'credit_note']
  const raising = (amount: number) => kinds.filter((type) => raisesDue({ type, amount }))
  // Below zero the two change places: returned goods lower what is due, a bounced cheque raises
  // it. A `credit_note` raises it in neither case.
  expect([raising(500), raising(-500)]).toEqual([['purchase'], ['payment']])
})

/**
 * The spaces around the user's id are trimmed, or the stored "u" wouldn't belong to this scope.
 */
const scope = supplierPaymentScopeOf('t', ' u ', 'v')!
const stored = {
  v: 1,
  id: '0a1b2c3d-0000-4000-8000-000000000000',
  tenant_id: 't',
  user_id: 'u',
  vendor_id: 'v',
  amount_paise: 250,
  payment_method: 'UPI',
  reference_no: '',
  description: '',
  created_at: '2026-01-02T04:30:00.000Z',
  state: 'pending',
}
const read = (change: object) => SupplierPaymentAttempt.fromStored(new JsonFields({ ...stored, ...change }), scope)

test('an attempt is read as it was written, and anything else isn’t one', () => {
  // Compared as entries, so that the order of the fields counts, too.
  expect(Object.entries(read({})!.toJSON())).toEqual(Object.entries(stored))
  // One fault each: another version, an id in capitals, no amount, another user, an unknown state.
  const others = [{ v: 2 }, { id: stored.id.toUpperCase() }, { amount_paise: 0 }, { user_id: 'w' }, { state: 'sent' }]
  expect(others.map(read)).toEqual(others.map(() => undefined))
  expect(supplierPaymentScopeOf('t', undefined, 'v')).toBeUndefined()
})

test('only an answer that agrees in everything proves a payment', () => {
  const attempt = read({})!
  // The server may send null for a reference that was left empty; that still agrees.
  const answer = { ...attempt.requestBody, id: stored.id, created_by: 'u', reference_no: null }
  // 250 paise go out as 2.5 rupees, and an empty description gets a standard one.
  expect(answer).toMatchObject({ amount: 2.5, description: 'Payment to vendor' })
  // The amount must be a number, and exact: 2.505 is half a paisa too much.
  const wrong = [
    { amount: '2.5' },
    { amount: 2.505 },
    { tenant_id: 'x' },
    { created_by: 'w' },
    { payment_method: 'Cash' },
  ]
  expect(attempt.matchesAcknowledgment(answer)).toBe(true)
  expect(wrong.filter((change) => attempt.matchesAcknowledgment({ ...answer, ...change }))).toEqual([])
  const entry = readVendorTransaction(new JsonFields({ ...answer, ...times }))
  expect([entry, { ...entry, id: 'x' }].map((one) => attempt.matchesTransaction(one))).toEqual([true, false])
})
