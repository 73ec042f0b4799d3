/*
 * Tests when an entry that is about to be written is questioned because a like one is already
 * there, for expenses, cash deposits, bank entries and supplier payments. Each test books entries
 * straight into the backend under some person's name, then lets the owner's phone look for them
 * through the app's own functions. `phoneOfOwner` prepares that phone, and `AlreadyWritten` gives
 * the verdict that `isAsked` turns into true or false.
 */
import { expect, test } from 'vitest'
import { BankAccounts } from '#backend/banks/BankAccounts.ts'
import { CashDeposits } from '#backend/cash/CashDeposits.ts'
import { bookExpense } from '#backend/expenses/bookExpense.ts'
import { Expenses } from '#backend/expenses/Expenses.ts'
import { People } from '#backend/people/People.ts'
import { Suppliers } from '#backend/suppliers/Suppliers.ts'
import { AlreadyWritten, type Around } from '#core/pending/AlreadyWritten.ts'
import { answerWritten } from '#core/pending/answerWritten.ts'
import type { BookingDay, BookingTime } from '#core/pending/FormDay.ts'
import type { ApiResponse } from '#core/server/ApiResponse.ts'
import { MANAGER, OWNER, SALESMAN, signIn, testApp } from '#core/testApp.ts'
import { addDays, businessToday } from '#core/time/businessDay.ts'
import { utcMidnight } from '#core/time/wireTime.ts'
import { BankAccounts as Accounts } from './banks/BankAccounts.ts'
import { DepositClient } from './cash/deposits/DepositClient.ts'
import { expensesAround } from './expenses/expensesAround.ts'
import { paymentsAround } from './suppliers/paymentsAround.ts'

/**
 * The owner is the one who asks in every test, so what MANAGER or SALESMAN has booked is a
 * colleague's entry and what OWNER has booked is the user's own.
 */
async function phoneOfOwner() {
  const phone = testApp()
  await signIn(phone, OWNER)
  const { app, world, clock } = phone
  answerWritten(app, true)
  // Each question comes under a new UUID, as an entry of its own. No answer, or another code than
  // `same_entry`, counts as not asked.
  const isAsked = async (find: () => Promise<Around | ApiResponse>) =>
    (await app.get(AlreadyWritten).whyNot(crypto.randomUUID(), find))?.code === 'same_entry'
  const now = clock.now()
  const person = (phone: string) => world.get(People).known(phone)
  const account = world.get(BankAccounts).mainOf(person(OWNER).tenantId)!
  // Only `around` of the booking is used, never `send`: nothing is booked by asking, so one
  // question can't become the match of the next.
  const type = (transaction_type: string, amount: number, reference: string | null, date = now) => {
    const request = { transaction_type, amount, bank_reference_no: reference, description: null, notes: null }
    const { around } = app.get(Accounts).newEntry(account.id)
    return isAsked(async () => (await around!({ ...request, transaction_date: date as BookingTime }))!)
  }
  return { ...phone, isAsked, type, account, now, today: businessToday(now), person }
}

test('an expense is asked about when a colleague has written it that day, in the same words or under the same head', async () => {
  const { app, world, isAsked, today, person } = await phoneOfOwner()
  const { shop_id: shopId, category_id } = world.get(Expenses).all[0]!
  const book = (by: string, amount: number) =>
    bookExpense(world, person(by), {
      ...{ shop_id: shopId, category_id, amount, description: 'Tempo', notes: '', payment_method: 'cash' },
      expense_date: utcMidnight(today),
    })
  book(MANAGER, 121)
  book(OWNER, 130)
  const ask = (amount: number, [name, description] = ['Diesel', 'Tea']) => {
    const expense = { shopId, day: today as BookingDay, amount, description: description!, category: { name: name! } }
    return isAsked(() => expensesAround(app, expense))
  }
  // The first has other words than "Tempo" and matches by its head, Diesel; the second has another
  // head and matches by its words, whatever their capitals and blanks.
  expect([await ask(121), await ask(121, ['Transport', 'tempo '])]).toEqual([true, true])
  // The amount 121 alone isn't enough when both head and words differ, and the 130 is the owner's
  // own expense.
  expect([await ask(121, ['Rent', 'Godown']), await ask(130)]).toEqual([false, false])
})

test('cash that was taken to the bank is asked about by the day and the next, and when it is typed as a bank entry', async () => {
  const { app, world, isAsked, type, account, today, now, person } = await phoneOfOwner()
  const [deposits, banks] = [world.get(CashDeposits), world.get(BankAccounts)]
  // Shop, account and date are the same for each deposit, so that only person, amount and slip
  // number decide.
  const add = (by: string, amount: number, slipNumber: string) =>
    deposits.add({
      ...{ person: person(by), shopId: deposits.all[0]!.shopId, amount, source: 'receipt', notes: {} },
      ...{ accountId: account.id, slipNumber, photoUrl: null, remark: null, date: now.toISOString() },
    })
  const slip = add(SALESMAN, 77.5, '9')
  add(OWNER, 88.5, '')
  const ask = (totalAmount: number, slipNumber: string, days: number) =>
    isAsked(() => app.get(DepositClient).slipsAround({ totalAmount, slipNumber, day: addDays(today, days) }))
  // With no number typed, the amount is enough on the next day. Slip 09 is taken for slip 9
  // although 70 isn't 77.5, while slip 8 rules out a match in spite of the equal amount.
  expect([await ask(77.5, '', 1), await ask(70, '09', 1), await ask(77.5, '8', 0)]).toEqual([true, true, false])
  // Two days later is too late for a colleague's deposit. The owner's own is asked about on the
  // same day, but no longer on the next.
  expect([await ask(77.5, '', 2), await ask(88.5, '', 0), await ask(88.5, '', 1)]).toEqual([false, true, false])

  // The slip is still undecided here, yet a deposit typed as a bank entry is compared with it. A
  // withdrawal of the same amount isn't.
  expect([await type('deposit', 77.5, null), await type('withdrawal', 77.5, null)]).toEqual([true, false])
  // Its entry bears the name of whoever has approved it, who may not know of it.
  deposits.decide(slip, person(OWNER))
  // Approved by the owner, the deposit is still asked about; reference 10 isn't slip 9, so that
  // one passes as another deposit.
  expect([await type('deposit', 77.5, null), await type('deposit', 77.5, '10')]).toEqual([true, false])
  banks.book(account, { type: 'withdrawal', amount: 66, date: now, createdBy: person(MANAGER).id, reference: 'SLIP 7' })
  banks.book(account, { type: 'withdrawal', amount: 55, date: now, createdBy: person(OWNER).id })
  // The first matches by amount, the second by reference: "slip7" equals "SLIP 7", though 60 isn't
  // 66.
  expect([await type('withdrawal', 66, null), await type('withdrawal', 60, 'slip7')]).toEqual([true, true])
  // A different reference outweighs the equal amount, and the 55 was booked by the owner.
  expect([await type('withdrawal', 66, '8'), await type('withdrawal', 55, null)]).toEqual([false, false])
})

test('a bank entry of an earlier month is asked about, though the account has had more since than its page shows', async () => {
  const { world, type, account, now, person } = await phoneOfOwner()
  const banks = world.get(BankAccounts)
  const then = new Date(now.getTime() - 40 * 86_400_000)
  // `createdAt` is set back as well, so that the entry was really made 40 days ago and not merely
  // dated back.
  banks.book(account, { type: 'withdrawal', amount: 66, date: then, createdAt: then, createdBy: person(MANAGER).id })
  // 60 newer entries overfill the first page of 50, and none is dated before `then`, so
  // `BankAccounts` has to ask again with the limit of 1000 to reach the withdrawal.
  for (let at = 0; at < 60; at++) banks.book(account, { type: 'deposit', amount: 5, date: now })
  expect(await type('withdrawal', 66, null, then)).toBe(true)
})

test('a payment is asked about when a colleague has written it since yesterday', async () => {
  const { app, world, isAsked, order, clock, person } = await phoneOfOwner()
  const suppliers = world.get(Suppliers)
  const vendorId = suppliers.all[0]!.id
  // Copies a payment that is already there and changes its id, vendor, amount, writer and time.
  // The time is read from the clock at each call, and the id is returned so that a test can ask
  // under it.
  const pay = (by: string, amount: number) => {
    const like = suppliers.entries.find(({ transaction_type }) => transaction_type === 'payment')!
    const at = clock.now().toISOString()
    const id = crypto.randomUUID()
    suppliers.book({ ...like, id, vendor_id: vendorId, amount, created_by: person(by).id, created_at: at })
    return id
  }
  const own = pay(MANAGER, 5001)
  pay(OWNER, 6001)
  const ask = (amount: number, given: { id?: string } = {}) =>
    isAsked(() => paymentsAround(app, { id: 'next', vendorId, amount, reference: '', ...given }))
  // An entry that bears the very id being asked under is the same payment, not a second one, so it
  // raises no question.
  expect([await ask(5001), await ask(5001, { id: own }), await ask(5002)]).toEqual([true, false, false])
  expect(await ask(6001)).toBe(false)
  // Who may pay and not see the ledger isn't kept from it.
  await order('fail', { path: '/api/finance/vendors', method: 'GET', status: 403 })
  expect(await ask(5001)).toBe(false)
  // Now the payment of 5001 is three days old, further back than yesterday.
  await clock.move(3 * 86_400_000)
  expect(await ask(5001)).toBe(false)
})
