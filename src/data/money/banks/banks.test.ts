import { expect, test } from 'vitest'
import { BankAccounts as ServerAccounts } from '#backend/banks/BankAccounts.ts'
import { CashDeposits } from '#backend/cash/CashDeposits.ts'
import { People } from '#backend/people/People.ts'
import { Shops } from '#backend/shops/Shops.ts'
import { JsonFields } from '#core/json/JsonFields.ts'
import type { BookingTime } from '#core/pending/FormDay.ts'
import { SENT_ELSEWHERE, SureSave } from '#core/pending/SureSave.ts'
import { settle, signIn, testApp } from '#core/testApp.ts'
import { testClock } from '#platform/clock/testClock.ts'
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

async function owner(given: Parameters<typeof testApp>[0] = {}) {
  const phone = testApp(given)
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
  expect(totalBalance(accounts.list.value!)).toBe(ordered[0]!.currentBalance - 234.5)
  expect(closedBalance(accounts.list.value!)).toBe(ordered.at(-1)!.currentBalance)
  expect(['0012 3456 7890', '12-34', '12-3', 'AB'].map(maskedAccountNumber)).toEqual(['•••• 7890', '•••• 1234', '', ''])
})

test('what an overdraft account still gives is added up where the server leaves it out', () => {
  const account = readTenantBankAccount(
    new JsonFields({ id: '1', account_type: 'od', current_balance: 250, od_limit: 50_000, used_od_amount: 1000.5 }),
  )
  expect([account.availableOd, availableIn(account)]).toEqual([48_999.5, 49_249.5])
})

test('an account form names the first thing that is wrong', () => {
  const typed = { ...typedFrom(undefined), bank: 'SBI', holder: 'Ramesh', number: '1234 5678-90', ifsc: 'sbin 0001234' }
  const wrong = (change: object) => accountProblem({ ...typed, ...change }, true)
  expect(newAccountFrom(typed)).toMatchObject({ account_number: '1234567890', ifsc_code: 'SBIN0001234', notes: null })
  expect(wrong({})).toBeUndefined()
  expect(wrong({ bank: ' ', holder: '' })).toBe('bank')
  expect(wrong({ number: '12345' })).toBe('number')
  expect(wrong({ ifsc: 'SBIN1001234' })).toBe('ifsc')
  expect([wrong({ opening: '-500' }), wrong({ opening: '-500', kind: 'od' })]).toEqual(['amount', undefined])
  const rates = ['', '12.', '.5', '100', '100.01', '12%']
  expect(rates.map((odInterest) => wrong({ odInterest, kind: 'od' }))).toEqual([
    ...[undefined, undefined, undefined, undefined],
    ...['interest', 'interest'],
  ])
})

test('accounts of all kinds can be changed', async () => {
  const { app, accounts } = await owner()
  const ends: unknown[] = []
  for (const seen of accounts.list.value!.filter(isInUse)) {
    const saving = new SureSave(app, undefined)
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
  Object.assign(account, { isActive: false, odLimit: 70_000 })
  server.makeMain(server.all.find(({ id }) => id === other!.id)!)
  await order('fail', { path: ACCOUNTS, method: 'PUT', cut: true })
  const change = accountChangeFrom({ ...typedFrom(seen), note: 'New cheque book' })
  expect(await accounts.updateAccount(new SureSave(app, undefined), seen!, change)).toBe('saved')
  expect(account).toMatchObject({ isActive: false, odLimit: 70_000, isDefault: false, notes: 'New cheque book' })
  expect(server.all.filter(({ isDefault }) => isDefault).map(({ id }) => id)).toEqual([other!.id])
  const saving = new SureSave(app, undefined)
  expect(await accounts.updateAccount(saving, { ...seen!, id: crypto.randomUUID() }, change)).toBe('refused')
  // Otherwise the user would read that his network is to blame.
  expect(saving.refusal).toMatchObject({ statusCode: 404, mayHaveArrived: true })
})

test('an entry and a new account whose answers are lost are there once', async () => {
  const { app, accounts, server, order } = await owner()
  const { id } = accounts.list.value![0]!
  const { entries } = accounts.of(id)
  await entries.load()
  await order('fail', { path: ACCOUNTS, method: 'POST', cut: true, times: 2 })
  const request = {
    transaction_type: 'deposit',
    amount: 77.5,
    bank_reference_no: null,
    transaction_date: app.platform.clock.now() as BookingTime,
    description: '',
    notes: null,
  }
  const known = entries.fresh?.map((one) => one.id)
  const saving = accounts.newEntry(id, 'deposit', known)
  expect(await accounts.record(saving, id, request)).toBe('saved')
  expect(server.entries.filter(({ amount }) => amount === 77.5)).toHaveLength(1)

  const typed = { ...typedFrom(undefined), bank: 'SBI', holder: 'Ramesh', number: '1234567', ifsc: 'SBIN0001234' }
  expect(await accounts.createAccount(accounts.newAccount(), newAccountFrom(typed))).toBe('saved')
  // A second account with the same number is refused, and the first one isn't taken for it.
  await accounts.list.load()
  expect(await accounts.createAccount(accounts.newAccount(), newAccountFrom(typed))).toBe('refused')
  expect(server.all.filter(({ accountNumber }) => accountNumber === '1234567')).toHaveLength(1)
})

test('an entry that was on its way when the app ended is found days later, and not taken for an older one or for what the server books by itself', async () => {
  const { app, open, accounts, server, order, clock } = await owner()
  const { id } = accounts.list.value![0]!
  const account = server.all.find((one) => one.id === id)!
  const now = clock.now()
  const request = {
    ...{ transaction_type: 'deposit', amount: 77.5, bank_reference_no: null, description: '', notes: null },
    transaction_date: now as BookingTime,
  }
  server.book(account, { type: 'deposit', amount: 77.5, date: now, createdAt: now })
  const booked = () => server.entries.filter(({ amount }) => amount === 77.5).length
  for (const hasArrived of [false, true]) {
    await order('fail', { path: ACCOUNTS, method: 'POST', ...(hasArrived ? { cut: true } : { status: 502 }) })
    await order('fail', { path: ACCOUNTS, method: 'GET', status: 400 })
    const known = server.entries.map((one) => one.id)
    expect(await accounts.record(accounts.newEntry(id, 'deposit', known), id, request)).toBe('unknown')
    // The server books what he has approved or paid elsewhere in his name, too.
    const about = { type: 'cash_submission', id: crypto.randomUUID() }
    server.book(account, { type: 'deposit', amount: 77.5, about, createdBy: app.session.getUserId()! })
    const before = booked()
    await clock.move(3 * 86_400_000)
    const next = open()
    await next.session.isAuthenticated()
    const again = next.get(BankAccounts)
    const saving = again.newEntry(id, 'deposit', undefined)
    expect(await saving.bringBack()).toEqual(request)
    expect(await again.record(saving, id, request)).toBe('saved')
    expect(booked() - before).toBe(hasArrived ? 0 : 1)
  }
})

test('an entry that comes back isn’t sent unasked after a colleague has recorded it', async () => {
  const { open, accounts, server, world, order, clock } = await owner()
  const { id } = accounts.list.value![0]!
  const account = server.all.find((one) => one.id === id)!
  const request = {
    ...{ transaction_type: 'withdrawal', amount: 77.5, bank_reference_no: null, description: '', notes: null },
    transaction_date: clock.now() as BookingTime,
  }
  const createdBy = world.get(People).known('9000000003').id
  const book = () => {
    const now = clock.now()
    server.book(account, { type: 'withdrawal', amount: 77.5, date: now, createdAt: now, createdBy })
  }
  // This equal entry is older than the first try, so nobody is asked about it.
  book()
  await clock.move(60_000)
  await order('fail', { path: ACCOUNTS, method: 'POST', status: 502 })
  expect(await accounts.record(accounts.newEntry(id, 'withdrawal', []), id, request)).toBe('unknown')
  await clock.move(60_000)
  book()
  const next = open()
  await next.session.isAuthenticated()
  const again = next.get(BankAccounts).newEntry(id, 'withdrawal', [])
  const asked: (Date | undefined)[] = []
  again.saving.isAnother = async ({ at }) => {
    asked.push(at)
    return false
  }
  await again.bringBack()
  expect([await next.get(BankAccounts).record(again, id, request), asked]).toEqual(['refused', [clock.now()]])
  expect(server.entries.filter(({ amount }) => Math.abs(amount) === 77.5)).toHaveLength(2)
})

test('two windows that both bring back an entry in doubt, and look at the same moment, book it once', async () => {
  const { app, open, accounts, server, order, clock } = await owner()
  const { id } = accounts.list.value![0]!
  const request = {
    ...{ transaction_type: 'deposit', amount: 77.5, bank_reference_no: null, description: '', notes: null },
    transaction_date: clock.now() as BookingTime,
  }
  const known = server.entries.map((one) => one.id)
  await order('fail', { path: ACCOUNTS, method: 'POST', status: 502 })
  const beside = accounts.newEntry(id, 'deposit', known)
  expect(await accounts.record(accounts.newEntry(id, 'deposit', known), id, request)).toBe('unknown')
  expect(await accounts.record(beside, id, { ...request, amount: 88 })).toBe('refused')
  expect(beside.saving.refusal?.code).toBe(SENT_ELSEWHERE)
  const ends = [app, open()].map(async (window) => {
    await window.session.isAuthenticated()
    const his = window.get(BankAccounts)
    const saving = his.newEntry(id, 'deposit', known)
    await saving.bringBack()
    return his.record(saving, id, request)
  })
  expect(await Promise.all(ends)).toEqual(['saved', 'saved'])
  expect(server.entries.filter(({ amount }) => amount === 77.5)).toHaveLength(1)
})

test('what one window is refused, another one that brought it back meanwhile doesn’t send: both would book it', async () => {
  const { open, accounts, server, order, clock } = await owner()
  const { id } = accounts.list.value![0]!
  const request = {
    ...{ transaction_type: 'deposit', amount: 77.5, bank_reference_no: null, description: '', notes: null },
    transaction_date: clock.now() as BookingTime,
  }
  await order('fail', { path: ACCOUNTS, method: 'POST', status: 500 })
  await order('delay', { path: ACCOUNTS, method: 'POST', ms: 1000 })
  const saving = accounts.newEntry(id, 'deposit', [])
  const first = accounts.record(saving, id, request)
  await settle()
  const window = open()
  await window.session.isAuthenticated()
  const beside = window.get(BankAccounts)
  const same = beside.newEntry(id, 'deposit', undefined)
  expect(await same.bringBack()).toEqual(request)
  const second = beside.record(same, id, request)
  await settle()
  await clock.move(1000)
  expect([await first, await second, same.saving.refusal?.code]).toEqual(['refused', 'refused', SENT_ELSEWHERE])
  expect(await accounts.record(saving, id, request)).toBe('saved')
  // A second tap doesn't send it either: the user may not have read why it was refused.
  expect(await beside.record(same, id, request)).toBe('refused')
  expect(server.entries.filter(({ amount }) => amount === 77.5)).toHaveLength(1)
})

test('an entry of a phone whose clock had just jumped ahead isn’t booked again after a restart either', async () => {
  const phoneClock = testClock()
  const { open, accounts, server, order, clock } = await owner({ clock: phoneClock })
  const { id } = accounts.list.value![0]!
  await clock.move(2000)
  phoneClock.set(new Date('2026-01-17T06:30:00Z'))
  await order('fail', { path: ACCOUNTS, method: 'POST', cut: true })
  await order('fail', { path: ACCOUNTS, method: 'GET', status: 400 })
  const request = {
    ...{ transaction_type: 'deposit', amount: 77.5, bank_reference_no: null, description: '', notes: null },
    transaction_date: new Date('2026-01-15T06:30:00.000Z') as BookingTime,
  }
  expect(await accounts.record(accounts.newEntry(id, 'deposit', undefined), id, request)).toBe('unknown')
  const restarted = open()
  await restarted.session.isAuthenticated()
  const later = restarted.get(BankAccounts)
  const same = later.newEntry(id, 'deposit', undefined)
  await same.bringBack()
  expect(await later.record(same, id, request)).toBe('unknown')
  expect(server.entries.filter(({ amount }) => amount === 77.5)).toHaveLength(1)
})

test('an entry is found behind fifty newer ones, and not booked again', async () => {
  const { app, accounts, server, order } = await owner()
  const { id } = accounts.list.value![0]!
  const earlier = new Date(app.platform.clock.now().getTime() - 100 * 86_400_000)
  const request = {
    ...{ transaction_type: 'deposit', amount: 77.5, bank_reference_no: null, description: '', notes: null },
    transaction_date: earlier as BookingTime,
  }
  const saving = accounts.newEntry(id, 'deposit', [])
  await order('fail', { path: ACCOUNTS, method: 'POST', cut: true })
  await order('fail', { path: ACCOUNTS, method: 'GET', status: 400 })
  expect(await accounts.record(saving, id, request)).toBe('unknown')
  const account = server.all.find((one) => one.id === id)!
  const createdAt = new Date(app.platform.clock.now().getTime() + 1000)
  // One of the fifty is dated before the entry, though it was written down after it.
  const late = new Date(earlier.getTime() - 86_400_000)
  for (let i = 0; i < 50; i++) {
    server.book(account, { type: 'deposit', amount: 1, date: i === 25 ? late : createdAt, createdAt })
  }
  expect(await accounts.record(saving, id, request)).toBe('saved')
  expect(server.entries.filter(({ amount }) => amount === 77.5)).toHaveLength(1)
})

test('an entry that equals a colleague’s of that day is asked about, unless it names another slip', async () => {
  const { accounts, server, world, order, clock } = await owner()
  const { id } = accounts.list.value![0]!
  const account = server.all.find((one) => one.id === id)!
  const now = clock.now()
  const createdBy = world.get(People).known('9000000003').id
  server.book(account, { type: 'deposit', amount: 77.5, date: now, createdAt: now, createdBy, reference: 'SLIP 7' })
  const record = async (reference: string | null, day = now) => {
    const asked: string[] = []
    const request = { transaction_type: 'deposit', amount: 77.5, bank_reference_no: reference }
    const rest = { transaction_date: day as BookingTime, description: null, notes: null }
    const entry = accounts.newEntry(id, 'deposit', [])
    entry.saving.isAnother = async (equal) => {
      asked.push(equal.kind)
      return false
    }
    const end = await accounts.record(entry, id, { ...request, ...rest })
    return [end, asked.length]
  }
  expect([await record(null), await record('slip7')]).toEqual([
    ['refused', 1],
    ['refused', 1],
  ])
  expect(await record(null, new Date(now.getTime() - 86_400_000))).toEqual(['saved', 0])
  expect(await record('SLIP 8')).toEqual(['saved', 0])
  // A salesman's slip will be booked when it is approved: whoever enters it, too, is asked before.
  const deposits = world.get(CashDeposits)
  const shopId = world.get(Shops).all[0]!.id
  const slip = deposits.add({
    ...{ person: world.get(People).known('9000000006'), shopId, amount: 77.5, source: 'receipt', notes: {} },
    ...{ accountId: id, slipNumber: '9', photoUrl: null, remark: null, date: now.toISOString() },
  })
  expect(await record('SLIP 8')).toEqual(['saved', 0])
  expect(await record('9')).toEqual(['refused', 1])
  // The slip's entry now bears the name of the user, who has approved it. He is asked all the same.
  deposits.decide(slip, world.get(People).known('9000000001'))
  expect(await record('9')).toEqual(['refused', 1])
  // When the list of colleagues' entries doesn't load, the user's own goes out without it.
  await order('delay', { path: '/api/finance', method: 'GET', times: 2, ms: 60_000 })
  const late = record(null)
  await clock.move(5000)
  expect(await late).toEqual(['saved', 0])
})
