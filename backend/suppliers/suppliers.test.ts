/*
 * Runs the supplier routes through a test phone against a fresh world in each test that signs in.
 * The tests hold on to three things: a repeated payment counts once, the money moves along with
 * the ledger in both directions, and the demo data adds up to the sums it promises.
 */
import { expect, test } from 'vitest'
import { testPhone } from '../testPhone.ts'
import { World } from '../World.ts'
import { Suppliers } from './Suppliers.ts'

const VENDORS = '/api/finance/vendors'

test('a payment is known by its id before anything else is looked at', async () => {
  const phone = testPhone(new World())
  await phone.signIn('9000000001')
  const { vendors } = (await phone.call(`GET ${VENDORS}`)).json.data
  const body = { client_request_id: 'a', vendor_id: vendors[0].id, amount: 100.5, payment_method: 'UPI' }
  const pay = async (change: object) => {
    const { status, json } = await phone.call(`POST ${VENDORS}/transactions`, { ...body, ...change })
    // Joins the status with the payment's id or the error code, so one short text tells which
    // check answered.
    return `${status} ${json.data?.id ?? json.code}`
  }
  // Sent at once, both get the same payment; the balance checked further down falls by 100.5 only
  // once.
  expect(await Promise.all([pay({}), pay({})])).toEqual(['200 a', '200 a'])
  // The supplier does not exist, yet the answer is a conflict and not a 404: the id is looked up
  // before the supplier.
  expect(await pay({ vendor_id: 'gone' })).toBe('409 client_request_conflict')
  expect(await pay({ client_request_id: 'b', vendor_id: 'gone' })).toBe('404 vendor_not_found')
  // Nothing at all, a fraction of a paisa, and a number sent as text.
  for (const amount of [0, 1.005, '5']) {
    expect(await pay({ client_request_id: 'b', amount })).toBe('400 vendor_transaction_invalid')
  }
  const after = (await phone.call(`GET ${VENDORS}/${vendors[0].id}`)).json.data
  expect(after.outstanding_balance).toBe(vendors[0].outstanding_balance - 100.5)
  await phone.call('POST /standin/payment/remove', { id: 'a' })
  expect(await pay({})).toBe('409 client_request_removed')
})

test('what a supplier is paid leaves the payer’s cash or the bank, and comes back with a payment that is taken back', async () => {
  const world = new World()
  const phone = testPhone(world)
  await phone.signIn('9000000003')
  const [{ id: vendor_id }] = (await phone.call(`GET ${VENDORS}`)).json.data.vendors
  const held = async () => (await phone.call('GET /api/finance/cash/balance')).json.data.user_balance
  const atBank = async () =>
    (await phone.call('GET /api/finance/bank-accounts')).json.data.bank_accounts[0].current_balance
  const before = [await held(), await atBank()] as const
  // The cash payment goes out twice under one id and must lower the cash by 100.5, not by 201.
  for (const [client_request_id, payment_method] of [
    ['a', 'Cash'],
    ['a', 'Cash'],
    ['b', 'UPI'],
  ]) {
    await phone.call(`POST ${VENDORS}/transactions`, { client_request_id, vendor_id, amount: 100.5, payment_method })
  }
  expect([await held(), await atBank()]).toEqual([before[0] - 100.5, before[1] - 100.5])
  // Taking 'a' back a second time must not give the money back twice.
  for (const id of ['a', 'a', 'b']) await phone.call('POST /standin/payment/remove', { id })
  expect([await held(), await atBank()]).toEqual(before)
})

test('the demo world’s suppliers, and who sees what', async () => {
  const phone = testPhone(new World())
  await phone.signIn('9000000005')
  const { vendors } = (await phone.call(`GET ${VENDORS}`)).json.data
  const dues = vendors.map((one: { outstanding_balance: number }) => one.outstanding_balance)
  // The inactive godown at the end is listed because 36,000 is still due to him.
  expect(dues).toEqual([842_350, 215_400.5, 64_120, 1850, 0.5, 0, -200, 36_000])
  expect((await phone.call(`GET ${VENDORS}/${vendors[1].id}/transactions`)).status).toBe(403)
  expect((await phone.call(`POST ${VENDORS}`, { name: 'New' })).status).toBe(403)
  await phone.signIn('9000000001')
  const ledger = (await phone.call(`GET ${VENDORS}/${vendors[1].id}/transactions?page=2&limit=50`)).json.data
  // Page 2 skips the newest 50 entries, so 28 left over means a ledger of 78.
  expect(ledger.transactions).toHaveLength(28)
  await phone.signIn('9000000010')
  expect((await phone.call(`GET ${VENDORS}`)).json.data.vendors).toEqual([])
})

test('the goods on a bill make up its subtotal', () => {
  const bills = new World().get(Suppliers).entries.filter(({ items }) => items)
  // The demo suppliers alone bring 45 settled bills and 7 last loads, 52 in all. The check keeps
  // the loop below from passing on an empty list.
  expect(bills.length).toBeGreaterThan(50)
  for (const { subtotal, items } of bills) {
    const goods = (items as { total_amount: number }[]).reduce((sum, { total_amount }) => sum + total_amount, 0)
    expect(goods).toBeCloseTo(Number(subtotal))
  }
})
