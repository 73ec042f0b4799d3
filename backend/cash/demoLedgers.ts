import { addDays, businessToday } from '#core/time/businessDay.ts'
import { chance, demoId } from '../demo.ts'
import { People, type Person } from '../people/People.ts'
import { Shops } from '../shops/Shops.ts'
import type { World } from '../World.ts'
import type { CashBook, NewCashEntry } from './CashBook.ts'

const HOUR = 3_600_000
const DAYS = 60
/** The last week holds one of each kind that the server knows. */
const WEEK = 7

/** He takes it to the bank himself. */
export const OWNERS_CASH = 3000

type Line = [amount: number, type: string, more?: Partial<NewCashEntry>]

/**
 * Two months of the first shop: the salesman sells and hands the cash to the manager, who takes it to the bank. What
 * each held at the beginning makes up what he holds now.
 */
export function demoLedgers(world: World, book: CashBook): void {
  const people = world.get(People)
  const [owner, manager, assistant, salesman] = ['01', '03', '04', '06'].map((end) =>
    people.known(`90000000${end}`),
  ) as [Person, Person, Person, Person]
  const shopId = world.get(Shops).all[0]!.id
  const now = world.clock.now()
  const ago = (hours: number) => new Date(now.getTime() - hours * HOUR)
  const lines: NewCashEntry[] = []
  const add = (person: Person, hours: number, [amount, type, more]: Line) =>
    lines.push({ id: demoId(`cash ${lines.length}`), person, shopId, at: ago(hours), amount, type, ...more })
  /** Each side is told its own part. Of a request the server tells only the type. */
  const hand = (from: Person, to: Person, hours: number, amount: number, kind = 'collection') => {
    const [given, received] =
      kind === 'collection' ? [{ messageKey: 'cash_given' }, { messageKey: 'cash_received' }] : []
    add(from, hours, [-amount, `${kind}_given`, { counterparty: to, ...given }])
    add(to, hours, [amount, `${kind}_received`, { counterparty: from, ...received }])
  }

  /** Older sheets than those of a month are gone. */
  const sheetOf = (back: number) => ({ type: 'daily_sales', id: demoId(`sale of ${shopId} ${back} days ago`) })
  const next = chance('cash of the first shop')
  for (let back = DAYS; back > WEEK; back--) {
    const amount = 8000 + Math.floor(next() * 90) * 100
    add(salesman, back * 24 + 5, [amount, 'sale', { messageKey: 'cash_sale', about: sheetOf(back) }])
    hand(salesman, manager, back * 24 + 3, amount)
    add(manager, back * 24 + 1, [-amount, 'submission', { messageKey: 'cash_deposit', counterparty: 'Main account' }])
  }

  const date = addDays(businessToday(now), -3)
  const event = (name: string, amount: number, note?: string): Partial<NewCashEntry> => ({
    params: { event: name, date, amount, ...(note && { note }) },
  })
  const week: readonly Line[] = [
    [9800, 'sale', { messageKey: 'cash_sale', about: sheetOf(WEEK) }],
    [-9000, 'submission', { messageKey: 'cash_deposit', counterparty: 'Main account' }],
    [-450, 'expense', { messageKey: 'cash_expense' }],
    [100, 'adjustment', { messageKey: 'cash_adjustment' }],
    [-60, 'sale', { messageKey: 'cash_other' }],
    [7200, 'sale'],
    [-7000, 'deposit', { counterparty: 'Cash credit' }],
    [-800, 'payment'],
    [-300, 'purchase'],
    [-75, 'submission'],
    [-100, 'admin_adjustment'],
    [-40, 'round_off'],
    [-350, 'expense', event('expense', 350, 'Safai')],
    [350, 'expense', event('expense_deleted', 350)],
    [50, 'expense', event('expense_changed', 50)],
    [-1240, 'sale', event('sale_reverted', 1240)],
    [-900, 'sale', event('sale_rejected', 900, 'Galat din')],
    [-120, 'expense', { description: 'Chai aur nashta' }],
    [-900, 'expense', { description: 'बिजली का बिल' }],
  ]
  for (const [at, line] of week.entries()) add(manager, WEEK * 24 - at * 7, line)
  hand(manager, salesman, 30, 2000)
  hand(salesman, manager, 28, 6500)
  hand(manager, salesman, 26, 1500, 'request')
  hand(salesman, manager, 25, 1000, 'request')

  const holds = (person: Person, amount: number, hours: number) => {
    const since = lines.filter((line) => line.person === person).reduce((sum, line) => sum + line.amount, 0)
    lines.push({
      id: demoId(`first cash of ${person.phone}`),
      person,
      shopId,
      at: ago(hours),
      amount: amount - since,
      type: 'adjustment',
    })
  }
  holds(manager, 18_400, DAYS * 24 + 12)
  holds(salesman, 26_500, DAYS * 24 + 12)
  holds(assistant, 9200, 3 * 24)
  holds(owner, OWNERS_CASH, 2 * 24)
  for (const line of lines.sort((a, b) => a.at!.getTime() - b.at!.getTime())) book.add(line)
  book.unconfirmed.push({ person: salesman, shopId, since: ago(14).toISOString(), reason: 'parcha_back_unread' })
}
