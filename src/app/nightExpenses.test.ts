import { expect, test } from 'vitest'
import { CashBook } from '#backend/cash/CashBook.ts'
import { NightForms } from '#backend/corrections/NightForms.ts'
import { bookExpense } from '#backend/expenses/bookExpense.ts'
import { Expenses } from '#backend/expenses/Expenses.ts'
import { People } from '#backend/people/People.ts'
import { utcMidnight } from '#core/time/wireTime.ts'
import { dayReplyBindingFor } from '#data/desk/corrections/bindings.ts'
import { testCorrections } from '#data/desk/corrections/testCorrections.ts'
import { CashExpenseReview } from '#features/desk/corrections/cash-expense/CashExpenseReview.ts'
import { DaySourceReview } from '#features/desk/corrections/day-source/DaySourceReview.ts'
import { KharchState } from '#features/money/expenses/KharchState.ts'

/** The night of the demo world, whose expenses are ₹300. */
async function night() {
  const { app, group, ask, say, read, me, world, order, clock } = await testCorrections('9000000003')
  const place = { groupId: group.id, shopId: group.form.shopId!, stillCurrent: () => true }
  const categoryId = world.get(Expenses).categories.find(({ name }) => name === 'Rent')!.id
  world.get(Expenses).all = []
  const cash = world.get(CashBook).balance(me)
  const prove = async (amount: number) => {
    const question = await ask('correction.day_source_reply_requested')
    const binding = dayReplyBindingFor(read(say(`${amount}`, question)), read(question), me.id)!
    const source = new DaySourceReview(app, { ...place, source: { binding } })
    await expect.poll(() => source.run.busy).toBe(false)
    source.seePhoto(source.loaded!.photo)
    await source.act()
    const review = new CashExpenseReview(app, { ...place, binding, view: source.view! })
    await expect.poll(() => review.run.busy).toBe(false)
    return { review, day: binding.target.businessDay }
  }
  const { review, day } = await prove(300)
  return {
    review,
    order,
    clock,
    colleague: world.get(People).known('9000000004'),
    spent: () => cash - world.get(CashBook).balance(me),
    /** When he paid it. */
    write: (amount: number, payment_method = 'cash', by = me) =>
      bookExpense(world, by, {
        ...{ shop_id: place.shopId, category_id: categoryId, amount, description: 'Chai', notes: '' },
        ...{ expense_date: utcMidnight(day), payment_method },
      }),
    /** In the sheet to which both pages lead. */
    writeRest: async (amount: number) => {
      const form = new KharchState(app, place.shopId, { amount, day })
      form.change({ headKey: 'rent' })
      expect(await form.save()).toBe(amount)
    },
    correctTo: async (amount: number) => {
      const text = `{"denominations":{},"upi":{},"expenses":{"Chai":${amount}}}`
      world.get(NightForms).add({ shopId: place.shopId, day, actorId: me.id, text })
      return (await prove(amount)).review
    },
  }
}

type Said = 'same' | 'another' | 'rest'

async function record(review: CashExpenseReview, said?: Said) {
  let missing: number | undefined
  review.choose(review.loaded!.categories[0]!)
  review.confirmCash(true)
  const end = await review.record(async (_, rest) => {
    missing = rest
    return said
  })
  return { end, missing }
}

interface Case {
  before: string
  written: number[]
  said: Said
  /** Of what he was asked. */
  missing: number | undefined
  spent: number
  /** The night's form says ₹500 later: what is missing then. */
  raised?: number
}

test.each([
  { before: 'none', written: [], said: 'another', missing: undefined, spent: 300 },
  { before: 'a part', written: [100.5, 19.5], said: 'rest', missing: 180, spent: 300 },
  { before: 'all', written: [120.5, 179.5], said: 'same', missing: 0, spent: 300 },
  { before: 'only others', written: [120], said: 'another', missing: 180, spent: 420 },
  { before: 'none', written: [], said: 'another', missing: undefined, spent: 500, raised: 200 },
  { before: 'only others', written: [120], said: 'another', missing: 180, spent: 620, raised: 200 },
  { before: 'a part', written: [120], said: 'rest', missing: 180, spent: 500, raised: 200 },
] as Case[])(
  'a night’s expenses leave the cash once: $before were written before, ₹$spent in the end',
  async (given) => {
    const { review, write, writeRest, correctTo, spent } = await night()
    for (const amount of given.written) write(amount)
    write(300, 'upi')
    if (given.written.length > 0) expect(await record(review)).toEqual({ end: undefined, missing: given.missing })
    const { end, missing } = await record(review, given.said)
    expect(missing).toBe(given.missing)
    if (typeof end === 'number') await writeRest(end)
    expect(await review.isWhole()).toBe(true)
    if (given.raised) {
      const later = await correctTo(500)
      const rest = later.attempt ? later.loaded!.missing : (await record(later, 'rest')).end
      expect([rest, later.amount]).toEqual([given.raised, 500])
      await writeRest(given.raised)
      expect([await later.isWhole(), later.loaded!.missing]).toEqual([true, 0])
    }
    expect(spent()).toBe(given.spent)
  },
)

test('a night that is corrected to less after it was booked says that too much has left the cash', async () => {
  const { review, correctTo, spent } = await night()
  await record(review)
  expect(review.isTooMuch).toBe(false)
  const later = await correctTo(200)
  expect([later.isTooMuch, later.amount, later.loaded!.missing, spent()]).toEqual([true, 300, 0, 300])
})

test('a colleague’s expense counts as part of a night that has become more, and is named beside it', async () => {
  const { review, write, colleague, correctTo } = await night()
  await record(review)
  write(200, 'cash', colleague)
  const { missing, ofNight } = (await correctTo(500)).loaded!
  expect([missing, ofNight.map(({ amount }) => amount).sort()]).toEqual([0, [200, 300]])
})

const RECORDING = { path: '/api/sales/smart-sale/correction-day-source-replies', method: 'POST' }

interface Late {
  first: string
  trouble: object
  /** By hand, a minute later. */
  written: number[]
  said?: Said
  missing?: number
  spent: number
}

test.each([
  { first: 'never arrived', trouble: { status: 504 }, written: [300], said: 'same', missing: 0, spent: 300 },
  { first: 'never arrived', trouble: { status: 504 }, written: [120], said: 'rest', missing: 180, spent: 300 },
  { first: 'never arrived', trouble: { status: 504 }, written: [120], said: 'another', missing: 180, spent: 420 },
  { first: 'was booked', trouble: { cut: true }, written: [], spent: 300 },
  { first: 'was booked', trouble: { cut: true }, written: [120], spent: 420 },
] as Late[])(
  'a night whose first try $first is asked about what was written since: ₹$spent in the end',
  async ({ trouble, written, said, missing, spent: whole }) => {
    const { review, order, clock, write, writeRest, spent } = await night()
    await order('fail', { ...RECORDING, ...trouble })
    await record(review)
    expect(review.attempt?.end).toBe('unknown')
    await clock.move(60_000)
    for (const amount of written) write(amount)
    const again = await record(review, said)
    expect(again.missing).toBe(missing)
    if (typeof again.end === 'number') await writeRest(again.end)
    expect(spent()).toBe(whole)
  },
)
