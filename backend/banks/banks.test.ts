/*
 * Checks bank accounts from the outside, through the calls of signed-in phones, and in the last
 * test on BankAccounts directly. Each test makes a World of its own with a test clock, so no test
 * sees another's money. Within a test the steps build on each other: each expected balance follows
 * from the bookings before it, so their order matters.
 */
import { expect, test } from 'vitest'
import { testClock } from '#platform/clock/testClock.ts'
import { receiptUrl } from '../cash/CashDeposits.ts'
import { testPhone } from '../testPhone.ts'
import { World } from '../World.ts'
import { BankAccounts } from './BankAccounts.ts'

const ACCOUNTS = '/api/finance/bank-accounts'
const CASH = '/api/finance/cash'

async function phoneOf(world: World, number: string) {
  const phone = testPhone(world, `dev_${number}`)
  await phone.signIn(number)
  return phone
}

test('an account’s last entry leaves its balance; money out takes the overdraft last, and never more', async () => {
  const phone = await phoneOf(new World({ clock: testClock() }), '9000000001')
  const { bank_accounts: all } = (await phone.call(`GET ${ACCOUNTS}`)).json.data
  // Only the first three: the demo's old current account has no entries, so transactions[0] would
  // be undefined there.
  for (const { id, current_balance } of all.slice(0, 3)) {
    const { transactions } = (await phone.call(`GET ${ACCOUNTS}/${id}/transactions?limit=50`)).json.data
    expect(transactions[0].balance_after).toBe(current_balance)
  }
  const credit = all[1]
  const book = async (transaction_type: string, amount: number) => {
    const body = { transaction_type, amount, transaction_date: '2026-01-01T00:00:00.000Z' }
    const { status } = await phone.call(`POST ${ACCOUNTS}/${credit.id}/transactions`, body)
    const after = (await phone.call(`GET ${ACCOUNTS}/${credit.id}`)).json.data.bank_account
    return [status, after.current_balance, after.used_od_amount]
  }
  // 500,000 of limit less 120,000 used, plus a balance of 0, leaves 380,000.
  expect([credit.current_balance, credit.used_od_amount, credit.total_available_balance]).toEqual([0, 120_000, 380_000])
  // One paisa more than there is: refused, and nothing has moved.
  expect(await book('withdrawal', 380_000.01)).toEqual([422, 0, 120_000])
  // A deposit raises the balance and doesn't pay back the overdraft by itself.
  expect(await book('deposit', 100.1)).toEqual([201, 100.1, 120_000])
  // The balance gives its 100.10 first, and the other 100.10 comes from the overdraft: 120,000 +
  // 100.10.
  expect(await book('withdrawal', 200.2)).toEqual([201, 0, 120_100.1])
  // Repaying a paisa more than is used is refused, and the exact sum clears it.
  expect(await book('od_repayment', 120_100.2)).toEqual([422, 0, 120_100.1])
  expect(await book('od_repayment', 120_100.1)).toEqual([201, 0, 0])
})

test('an approved deposit leaves the cash and arrives at the bank, once; the other decision comes too late', async () => {
  const world = new World({ clock: testClock() })
  const [manager, assistant] = [await phoneOf(world, '9000000003'), await phoneOf(world, '9000000004')]
  const notes = { notes_500: 2, notes_200: 0, notes_100: 0, notes_50: 0, notes_20: 0, notes_10: 0 }
  const { shops } = (await manager.call('GET /standin/world')).json
  const body = {
    ...{ shop_id: shops[0].id, total_amount: 1000, amount_source: 'counted', ...notes, bank_account_id: null },
    ...{ bank_slip_number: 'A1', deposit_date: '2026-01-01T00:00:00.000', receipt_photo_url: receiptUrl('a') },
  }
  const submit = (change: object) => assistant.call(`POST ${CASH}/submit`, { ...body, ...change })
  // Two notes of 500 make 1,000, so a total of 999 contradicts them.
  expect((await submit({ total_amount: 999 })).status).toBe(422)
  const { id } = (await submit({})).json.data.submission
  // All but the photo repeats the first submission, the slip number too, hence the conflict.
  expect((await submit({ receipt_photo_url: receiptUrl('b') })).status).toBe(409)
  const held = async () => (await assistant.call(`GET ${CASH}/balance`)).json.data.user_balance
  const atBank = async () => (await manager.call(`GET ${ACCOUNTS}`)).json.data.bank_accounts[0].current_balance
  const before = [await held(), await atBank()]
  expect((await assistant.call(`POST ${CASH}/submissions/${id}/approve`, {})).status).toBe(403)
  const approve = () => manager.call(`POST ${CASH}/submissions/${id}/approve`, {})
  // The second approval also answers 200, so only the amounts below show that the money moved
  // once.
  expect([(await approve()).status, (await approve()).status]).toEqual([200, 200])
  expect([await held(), await atBank()]).toEqual([before[0] - 1000, before[1] + 1000])
  const reject = await manager.call(`POST ${CASH}/submissions/${id}/reject`, { rejection_reason: 'late' })
  expect(reject.status).toBe(409)
})

test('a firm’s only account has what is paid without cash, though nobody has called it the main one', () => {
  const world = new World({ clock: testClock() })
  const banks = world.get(BankAccounts)
  const account = banks.all.find(({ isDefault }) => isDefault)!
  const paid = (id: string) => {
    const before = account.balance
    banks.settle(account.tenantId, { type: 'deposit', amount: 60, about: { type: 'sale', id } })
    return account.balance - before
  }
  // With several accounts and no main one, settle has nowhere to book, and the balance stays.
  account.isDefault = false
  expect(paid('one of several')).toBe(0)
  // Empties and refills the same array, as settle reads the one that banks holds.
  banks.all.splice(0, banks.all.length, account)
  expect(paid('the only one')).toBe(60)
})
