/*
 * Fills BankAccounts with the demo firm's five accounts, so that the bank agrees with the firm's
 * other books. Cash deposits, UPI takings, expenses and supplier payments not made in cash become
 * lines, joined by the bank's own charges and the owner's drawings. changeBy adds up what the main
 * account's lines do to its balance, and the opening balance is set back by that much, so that
 * booking them all ends at a fixed sum. The inner add then stores each account and books its lines
 * from the oldest on.
 */
import { toPaise } from '#core/money/rupees.ts'
import { addDays, businessToday } from '#core/time/businessDay.ts'
import { CashBook } from '../cash/CashBook.ts'
import { LAST_DEPOSIT, slipOf } from '../cash/demoLedgers.ts'
import { demoId } from '../demo.ts'
import { Expenses } from '../expenses/Expenses.ts'
import { People } from '../people/People.ts'
import { BALAJI } from '../people/tenants.ts'
import { Purchases } from '../purchases/Purchases.ts'
import { DailySales, paidOf } from '../sales/DailySales.ts'
import { isCash, Suppliers } from '../suppliers/Suppliers.ts'
import type { World } from '../World.ts'
import type { BankAccount, BankAccounts, NewBankEntry } from './BankAccounts.ts'

/**
 * Gives the id that add uses for an account of this name, so other code can point to it without a
 * search.
 */
export const accountNamed = (name: string): string => demoId(`${name} of ${BALAJI.name}`)

interface Line extends NewBankEntry {
  readonly createdAt: Date
}

/** What only the bank knows: days ago, the type, and rupees. */
const OF_THE_BANK: readonly [daysAgo: number, type: string, amount: number, more?: Partial<NewBankEntry>][] = [
  [23, 'od_usage', 5000],
  [21, 'od_repayment', 5000],
  [15, 'interest_charge', 250],
  [12, 'bank_charges', 59, { description: 'SMS charges' }],
  [10, 'adjustment', 100.5, { date: null, description: 'Cheque returned' }],
]
/**
 * What the main account holds after its last entry, not what it opens with.
 */
const MAIN_BALANCE = 226_741
const DRAWINGS = 'Owner’s drawings'

/** All that has gone in and out of the firm's accounts since its books began. The newest entry leaves what is there now. */
export function demoAccounts(world: World, accounts: BankAccounts): void {
  const today = businessToday(world.clock.now())
  /** In the evening: the same money has come by then, whatever time it is now. */
  const ago = (days: number) => new Date(`${addDays(today, -days)}T20:00:00+05:30`)
  const owner = world.get(People).known('9000000001').id
  // What the caller gives in account replaces the defaults. A balance given here is the opening
  // one, and the lines then move it.
  const add = (name: string, number: string, account: Partial<BankAccount>, lines: readonly Line[] = []): void => {
    const whole: BankAccount = {
      id: accountNamed(name),
      tenantId: BALAJI.id,
      bankName: 'State Bank of India',
      accountNumber: number,
      holderName: BALAJI.name,
      ifscCode: 'SBIN0001234',
      branchName: 'Main Road',
      accountType: 'current',
      balance: 0,
      odLimit: 0,
      usedOd: 0,
      odInterestRate: 0,
      isActive: true,
      isDefault: false,
      notes: null,
      createdBy: owner,
      createdAt: ago(400),
      deletedAt: null,
      ...account,
    }
    accounts.all.push(whole)
    // Each entry records the balance before and after it, so booking out of order would give a
    // history that doesn't add up.
    for (const line of lines.toSorted((a, b) => a.createdAt.getTime() - b.createdAt.getTime())) {
      // The line is spread last, so its own date wins, even the null of the returned cheque.
      accounts.book(whole, { date: line.createdAt, createdBy: owner, ...line })
    }
  }

  const deposits = world.get(CashBook).entries.filter(({ type }) => type === 'submission')
  // The cash book holds a submission as money leaving, so its sign is turned: -1,000 there is a
  // deposit of 1,000 here.
  const cash = deposits.map(({ amount, about, at: createdAt }): Line => {
    return { type: 'deposit', amount: -amount, reference: slipOf(about!.id), about: about!, createdAt }
  })
  // Finds the deposit by its position, which works only on cash itself, since that has one line
  // for each of deposits in the same order. On a filtered list the index would point to another
  // deposit.
  const isLast = (_line: Line, at: number) => deposits[at]!.counterparty === LAST_DEPOSIT.bank
  // The first submission marks the start of the books, so the cash book must have at least one.
  const begin = deposits[0]!.at
  const others = [...upiOf(world), ...spentFrom(world), ...paidFrom(world).filter(({ createdAt }) => createdAt > begin)]
  const lines = [...cash.filter((line, at) => !isLast(line, at)), ...others]
  for (const [days, type, amount, more] of OF_THE_BANK) lines.push({ type, amount, createdAt: ago(days), ...more })
  // The owner takes home what a week has left over, in round sums.
  for (let days = 7; ago(days) > begin; days += 7) {
    // A week runs from just after its first moment up to and including its last, so no line falls
    // into two weeks. The drawing is dated at the last moment, and as the loop goes back in time,
    // earlier weeks don't count it.
    const [createdAt, before] = [ago(days), ago(days + 7)]
    const [first, last] = [before.getTime(), createdAt.getTime()]
    const week = lines.filter(({ createdAt: at }) => at.getTime() <= last && at.getTime() > first)
    // Rounds down to full ten thousands: 47,300 left over gives 40,000. Less than 10,000, or a
    // loss, gives no drawing.
    const amount = Math.floor(changeBy(week) / 10_000) * 10_000
    if (amount > 0) lines.push({ type: 'withdrawal', amount, description: DRAWINGS, createdAt })
  }
  // Needs the complete lines, drawings included. If they add up to 200,000, the account opens with
  // 26,741 and ends at 226,741.
  add('Main account', '00123456784021', { isDefault: true, balance: MAIN_BALANCE - changeBy(lines) }, lines)

  const credit = { bankName: 'HDFC Bank', ifscCode: 'HDFC0000321', accountType: 'cash_credit', branchName: null }
  // The fee of 140,000 takes the opening 20,000 and then 120,000 of the overdraft. The deposit is
  // drawn again in full two days later, which leaves a balance of 0 with 120,000 used.
  add('Cash credit', '50200018877', { ...credit, odLimit: 500_000, odInterestRate: 11.5, balance: 20_000 }, [
    { type: 'withdrawal', amount: 140_000, description: 'Licence fee', createdAt: ago(20) },
    ...cash.filter(isLast),
    { type: 'withdrawal', amount: LAST_DEPOSIT.amount, description: DRAWINGS, createdAt: ago(LAST_DEPOSIT.ago - 2) },
  ])
  const savings = { bankName: 'Canara Bank', ifscCode: 'CNRB0002210', accountType: 'savings', balance: 120 }
  // The charge is more than the account has, and there is no overdraft: 120 less 354.50 is 234.50
  // short.
  add('Savings', '1104 1010 2233', savings, [{ type: 'bank_charges', amount: 354.5, createdAt: ago(4) }])
  add('Old current account', '917020044', {
    bankName: 'Axis Bank',
    ifscCode: 'UTIB0000045',
    isActive: false,
    balance: 1500,
  })
  add('Closed account', '3300220011', { bankName: 'Vijaya Bank', isActive: false, deletedAt: ago(90) })
}

/**
 * Overdraft entries leave the balance alone, and a type not named here takes money out. A deposit
 * of 1,000, charges of 59 and an od_repayment of 5,000 change it by 941.
 */
const SIGNS: Readonly<Record<string, number>> = { deposit: 1, od_usage: 0, od_repayment: 0 }
const changeBy = (lines: readonly Line[]): number =>
  lines.reduce((paise, { type, amount }) => paise + toPaise(amount) * (SIGNS[type] ?? -1), 0) / 100

/** What customers have paid by phone is there the next morning. */
const upiOf = (world: World): Line[] =>
  world
    .get(DailySales)
    .all.filter((sheet) => sheet.status === 'approved' && paidOf(sheet).upi > 0)
    .map((sheet) => ({
      type: 'deposit',
      amount: paidOf(sheet).upi,
      description: 'UPI',
      about: { type: 'daily_sales', id: sheet.id },
      createdAt: new Date(`${addDays(sheet.day, 1)}T06:00:00+05:30`),
    }))

/**
 * Expenses paid in cash are left out, as they don't pass through the bank.
 */
const spentFrom = (world: World): Line[] =>
  world
    .get(Expenses)
    .all.filter(({ payment_method }) => payment_method !== 'cash')
    .map(({ id, amount, description, created_at }) => ({
      type: 'withdrawal',
      amount,
      description,
      about: { type: 'expense', id },
      createdAt: new Date(created_at),
    }))

/**
 * Purchases has to be asked for before the suppliers' entries are read, or the payments it brings
 * would be missing from the bank.
 */
function paidFrom(world: World): Line[] {
  // They bring payments of their own.
  world.get(Purchases)
  const suppliers = world.get(Suppliers)
  // Only payments not made in cash count. A blank reference_no becomes null rather than an empty
  // text.
  return suppliers.entries
    .filter((entry) => entry.transaction_type === 'payment' && !isCash(entry))
    .map((payment) => ({
      type: 'withdrawal',
      amount: payment.amount,
      description: suppliers.nameOf(payment),
      reference: String(payment.reference_no || '') || null,
      about: { type: 'vendor_transaction', id: payment.id },
      createdAt: new Date(payment.created_at),
    }))
}
