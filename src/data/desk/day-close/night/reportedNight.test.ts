/*
 * Feeds cash counts and day reports into the backend under test and checks what `reportedNight`
 * makes of the chat after them. The steps build on one another: each record stays in the chat, so
 * a later expectation holds only because of all that came before it. `found` reads the messages
 * again on each call, and `counted` looks at the first entry alone.
 */
import { expect, test } from 'vitest'
import { CashCounts } from '#backend/cash/CashCounts.ts'
import { Declarations } from '#backend/chat/Declarations.ts'
import { fullName, People, type Person } from '#backend/people/People.ts'
import { addDays, businessToday } from '#core/time/businessDay.ts'
import { testCorrections } from '#data/desk/corrections/testCorrections.ts'
import { reportedNight } from './reportedNight.ts'

test('a night’s figures come from its own count, else from the newest of that day, and from the newest report of each person', async () => {
  const { world, group, me, held, clock } = await testCorrections('9000000003')
  const salesman = world.get(People).known('9000000006')
  const day = addDays(businessToday(clock.now()), -1)
  // Notes are all of 500, so a total is 500 times `notes`.
  const count = (person: Person, business_date: string, notes: number, purpose = 'night') => {
    const about = { shop_id: group.form.shopId, purpose, client_count_id: crypto.randomUUID() }
    world.get(CashCounts).record(person, group, { ...about, business_date, denominations: { '500': notes } })
  }
  const found = () => reportedNight(held().messages, day, me.id)
  const counted = () => {
    const [first] = found()
    return [first?.counted?.totalRupees, first?.counted?.isOwn, first?.counted?.by]
  }
  count(me, addDays(day, -1), 9)
  // Read now and compared further down: the 9 notes belong to the day before and must give
  // nothing.
  const before = found()
  // What he has counted at noon isn't the night's cash, whoever counts that.
  count(me, day, 5, 'day')
  expect(counted()).toEqual([2500, true, fullName(me)])
  // With no night count yet the newest one wins, so the colleague's 40 notes replace the user's
  // own 5.
  count(salesman, day, 40, 'day')
  expect(counted()).toEqual([20_000, false, fullName(salesman)])
  count(salesman, day, 2)
  count(salesman, day, 3)
  expect([before, counted()]).toEqual([[], [1500, false, fullName(salesman)]])
  count(me, day, 40)
  count(salesman, day, 4)
  // His own night count of 40 notes stays ahead of the colleague's newer 4.
  expect(counted()).toEqual([20_000, true, fullName(me)])

  const report = (person: Person, digital: { provider: string; amount_paise: number }[], version?: number) =>
    world.get(Declarations).record(person, group, {
      ...{ client_declaration_id: crypto.randomUUID(), shop_id: group.form.shopId, business_date: day },
      ...{ cash_received_paise: 0, digital, expenses: [], handed_over_paise: 0, cash_count_receipt_id: null },
      digital_total_paise: digital.reduce((sum, { amount_paise }) => sum + amount_paise, 0),
      ...{ note: null, expected_version: version ?? null },
    })
  report(salesman, [
    { provider: 'upi', amount_paise: 6000 },
    { provider: 'gpay', amount_paise: 50 },
    { provider: 'card', amount_paise: 100_000 },
  ])
  // 6000 and 50 make 6050 paise; the card amount isn't part of it.
  expect(found()).toMatchObject([
    { counted: { isOwn: true }, reported: { upiTotal: 6050, expenseTotal: 0, isOwn: false, by: fullName(salesman) } },
  ])
  report(world.get(People).known('9000000007'), [])
  report(salesman, [{ provider: 'paytm', amount_paise: 2_000_000 }], 1)
  // Two people have reported now, so the count stands alone and the reports follow, newest first.
  // The salesman's 6050 is gone, as only his newest report is kept.
  expect(found().map(({ counted, reported }) => [counted?.totalRupees, reported?.upiTotal])).toEqual([
    [20_000, undefined],
    [undefined, 2_000_000],
    [undefined, 0],
  ])
})
