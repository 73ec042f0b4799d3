import { addDays, businessToday, daysBetween } from '#core/time/businessDay.ts'
import { demoId } from '../demo.ts'
import { Expenses } from '../expenses/Expenses.ts'
import { People, type Person } from '../people/People.ts'
import { Purchases } from '../purchases/Purchases.ts'
import { DailySales, paidOf } from '../sales/DailySales.ts'
import { REPORTED_AGO } from '../sales/demoSales.ts'
import { Shops } from '../shops/Shops.ts'
import { isCash, Suppliers } from '../suppliers/Suppliers.ts'
import type { World } from '../World.ts'
import type { CashBook, NewCashEntry } from './CashBook.ts'

/** He takes it to the bank himself. */
export const OWNERS_CASH = 3000
/** What each has in his hands now, by the end of his number. What he had two months ago makes it up. */
const HELD = { '01': OWNERS_CASH, '03': 18_400, '04': 9200, '06': 26_500, '08': 2000 }

/** The last time that the first shop's cash went to the bank: to another one than always. */
export const LAST_DEPOSIT = { ago: 6, amount: 45_000, bank: 'HDFC Bank' }
const USUAL_BANK = 'State Bank of India'

/** By days ago, where the salesman has handed over less than all. He reports the last one. */
const HANDED_OVER: Readonly<Record<number, number>> = { [REPORTED_AGO]: 20_000, [REPORTED_AGO + 1]: 15_000 }

/** What stands on the slip of a deposit that the ledger tells of. */
export const slipOf = (id: string): string => `SB-${10_000 + (Number.parseInt(id.slice(0, 8), 16) % 90_000)}`

type Entry = Omit<NewCashEntry, 'person' | 'shopId' | 'amount'>

/**
 * Two months of cash, made from the sheets, expenses and payments of these days: the sale of a day is settled the next
 * morning, the salesman hands its cash to the manager, and the manager takes it to the bank.
 */
export function demoLedgers(world: World, book: CashBook): void {
  const people = Object.keys(HELD).map((end) => world.get(People).known(`90000000${end}`))
  const [owner, manager, assistant, salesman, other] = people as [Person, Person, Person, Person, Person]
  const [main, station] = world.get(Shops).all.map(({ id }) => id) as [string, string]
  const today = businessToday(world.clock.now())
  const lines: (NewCashEntry & { readonly at: Date })[] = []
  const on = (ago: number, clock: string) => new Date(`${addDays(today, -ago)}T${clock}:00+05:30`)
  const add = (person: Person, at: Date, amount: number, entry: Entry, shopId = person === other ? station : main) =>
    lines.push({ id: demoId(`cash ${lines.length}`), person, shopId, at, amount, ...entry })
  /** Each side is told its own part. Of a request the server tells only the type. */
  const hand = (from: Person, to: Person, at: Date, amount: number, kind = 'collection') => {
    const key = (messageKey: string) => kind === 'collection' && { messageKey }
    add(from, at, -amount, { type: `${kind}_given`, counterparty: to, ...key('cash_given') })
    add(to, at, amount, { type: `${kind}_received`, counterparty: from, ...key('cash_received') })
  }
  /** In whole notes; the rest waits for the next day. */
  const rests = new Map<Person, number>()
  const deposit = (person: Person, ago: number, cash: number) => {
    const all = cash + (rests.get(person) ?? 0)
    rests.set(person, all % 500)
    const about = { type: 'cash_submission', id: demoId(`deposit of ${person.phone} ${ago} days ago`) }
    const taken = { type: 'submission', messageKey: 'cash_deposit', counterparty: USUAL_BANK, about }
    add(person, on(ago, '13:00'), (all % 500) - all, taken)
  }

  for (const sheet of world.get(DailySales).all) {
    const { id: sheetId, day, status, rejection } = sheet
    const { cash } = paidOf(sheet)
    if (status === 'pending' || !cash) continue
    const person = world.get(People).withId(sheet.createdById)!
    const ago = daysBetween(day, today) - 1
    const about = { type: 'daily_sales', id: sheetId }
    add(person, on(ago, '08:50'), cash, { type: 'sale', messageKey: 'cash_sale', day, about, sheetId })
    if (rejection) {
      const params = { event: 'sale_rejected', date: day, amount: cash, note: rejection.reason }
      add(person, on(ago, '09:20'), -cash, { type: 'sale', params, sheetId })
    } else if (person === other) {
      deposit(person, ago, cash)
    } else if (person === salesman) {
      hand(person, manager, on(ago, ago === REPORTED_AGO ? '22:55' : '11:30'), HANDED_OVER[ago] ?? cash)
      if (ago > LAST_DEPOSIT.ago) deposit(manager, ago, cash)
    }
  }
  const about = { type: 'cash_submission', id: demoId('approved deposit') }
  const last = { type: 'submission', messageKey: 'cash_deposit', counterparty: LAST_DEPOSIT.bank, about }
  add(manager, on(LAST_DEPOSIT.ago, '13:00'), -LAST_DEPOSIT.amount, last)

  for (const expense of world.get(Expenses).all.filter(({ payment_method }) => payment_method === 'cash')) {
    const params = { event: 'expense', date: expense.expense_date, note: expense.description }
    const spent = { type: 'expense', messageKey: 'cash_expense', params, about: { type: 'expense', id: expense.id } }
    add(manager, new Date(expense.created_at), -expense.amount, spent)
  }
  world.get(Purchases)
  const suppliers = world.get(Suppliers)
  const begin = new Date(Math.min(...lines.map(({ at }) => at.getTime())) - 3_600_000)
  for (const payment of suppliers.entries.filter(isCash)) {
    const at = new Date(payment.created_at)
    if (at < begin) continue
    add(payment.created_by === owner.id ? owner : manager, at, -payment.amount, suppliers.cashFor(payment))
  }

  hand(manager, assistant, on(3, '15:00'), HELD['04'])
  hand(manager, owner, on(1, '11:30'), 15_000, 'request')
  // Written down and deleted again.
  for (const [clock, amount, event] of [
    ['17:40', -350, 'expense'],
    ['17:55', 350, 'expense_deleted'],
  ] as const) {
    add(manager, on(4, clock), amount, { type: 'expense', params: { event, date: addDays(today, -4), amount: 350 } })
  }
  // What counts have found.
  add(manager, on(4, '21:30'), 100, { type: 'adjustment', messageKey: 'cash_adjustment' })
  add(manager, on(3, '21:30'), -100, { type: 'admin_adjustment' })
  add(manager, on(2, '21:30'), -40, { type: 'round_off' })

  const moved = [...lines]
  for (const [at, held] of Object.values(HELD).entries()) {
    const person = people[at]!
    const since = moved.reduce((sum, line) => (line.person === person ? sum + line.amount : sum), 0)
    if (held !== since) add(person, begin, held - since, { type: 'adjustment' })
  }
  for (const line of lines.sort((a, b) => a.at.getTime() - b.at.getTime())) book.add(line)
  const since = new Date(world.clock.now().getTime() - 14 * 3_600_000).toISOString()
  book.unconfirmed.push({ person: salesman, shopId: main, since, reason: 'parcha_back_unread' })
}
