/*
 * Plays four weeks of bookings through two signed-in apps and counts how often the check for an
 * entry already written had to ask. Each entry goes through `enter`, which runs the check and adds
 * to the tally of its kind, and is booked only afterwards, so later entries are checked against it
 * but it never meets itself. All choices come from one seeded sequence. At the end the tallies
 * become a single figure with an upper limit.
 */
import { Expenses } from '#backend/expenses/Expenses.ts'
import { People } from '#backend/people/People.ts'
import { Shops } from '#backend/shops/Shops.ts'
import { Shelves } from '#backend/stock/Shelves.ts'
import { Suppliers } from '#backend/suppliers/Suppliers.ts'
import { AlreadyWritten, type Around } from '#core/pending/AlreadyWritten.ts'
import { answerWritten } from '#core/pending/answerWritten.ts'
import { newEntryId } from '#core/pending/EntryId.ts'
import type { BookingDay } from '#core/pending/FormDay.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import type { ApiResponse } from '#core/server/ApiResponse.ts'
import { MANAGER, OWNER, signIn, testApp } from '#core/testApp.ts'
import { businessToday } from '#core/time/businessDay.ts'
import { ExpenseService } from '#data/money/expenses/ExpenseService.ts'
import { expensesAround } from '#data/money/expenses/expensesAround.ts'
import { paymentsAround } from '#data/money/suppliers/paymentsAround.ts'
import { saleBody, totalOfItems } from '#data/sales/sale-entry/SaleRequest.ts'
import { createSale } from '#data/sales/sale-entry/saleEntryCalls.ts'
import { writtenSales } from '#data/sales/sales/writtenSales.ts'
import { billsAround } from '#data/stock/purchases/billsAround.ts'
import { StockPurchaseService } from '#data/stock/purchases/StockPurchaseService.ts'
import type { Bench } from './Bench.ts'

const EVENINGS = 28
const DAY_MS = 86_400_000
/** What a shop spends each evening. Both people drink tea. */
const SPENT = [
  ['Tea', 40, 50, 60],
  ['Tea', 40, 50, 60],
  ['Ice', 100, 120],
  ['Transport', 150, 200, 250],
  ['Cleaning', 100],
  ['Snacks', 60, 80, 100, 120],
] as const

/**
 * Plain evenings of a shop with two counters, and a person at each: a sale each, six expenses, orders, payments. All of it
 * is honest, so each question whether it is written already is needless, and one that comes each evening is answered
 * without reading.
 */
export default async function plainEvenings(bench: Bench): Promise<void> {
  const phone = testApp()
  const beside = testApp({}, phone)
  const { world, clock } = phone
  const people = [phone, beside]
  await signIn(phone, OWNER)
  await signIn(beside, MANAGER)
  // One list for each person, in the order of `people`; `enter` reads its growth.
  const asked = people.map(({ app }) => answerWritten(app, false))
  const { id: shopId } = world.get(Shops).all[0]!
  const shelf = world.get(Shelves).of(shopId)
  const suppliers = world.get(Suppliers)
  const { category_id: categoryId } = world.get(Expenses).all[0]!
  // The draws depend on their order: one more call anywhere shifts all that follow, and with them
  // the figure at the end.
  const any = numbers(7)
  const one = <T>(all: readonly T[]) => all[any(all.length)]!
  const questions = { sale: 0, expense: 0, bill: 0, payment: 0 }

  // Checks an entry without booking it. A refusal ends the bench, since every entry here is meant
  // to be accepted.
  const enter = async (
    kind: keyof typeof questions,
    who: number,
    around: () => Promise<Around | ApiResponse | undefined>,
  ) => {
    // The list keeps growing over all evenings, so only the difference belongs to this entry.
    const before = asked[who]!.length
    const refusal = await people[who]!.app.get(AlreadyWritten).whyNot(crypto.randomUUID(), around)
    if (refusal) throw new Error(`A ${kind} could not be entered`)
    questions[kind] += asked[who]!.length - before
  }
  // A refused booking must stop the run: later checks would otherwise look at a shop that lacks
  // it, and the count would mean less.
  const taken = async (answer: Promise<ApiResponse>) => {
    if (!(await answer).success) throw new Error('The server has refused it')
  }
  // Takes each of up to 40 products with a chance of one in three, so about 13 lines, with
  // quantities from 1 to `most`.
  const linesOf = (most: number, from: number) =>
    shelf
      .slice(from, from + 40)
      .filter(() => any(3) === 0)
      .map(({ product: { id: productId } }) => ({ productId, quantity: 1 + any(most), unitPrice: 500 }))
      .map((line) => ({ ...line, totalAmount: line.quantity * 500, totalPrice: line.quantity * 500 }))

  for (let evening = 0; evening < EVENINGS; evening++) {
    // Moved before the day is read, so even the first evening lies a full day after the sign-in.
    await clock.move(DAY_MS)
    const day = businessToday(clock.now()) as BookingDay
    for (const [who, { app }] of people.entries()) {
      // The counters draw from products 0 to 39 and 20 to 59. The shared twenty let both sell the
      // same goods on one day, as honest sales do.
      const items = linesOf(12, who * 20)
      await enter('sale', who, () => writtenSales(app, { shopId, day, items }))
      // Paid wholly in cash, so the payment matches the sum of the lines.
      const paid = { cash: totalOfItems(items), card: 0, upi: 0, credit: 0 }
      const sale = { shopId, day, items, paid, expenses: [], notes: '', imageUrls: [] }
      await taken(createSale(app.get(ApiClient), saleBody(sale), newEntryId()))
    }
    for (const [at, [description, ...amounts]] of SPENT.entries()) {
      // The first two expenses are the teas, one for each person, often with the same amount. The
      // others fall to either by chance.
      const [who, amount] = [at < 2 ? at : any(2), one(amounts)]
      const { app } = people[who]!
      const expense = { shopId, day, amount, description, category: { name: description } }
      await enter('expense', who, () => expensesAround(app, expense))
      await taken(
        app.get(ExpenseService).createExpense({ ...expense, categoryId, paymentMethod: 'cash' }, newEntryId()),
      )
    }
    // The same goods come each week, and are ordered as they run out.
    if (evening % 7 < 2) {
      // True on the first two evenings of a week, which makes eight bills in 28 evenings. Each of
      // the two has its own supplier and its own stretch of the shelf.
      const who = any(2)
      const { app } = people[who]!
      const vendorId = suppliers.all[evening % 7]!.id
      const items = linesOf(3, evening % 7 === 0 ? 0 : 40).map((line) => ({ ...line, quantity: line.quantity * 12 }))
      const bill = { shopId, vendorId, items, receiptNumber: `INV-${7000 + evening}`, receiptDate: day }
      await enter('bill', who, () => billsAround(app, bill))
      await taken(app.get(StockPurchaseService).createPurchaseRequest(bill, newEntryId()))
    }
    // Each person pays a supplier on about one evening in three, on their own draw, so both may
    // pay on the same evening.
    for (const who of people.keys()) {
      if (any(3) > 0) continue
      const { id: vendorId } = suppliers.all[any(2)]!
      const [id, amount] = [newEntryId(), one([5000, 10_000, 20_000])]
      // The id asked about is the one booked below.
      await enter('payment', who, () => paymentsAround(people[who]!.app, { id, vendorId, amount, reference: '' }))
      const by = world.get(People).known([OWNER, MANAGER][who]!).id
      // An earlier payment lends the fields that are not set here, so the suppliers' entries must
      // already hold one.
      const like = suppliers.entries.find(({ transaction_type }) => transaction_type === 'payment')!
      const at = clock.now().toISOString()
      // Booked straight into the backend, hence no answer to pass to `taken`.
      suppliers.book({ ...like, id, vendor_id: vendorId, amount, created_by: by, created_at: at, reference_no: null })
    }
  }
  const all = Object.values(questions).reduce((sum, n) => sum + n, 0)
  const each = Object.entries(questions).map(([kind, n]) => `${kind} ${n}`)
  // The limit is two questions in three evenings over all kinds together: 56 / 3, rounded down to
  // 18. The counts by kind stand in the text, to show where a rise comes from.
  bench.figure({
    what: `In ${EVENINGS} plain evenings, asked without need whether it is written already (${each.join(', ')})`,
    value: all,
    unit: 'times',
    atMost: Math.floor((EVENINGS * 2) / 3),
  })
}

/** The same in each run: below `most`. */
function numbers(seed: number): (most: number) => number {
  // Must not start at 0, which would stay 0 for good.
  let state = seed
  return (most) => {
    // The product stays below 2^47, so it is exact in a double. From seed 7 the first state is
    // 337,897, and with `most` 3 the answer is 1.
    state = (state * 48_271) % 2_147_483_647
    return state % most
  }
}
