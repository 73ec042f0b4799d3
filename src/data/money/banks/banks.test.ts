/*
 * Checks the rules for bank accounts and the saving of accounts and entries, mostly by letting the
 * app talk to a test server whose accounts and entries can be read and changed directly. The tests
 * of saving follow one pattern: sign in and load the list, make a request fail, save, then compare
 * what `save` or `updateAccount` answers with what the server really holds. Counting on the server
 * matters because "saved" alone would not show that something was booked twice. The rules of the
 * form and of the sums are tested on plain values.
 */
import { expect, test } from 'vitest'
import { BankAccounts as ServerAccounts } from '#backend/banks/BankAccounts.ts'
import { JsonFields } from '#core/json/JsonFields.ts'
import { answerWritten } from '#core/pending/answerWritten.ts'
import { entryOf } from '#core/pending/entryOf.ts'
import type { BookingTime } from '#core/pending/FormDay.ts'
import { SureSave } from '#core/pending/SureSave.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { BankAccounts } from './BankAccounts.ts'
import {
  accountChangeFrom,
  accountProblem,
  availableIn,
  closedBalance,
  inBankOrder,
  isInUse,
  maskedAccountNumber,
  newAccountFrom,
  totalBalance,
  typedFrom,
} from './bankRules.ts'
import { readTenantBankAccount } from './TenantBankAccount.ts'

const ACCOUNTS = '/api/finance/bank-accounts'

/**
 * Loads the list before returning, as the tests read `accounts.list.value!` at once. `accounts` is
 * the app's side and `server` the other, so a change made on `server` leaves the loaded list as it
 * was.
 */
async function owner() {
  const phone = testApp()
  await signIn(phone, '9000000001')
  const accounts = phone.app.get(BankAccounts)
  await accounts.list.load()
  return { ...phone, accounts, server: phone.world.get(ServerAccounts) }
}

test('the main account comes first, closed ones last and out of the sum', async () => {
  const { accounts } = await owner()
  const ordered = inBankOrder(accounts.list.value!)
  expect(ordered.map(({ bankName }) => bankName)).toEqual([
    'State Bank of India',
    'Canara Bank',
    'HDFC Bank',
    'Axis Bank',
  ])
  // The other accounts in use come to -234.5 together, so an overdrawn balance lowers the total.
  // The closed account must not enter it.
  expect(totalBalance(accounts.list.value!)).toBe(ordered[0]!.currentBalance - 234.5)
  expect(closedBalance(accounts.list.value!)).toBe(ordered.at(-1)!.currentBalance)
  // Only letters and digits count: "12-34" keeps exactly four and is shown, "12-3" keeps three and
  // gives "".
  expect(['0012 3456 7890', '12-34', '12-3', 'AB'].map(maskedAccountNumber)).toEqual(['•••• 7890', '•••• 1234', '', ''])
})

test('what an overdraft account still gives is added up where the server leaves it out', () => {
  const account = readTenantBankAccount(
    new JsonFields({ id: '1', account_type: 'od', current_balance: 250, od_limit: 50_000, used_od_amount: 1000.5 }),
  )
  // 50,000 less the 1000.5 used leaves 48,999.5 of the limit; with the 250 in the account that is
  // 49,249.5.
  expect([account.availableOd, availableIn(account)]).toEqual([48_999.5, 49_249.5])
})

test('an account form names the first thing that is wrong', () => {
  // A form without faults, so that each case below fails only through its own change. The spaces,
  // the hyphen and the small letters are there to be cleaned away.
  const typed = { ...typedFrom(undefined), bank: 'SBI', holder: 'Ramesh', number: '1234 5678-90', ifsc: 'sbin 0001234' }
  const wrong = (change: object) => accountProblem({ ...typed, ...change }, true)
  expect(newAccountFrom(typed)).toMatchObject({ account_number: '1234567890', ifsc_code: 'SBIN0001234', notes: null })
  expect(wrong({})).toBeUndefined()
  // Both fields are blank, and the bank is reported because it is checked first.
  expect(wrong({ bank: ' ', holder: '' })).toBe('bank')
  expect(wrong({ number: '12345' })).toBe('number')
  // The fifth character has to be 0.
  expect(wrong({ ifsc: 'SBIN1001234' })).toBe('ifsc')
  // Only overdraft kinds may open below zero. The second case also shows that an empty limit and
  // an empty rate are accepted.
  expect([wrong({ opening: '-500' }), wrong({ opening: '-500', kind: 'od' })]).toEqual(['amount', undefined])
  // An empty rate reads as 0 and 100 is the highest allowed. "12%" becomes NaN, which fails the
  // comparison with 100 and so is refused too.
  const rates = ['', '12.', '.5', '100', '100.01', '12%']
  expect(rates.map((odInterest) => wrong({ odInterest, kind: 'od' }))).toEqual([
    ...[undefined, undefined, undefined, undefined],
    ...['interest', 'interest'],
  ])
})

test('accounts of all kinds can be changed', async () => {
  const { app, accounts } = await owner()
  const ends: unknown[] = []
  // Covers kinds with and without an overdraft: for the latter `accountChangeFrom` sends null for
  // limit and rate, which must not keep the change from being seen as saved.
  for (const seen of accounts.list.value!.filter(isInUse)) {
    const saving = new SureSave(app)
    const end = await accounts.updateAccount(saving, seen, accountChangeFrom({ ...typedFrom(seen), note: 'New' }))
    ends.push([seen.accountType, end])
  }
  expect(ends).toEqual([
    ['current', 'saved'],
    ['cash_credit', 'saved'],
    ['savings', 'saved'],
  ])
})

test('whoever changes an account keeps what a colleague has changed of it since the form was opened', async () => {
  const { app, accounts, server, order } = await owner()
  const [seen, other] = accounts.list.value!
  const account = server.all.find(({ id }) => id === seen!.id)!
  // Done on the server only, so `seen` still has the old values, like a form that has been open
  // for a while.
  Object.assign(account, { isActive: false, odLimit: 70_000 })
  server.makeMain(server.all.find(({ id }) => id === other!.id)!)
  await order('fail', { path: ACCOUNTS, method: 'PUT', cut: true })
  const change = accountChangeFrom({ ...typedFrom(seen), note: 'New cheque book' })
  expect(await accounts.updateAccount(new SureSave(app), seen!, change)).toBe('saved')
  // The change carries the old values of all fields, yet only the note, which differs from `seen`,
  // may reach the account.
  expect(account).toMatchObject({ isActive: false, odLimit: 70_000, isDefault: false, notes: 'New cheque book' })
  expect(server.all.filter(({ isDefault }) => isDefault).map(({ id }) => id)).toEqual([other!.id])
  const saving = new SureSave(app)
  expect(await accounts.updateAccount(saving, { ...seen!, id: crypto.randomUUID() }, change)).toBe('refused')
  // Otherwise the user would read that his network is to blame.
  expect(saving.refusal).toMatchObject({ statusCode: 404, mayHaveArrived: true })
})

/**
 * Lacks the date, which each test adds. The unusual sum is how the tests find their entries on the
 * server.
 */
const deposit = { transaction_type: 'deposit', amount: 77.5, bank_reference_no: null, description: '', notes: null }

test('an entry and a new account whose answers are lost are there once', async () => {
  const { app, accounts, server, order } = await owner()
  const { id } = accounts.list.value![0]!
  await order('fail', { path: ACCOUNTS, method: 'POST', cut: true, times: 2 })
  const request = { ...deposit, transaction_date: app.platform.clock.now() as BookingTime }
  expect(await entryOf(app, accounts.newEntry(id)).save(request)).toBe('saved')
  expect(server.entries.filter(({ amount }) => amount === 77.5)).toHaveLength(1)

  const typed = { ...typedFrom(undefined), bank: 'SBI', holder: 'Ramesh', number: '1234567', ifsc: 'SBIN0001234' }
  const add = () => entryOf(app, accounts.newAccount).save(newAccountFrom(typed))
  expect(await add()).toBe('saved')
  // A second account with the same number is refused, and the first one isn't taken for it.
  expect(await add()).toBe('refused')
  // Still one: the refused attempt has added nothing.
  expect(server.all.filter(({ accountNumber }) => accountNumber === '1234567')).toHaveLength(1)
})

test('an entry in doubt is found days later, and not taken for an older one or for what the server books by itself', async () => {
  const { app, accounts, server, order, clock } = await owner()
  const { id } = accounts.list.value![0]!
  const account = server.all.find((one) => one.id === id)!
  const now = clock.now()
  // Same sum and same day, but booked before the user saves: this is the older entry that must not
  // pass for his.
  server.book(account, { type: 'deposit', amount: 77.5, date: now, createdAt: now })
  const booked = () => server.entries.filter(({ amount }) => amount === 77.5).length
  answerWritten(app, false)
  for (const hasArrived of [false, true]) {
    const entry = entryOf(app, accounts.newEntry(id))
    const request = { ...deposit, transaction_date: now as BookingTime }
    await order('fail', { path: ACCOUNTS, method: 'POST', status: 503 })
    expect(await entry.save(request)).toBe('unknown')
    // The server books what he has approved or paid elsewhere in his name, too.
    const about = { type: 'cash_submission', id: crypto.randomUUID() }
    const createdBy = app.session.getUserId()!
    // Sum and creator are the same as in the user's own entry, so these two alone can't decide
    // whether his has arrived.
    server.book(account, { type: 'deposit', amount: 77.5, about, createdBy })
    if (hasArrived) server.book(account, { type: 'deposit', amount: 77.5, date: now, createdBy })
    // Counted after the bookings above, so the difference below is only what the second `save`
    // adds.
    const before = booked()
    await clock.move(3 * 86_400_000)
    // The request still bears its first date, three days back by now, so the search has to go by
    // that day and not by today.
    expect(await entry.save(request)).toBe('saved')
    expect(booked() - before).toBe(hasArrived ? 0 : 1)
  }
})

test('an entry is found behind fifty newer ones, and not booked again', async () => {
  const { app, accounts, server, order, clock } = await owner()
  const { id } = accounts.list.value![0]!
  const earlier = new Date(clock.now().getTime() - 100 * 86_400_000)
  const request = { ...deposit, transaction_date: earlier as BookingTime }
  const entry = entryOf(app, accounts.newEntry(id))
  await order('fail', { path: ACCOUNTS, method: 'POST', status: 503 })
  expect(await entry.save(request)).toBe('unknown')
  const account = server.all.find((one) => one.id === id)!
  server.book(account, { type: 'deposit', amount: 77.5, date: earlier, createdBy: app.session.getUserId()! })
  // One second ahead of the clock, which makes all fifty newer than the entry that is sought.
  const createdAt = new Date(clock.now().getTime() + 1000)
  // One of the fifty is dated before the entry, though it was written down after it.
  const late = new Date(earlier.getTime() - 86_400_000)
  // The entry with the early date sits in the middle, so a search that stopped at the first date
  // before the sought day would end too soon and book the deposit again.
  for (let i = 0; i < 50; i++) {
    server.book(account, { type: 'deposit', amount: 1, date: i === 25 ? late : createdAt, createdAt })
  }
  expect(await entry.save(request)).toBe('saved')
  expect(server.entries.filter(({ amount }) => amount === 77.5)).toHaveLength(1)
})
