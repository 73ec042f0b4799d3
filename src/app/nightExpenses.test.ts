/*
 * Follows the expenses of one night from the desk’s question to the cash book, and checks how much
 * leaves his cash when some of them were written by hand before or since. `night` sets up one
 * world, gets his reply of 300 accepted and returns handles that all work on that world, so the
 * order of calls in a test matters. A test opens a review, records it and compares the fall of his
 * balance, `spent`, with what it expects. `asked` gathers the questions put to him on the way.
 */
import { expect, test } from 'vitest'
import { CashBook } from '#backend/cash/CashBook.ts'
import { NightForms } from '#backend/corrections/NightForms.ts'
import { bookExpense } from '#backend/expenses/bookExpense.ts'
import { Expenses } from '#backend/expenses/Expenses.ts'
import { People } from '#backend/people/People.ts'
import { answerWritten } from '#core/pending/answerWritten.ts'
import { utcMidnight } from '#core/time/wireTime.ts'
import { dayReplyBindingFor } from '#data/desk/corrections/bindings.ts'
import { SourceCashExpenseClient } from '#data/desk/corrections/cashExpense/SourceCashExpenseClient.ts'
import { testCorrections } from '#data/desk/corrections/testCorrections.ts'
import { CashExpenseReview } from '#features/desk/corrections/cash-expense/CashExpenseReview.ts'
import { DaySourceReview } from '#features/desk/corrections/day-source/DaySourceReview.ts'
import { KharchState } from '#features/money/expenses/KharchState.ts'

/** The night of the demo world, whose expenses are ₹300. `others` are none of them, and he says so. */
async function night(others: readonly number[] = []) {
  const { app, group, ask, say, read, me, world, order, clock } = await testCorrections('9000000003')
  const place = { groupId: group.id, shopId: group.form.shopId!, stillCurrent: () => true }
  const categoryId = world.get(Expenses).categories.find(({ name }) => name === 'Rent')!.id
  world.get(Expenses).all = []
  const cash = world.get(CashBook).balance(me)
  // Answers for him by the amount: with `others` of [75], an entry of 120 is a part of the night
  // and one of 75 is not.
  const asked = answerWritten(app, ({ amount = 0 }) => !others.includes(amount))
  // Takes an amount through the whole exchange: the desk asks, he replies with the bare number,
  // the two messages give the binding, and the review of that reply is acted on. `loaded` is read
  // only once the review is no longer busy.
  const prove = async (amount: number) => {
    const question = await ask('correction.day_source_reply_requested')
    const binding = dayReplyBindingFor(read(say(`${amount}`, question)), read(question), me.id)!
    const source = new DaySourceReview(app, { ...place, source: { binding } })
    await expect.poll(() => source.run.busy).toBe(false)
    source.seePhoto(source.loaded!.photo)
    await source.act()
    const open = async () => {
      const review = new CashExpenseReview(app, { ...place, binding, view: source.views[0]! })
      await expect.poll(() => review.run.busy).toBe(false)
      return review
    }
    return { source, binding, open }
  }
  const first = await prove(300)
  const { businessDay: day, recordId } = first.binding.target
  /** In the sheet to which both pages lead. */
  const writeRest = async (amount: number) => {
    const form = new KharchState(app, place.shopId, { amount, day })
    form.change({ headKey: 'rent' })
    expect(await form.save()).toBe(amount)
  }
  return {
    ...first,
    order,
    clock,
    asked,
    colleague: world.get(People).known('9000000004'),
    spent: () => cash - world.get(CashBook).balance(me),
    /** When he paid it. */
    write: (amount: number, payment_method = 'cash', by = me) =>
      bookExpense(world, by, {
        ...{ shop_id: place.shopId, category_id: categoryId, amount, description: 'Chai', notes: '' },
        ...{ expense_date: utcMidnight(day), payment_method },
      }),
    /** All that the page asks of him. */
    record: async (review: CashExpenseReview) => {
      // A review that already knows its rest, as after a correction from 300 to 500, skips this
      // and goes straight to the sheet.
      if (!review.isWhole && !review.rest) {
        review.choose(review.categories.heads[0]!)
        review.confirmCash(true)
        await review.record()
      }
      // Looked at afresh, since record() may have found that only a part was written. The rest has
      // to be written before settle() is called.
      if (!review.rest) return
      await writeRest(review.rest)
      await review.settle()
    },
    correctTo: async (amount: number) => {
      const text = `{"denominations":{},"upi":{},"expenses":{"Chai":${amount}}}`
      world.get(NightForms).add({ shopId: place.shopId, day, actorId: me.id, text })
      return (await prove(amount)).open()
    },
    /** As the close of the day sees it, by no answer to the desk. */
    left: async (told: number) => {
      const client = await SourceCashExpenseClient.ofNight(app, { ...place, userId: me.id, businessDay: day, recordId })
      // `told` is the whole sum on the form, not the difference: once 300 is booked, left(500)
      // comes to 0 only after a further 200.
      return client.night.left(told, await client.readSavedAttempt())
    },
  }
}

interface Case {
  before: string
  written: number[]
  others?: number[]
  /** How often he was asked what is written. */
  questions: number
  spent: number
}

// Where a part is there already, only the difference goes out: 100.5 and 19.5 make 120, and 180
// more bring it to 300. What is none of the night comes on top: 120 + 75 + 180 is 375.
test.each<Case>([
  { before: 'nothing was', written: [], questions: 0, spent: 300 },
  { before: 'a part was', written: [100.5, 19.5], questions: 1, spent: 300 },
  { before: 'all was', written: [120.5, 179.5], questions: 1, spent: 300 },
  { before: 'all was, in one', written: [300], questions: 1, spent: 300 },
  { before: 'only something else was', written: [120], others: [120], questions: 1, spent: 420 },
  { before: 'a part and something else were', written: [120, 75], others: [75], questions: 1, spent: 375 },
])('a night’s expenses leave the cash once: $before written before, ₹$spent in the end', async (given) => {
  const { written, others = [], questions, spent: whole } = given
  // The rent, which a colleague has paid out of his own cash.
  const { open, write, colleague, record, correctTo, spent, asked, left } = await night([...others, 200])
  for (const amount of written) write(amount)
  write(300, 'upi')
  // His own balance isn’t touched by this. The 200 equals the rest after the later correction to
  // 500, so it could be mistaken for that rest.
  if (written.length > 0) write(200, 'cash', colleague)
  await record(await open())
  // The items are worked out from left to right, so the second count of `asked` shows that left()
  // itself asked him nothing.
  expect([spent(), asked.length, await left(300), asked.length]).toEqual([whole, questions, 0, questions])
  // The form was wrong. Nobody is asked again about what is none of it.
  const later = await correctTo(500)
  expect(later.rest).toBe(200)
  await record(later)
  expect([spent(), later.isWhole, await left(500)]).toEqual([whole + 200, true, 0])
  expect(asked.slice(questions).flatMap(({ there }) => there.map(({ amount }) => amount))).not.toContain(200)
})

test('a night that is corrected to less after it was booked says that too much has left the cash', async () => {
  const { open, record, correctTo, spent } = await night()
  const review = await open()
  await record(review)
  expect(review.isTooMuch).toBe(false)
  const later = await correctTo(200)
  // No money comes back by itself: 300 stays booked against a form of 200, and the review still
  // counts as whole.
  expect([later.isTooMuch, later.amount, later.isWhole, spent()]).toEqual([true, 300, true, 300])
})

test('what wasn’t paid from his cash isn’t asked about again, until the night’s form says more', async () => {
  const { source, left, spent } = await night()
  await source.sayNotFromCash()
  // His word covers the 300 of that form. A form of 400 leaves all 400 open, not just the 100
  // above it.
  expect([await left(300), await left(400), spent()]).toEqual([0, 400, 0])
})

const RECORDING = { path: '/api/sales/smart-sale/correction-day-source-replies', method: 'POST' }

interface Late {
  first: string
  /**
   * The 504 leaves nothing booked, while `cut` loses the answer to a booking that was made. So 120
   * written since counts towards the 300 after the one, and comes on top of it after the other.
   */
  trouble: object
  /** By hand, a minute later. */
  written: number[]
  others?: number[]
  questions: number
  spent: number
}

test.each<Late>([
  { first: 'never arrived', trouble: { status: 504 }, written: [300], questions: 1, spent: 300 },
  { first: 'never arrived', trouble: { status: 504 }, written: [120], questions: 1, spent: 300 },
  { first: 'never arrived', trouble: { status: 504 }, written: [120], others: [120], questions: 1, spent: 420 },
  { first: 'was booked', trouble: { cut: true }, written: [], questions: 0, spent: 300 },
  { first: 'was booked', trouble: { cut: true }, written: [120], questions: 0, spent: 420 },
])(
  'a night whose first try $first is asked about what was written since: ₹$spent in the end',
  async ({ trouble, written, others, questions, spent: whole }) => {
    const { open, order, clock, write, record, spent, asked } = await night(others)
    const review = await open()
    await order('fail', { ...RECORDING, ...trouble })
    await record(review)
    expect(review.attempt?.end).toBe('unknown')
    await clock.move(60_000)
    for (const amount of written) write(amount)
    await record(review)
    expect([spent(), asked.length, review.isWhole]).toEqual([whole, questions, true])
  },
)
