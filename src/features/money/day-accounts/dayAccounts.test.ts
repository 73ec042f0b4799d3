/*
 * Runs the states behind the day report form, a person's own page and the check against a test app
 * with a simulated server and a clock moved by hand. Most of it is about what happens to typed
 * text when days change, answers get lost or another phone sends something newer. A usual test
 * loads a day in the own page, opens a form from what that page knows, and then opens a second
 * form to see what the phone has kept. Orders delay or fail calls, and the world's objects change
 * the server's side directly.
 */
import { expect, test } from 'vitest'
import { CashHandovers } from '#backend/cash/CashHandovers.ts'
import { Chats } from '#backend/chat/Chats.ts'
import { Declarations } from '#backend/chat/Declarations.ts'
import { People } from '#backend/people/People.ts'
import { DailySales } from '#backend/sales/DailySales.ts'
import { Shops } from '#backend/shops/Shops.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { settle, signIn, testApp } from '#core/testApp.ts'
import { addDays, businessToday, type IsoDay } from '#core/time/businessDay.ts'
import { ChatGroupsController } from '#data/chat/chat/ChatGroupsController.ts'
import { salesGroup } from '#data/chat/chat/testShop.ts'
import { CashNews } from '#data/money/cash/CashNews.ts'
import { keepCount, recordedCounts } from '#data/money/cash/count/recordedCounts.ts'
import type { DeclReceipt } from '#data/money/day-reports/DeclReceipt.ts'
import { newestOfEach } from '#data/money/day-reports/newestOfEach.ts'
import { DayReportState } from './DayReportState.ts'
import { JaanchState } from './JaanchState.ts'
import { SalesmanKhateState } from './SalesmanKhateState.ts'

/**
 * A signed-in person at the first shop, with his own page and a maker of forms. A form takes its
 * existing report from whatever day the own page shows at that moment, so a test loads the same
 * day there first when the form should know of it. With nothing loaded the form is told 'none',
 * which claims that there is no report; undefined, used in some tests, means that this isn't
 * known.
 */
async function phone() {
  const all = testApp()
  await signIn(all, '9000000006')
  const { id: shopId, name: shopName } = all.world.get(Shops).all[0]!
  // Reckoned from the clock at each call, so after the clock has passed into a new day the same
  // number means another date. Tests that need the old date store it beforehand.
  const dayAgo = (ago: number) => addDays(businessToday(all.clock.now()), -ago)
  const own = new SalesmanKhateState(all.app, shopId)
  const form = (ago: number) =>
    new DayReportState(all.app, {
      shopId,
      shopName,
      role: 'salesman',
      day: dayAgo(ago),
      existing: own.receipt ?? 'none',
    })
  return { ...all, shopId, dayAgo, own, form }
}

test('a report opens as it was written, and another day is another report', async () => {
  const { own, form, dayAgo, order, clock } = await phone()
  await own.show(dayAgo(2))
  const state = form(2)
  const { cash, handedOver, digital, rows, countLink } = state.fields
  expect([cash.text, handedOver.text, digital.get('upi')?.text]).toEqual(['27450', '20000', '18200.50'])
  expect([rows.length, countLink?.rupees, state.replaced?.version, state.problems]).toEqual([1, 7150, 2, []])

  // The sheet of the day that was left comes last, and must not show under the new one.
  await order('delay', { path: '/api/sales/daily-sales', ms: 5000 })
  // Started but not awaited, so that the change of day below overtakes it. Moving the clock by
  // 5,000 ms then lets the delayed answer come in.
  const slow = state.sheet.load()
  const newer = state.show(dayAgo(3))
  await clock.move(5000)
  await Promise.all([slow, newer])
  expect(state.sheet.value?.received).toBe(4_711_000)
  // The cash goes along to the new day. The count, the replaced report and the expected version
  // belong to the day that was left; kept, they would tie the new day's report to the wrong one.
  expect([state.fields.countLink, state.replaced, state.draft.fields.expectedVersion, cash.text]).toEqual([
    undefined,
    undefined,
    undefined,
    '27450',
  ])
})

test('what was typed outlives the app until it is recorded, and never covers a newer report', async () => {
  const { own, form, dayAgo, clock } = await phone()
  await own.show(dayAgo(1))
  const typed = form(1)
  const leave = typed.start()
  typed.fields.cash.type('1500')
  typed.fields.digital.get('gpay')!.type('20.5')
  typed.fields.addRow()
  typed.fields.rows[0]!.purpose.type('Ice')
  typed.fields.rows[0]!.amount.type('80')
  // Typed text has reached the phone after these 300 ms. Tests that open another form straight
  // after typing have to wait this long first.
  await clock.move(300)
  const later = form(1)
  await later.bringBack()
  // The whole body is compared, so that the digital amount and the expense row are covered as well
  // as the cash.
  expect([later.fields.showAllApps, later.draft.toBody()]).toEqual([true, typed.draft.toBody()])
  const other = form(2)
  await other.bringBack()
  // Day 2 gets nothing of what was typed for day 1, since no form was moved from one to the other.
  expect(other.fields.cash.text).toBe('')
  // submit gives something back when the report was recorded and undefined when it was not. Once
  // recorded, the kept text has done its work, and the next form opens empty.
  expect(await later.submit(later.check()!)).toBeDefined()
  leave()
  const next = form(1)
  await next.bringBack()
  expect(next.fields.cash.text).toBe('')
  // This form was still told 'none', because the own page hasn't been loaded since the report was
  // sent. Once it has, the recorded 1500 shows and the 7 does not come back.
  next.fields.cash.type('7')
  await clock.move(300)
  await own.load()
  const newer = form(1)
  await newer.bringBack()
  expect(newer.fields.cash.text).toBe('1500')
})

test('a report lies on the phone before it leaves', async () => {
  const { own, form, dayAgo, order, sent } = await phone()
  await own.show(dayAgo(1))
  const state = form(1)
  state.fields.cash.type('1500')
  await order('delay', { path: '/api/chat/groups', method: 'POST', ms: 5000 })
  void state.submit(state.check()!)
  // The clock stands still, so the delayed request has left but has no answer, and the 300 ms
  // after typing haven't passed either. The text can be there for the second form only if submit
  // itself stores it before sending.
  await expect.poll(() => sent.some((call) => call.startsWith('POST /api/chat/groups'))).toBe(true)
  const later = form(1)
  await later.bringBack()
  expect(later.fields.cash.text).toBe('1500')
})

test('what was typed goes along to another day, and each day opens with its own', async () => {
  const { form, dayAgo } = await phone()
  // Opens a fresh form each time and so tells what the phone holds for a day, not what the form
  // under test has in memory.
  const opened = async (ago: number) => {
    const state = form(ago)
    await state.bringBack()
    return state.fields.cash.text
  }
  const state = form(3)
  state.fields.cash.type('1500')
  await state.show(dayAgo(4))
  // Day 4 had nothing of its own, so the 1500 moves there and day 3 is left empty.
  expect([state.fields.cash.text, await opened(3), await opened(4)]).toEqual(['1500', '', '1500'])

  const other = form(3)
  other.fields.cash.type('20')
  await other.show(dayAgo(4))
  // Day 4 already has its 1500, so the 20 isn't taken along. It stays with day 3 and is there
  // again on the way back, while the 1600 typed meanwhile stays with day 4.
  expect([other.fields.cash.text, await opened(3), await opened(4)]).toEqual(['1500', '20', '1500'])
  other.fields.cash.type('1600')
  await other.show(dayAgo(3))
  expect([other.fields.cash.text, await opened(3), await opened(4)]).toEqual(['20', '20', '1600'])

  // Whoever has only looked at what was typed for a day takes nothing of it along to the next.
  const looking = form(2)
  // Nothing is typed in this form. If the 1600 seen on day 4 counted as its own text, it would be
  // carried into day 2 by the next step.
  await looking.bringBack()
  await looking.show(dayAgo(4))
  await looking.show(dayAgo(2))
  expect([looking.fields.cash.text, await opened(2), await opened(4)]).toEqual(['', '', '1600'])
})

test('what was written without knowing the last report is still there to take its place', async () => {
  const { app, shopId, clock, own, form, dayAgo } = await phone()
  // The form doesn't know that there is a version 2: it was opened without a line.
  const state = form(2)
  state.fields.cash.type('1500')
  // The server holds version 2 and the form believed there was none, so the report is refused.
  // From the refusal the form learns which version it would replace.
  expect(await state.submit(state.check()!)).toBeUndefined()
  expect([state.sending.error, state.replaced?.version]).toEqual([expect.stringContaining('newer version'), 2])
  await own.show(dayAgo(2))
  const again = form(2)
  await again.bringBack()
  expect(again.fields.cash.text).toBe('1500')
  // This form knows of version 2, so the same text is accepted as version 3. The 1500 typed are
  // rupees and the receipt holds paise, 150,000.
  expect(await again.submit(again.check()!)).toMatchObject({ version: 3, cashReceived: 150_000 })

  // The same for a report that was typed without a line, and never sent.
  const blind = new DayReportState(app, { shopId, shopName: '', role: 'salesman', day: dayAgo(2), existing: undefined })
  blind.fields.cash.type('1600')
  await clock.move(300)
  await own.load()
  const later = form(2)
  await later.bringBack()
  expect([later.fields.cash.text, later.replaced?.version]).toEqual(['1600', 3])
})

test('what was typed is there again, whatever the server was found to hold meanwhile', async () => {
  const { own, form, dayAgo, clock, order } = await phone()
  const opened = async () => {
    await own.show(dayAgo(2))
    const state = form(2)
    await state.bringBack()
    return state
  }
  const isKept = () => clock.move(300)
  // The day was chosen in the form, which doesn't know whether there is a report of that day.
  await own.show(dayAgo(1))
  const moved = form(1)
  // The own page has loaded day 1, so after this step the form knows nothing of the version 2 that
  // the server has for day 2.
  await moved.show(dayAgo(2))
  moved.fields.cash.type('1700')
  await isKept()
  const first = await opened()
  expect([first.fields.cash.text, first.replaced?.version]).toEqual(['1700', 2])

  // Typed where the last report was known, and brought back by a form that was opened for another day.
  first.fields.cash.type('1800')
  await isKept()
  await own.show(dayAgo(1))
  const looking = form(1)
  looking.fields.cash.type('5')
  await looking.show(dayAgo(2))
  // Both days have text now, 5 from the form and 1800 kept for day 2. The day's own text wins,
  // though this form was never told of day 2's report.
  expect(looking.fields.cash.text).toBe('1800')

  // Corrected after a try whose answer was lost, though it had arrived.
  await order('fail', { path: '/api/chat/groups/', method: 'POST', cut: true })
  // With cut the report arrives and only the answer is lost: the server has version 3, while
  // submit gives undefined as for a failure. The 1900 typed afterwards must survive finding that
  // version.
  expect(await first.submit(first.check()!)).toBeUndefined()
  first.fields.cash.type('1900')
  await isKept()
  const last = await opened()
  expect([last.fields.cash.text, last.replaced?.version]).toEqual(['1900', 3])
})

test('what was typed over a kept report is newer than what his other phone has sent, and older only than what that sends later', async () => {
  const { app, shopId, own, dayAgo, clock, order, world } = await phone()
  const open = async () => {
    const { hasFailed } = own.report
    // isKept tells the form that the receipt is the phone's own copy after a failed load, so the
    // server may hold a newer one.
    const given = { shopId, shopName: '', role: 'salesman', day: dayAgo(2), isKept: hasFailed }
    const state = new DayReportState(app, { ...given, existing: own.receipt ?? 'none' })
    await state.bringBack()
    return state
  }
  const me = world.get(People).known('9000000006')
  const group = world.get(Chats).group((await salesGroup(app)).id)
  // Records straight on the simulated server, past this phone, which hears of it at its next load.
  // The version passed is the one being replaced, so the calls with 2 and 3 make versions 3 and 4.
  const sendFromOther = (cash: number, version: number) =>
    world.get(Declarations).record(me, group, {
      ...{ client_declaration_id: crypto.randomUUID(), shop_id: shopId, business_date: dayAgo(2) },
      ...{ cash_received_paise: cash, digital: [], digital_total_paise: 0, expenses: [], handed_over_paise: 0 },
      ...{ cash_count_receipt_id: null, note: null, expected_version: version },
    })
  await own.show(dayAgo(2))
  sendFromOther(200_000, 2)
  await clock.move(60_000)
  // Makes the next load fail, so that the own page still has version 2 while the server has 3. The
  // load after the typing succeeds and brings version 3.
  await order('fail', { path: '/api/chat/groups', method: 'GET', status: 503 })
  await own.load()
  const state = await open()
  expect([own.report.hasFailed, state.replaced?.version]).toEqual([true, 2])
  state.fields.cash.type('3000')
  state.fields.note.type('Late')
  await clock.move(300)
  await own.load()
  const again = await open()
  // Version 3 was sent a minute before the typing, so the typed text is the newer of the two and
  // stays, now set to replace version 3.
  expect([again.replaced?.version, again.fields.cash.text, again.fields.note.text]).toEqual([3, '3000', 'Late'])

  await clock.move(120_000)
  sendFromOther(400_000, 3)
  await own.load()
  // Sent two minutes after the typing, version 4 wins, and its 400,000 paise show as 4000.
  expect((await open()).fields.cash.text).toBe('4000')
  // Nor is it there again once the phone has forgotten that report, which it does with the next day's.
  const given = { shopId, shopName: '', role: 'salesman', day: dayAgo(2), existing: undefined, isKept: true }
  expect(await new DayReportState(app, given).bringBack()).toBe(false)
})

test('an empty report that he tried to send hides nothing that is typed for another day', async () => {
  const { form, dayAgo, clock } = await phone()
  const empty = form(4)
  const leave = empty.start()
  // The failed check is the try in the test's name: without a cash amount there is nothing to
  // submit.
  expect(empty.check()).toBeUndefined()
  empty.fields.cash.type('5')
  await clock.move(300)
  empty.fields.cash.type('')
  leave()
  await settle()
  const state = form(3)
  state.fields.cash.type('1500')
  await state.show(dayAgo(4))
  // Day 4 has been typed in and emptied again. That must not count as a text of its own, or the
  // 1500 would be held back as in the case where the day has an amount.
  expect(state.fields.cash.text).toBe('1500')
})

test('a report begins with what was counted of its day, until he takes it off', async () => {
  const { app, form, dayAgo, clock, shopId } = await phone()
  // Stores a count on the phone for day 1 of this shop. The group is a parameter because counts of
  // other groups lie in the same store.
  const counted = async (groupId: string, totalRupees: number) => {
    const id = crypto.randomUUID()
    const of = { shopId, groupId, businessDate: dayAgo(1) }
    const receipt = { ...of, receiptId: id, messageId: id, recordedAt: clock.now(), totalRupees }
    await keepCount(recordedCounts(app), app.session.getUserId()!, receipt)
    return id
  }
  const opened = async (ago: number) => {
    const state = form(ago)
    const leave = state.start()
    await settle()
    return { state, leave }
  }
  // What he has typed before he counted knows nothing of the count.
  const before = await opened(1)
  before.state.fields.cash.type('500')
  await clock.move(300)
  before.leave()
  await counted((await salesGroup(app)).id, 26_500)
  // Same shop and day but another group. If the group weren't looked at, 100 could show up in
  // place of 26,500.
  await counted('of the cash group', 100)

  const { state, leave } = await opened(2)
  // Day 2 is opened first to see that the count stays with the day it was made for.
  expect(state.fields.countLink?.rupees).not.toBe(26_500)
  await state.show(dayAgo(1))
  // The kept text had no count in it, so the link has to be added to what is brought back, without
  // touching the 500.
  expect([state.fields.countLink?.rupees, state.fields.cash.text]).toEqual([26_500, '500'])
  state.fields.cash.type('600')
  await clock.move(300)
  leave()
  // He has found another note, and counted again.
  await counted((await salesGroup(app)).id, 27_000)
  const { state: last, leave: end } = await opened(1)
  expect([last.fields.countLink?.rupees, last.fields.cash.text]).toEqual([27_000, '600'])
  await last.dropCount()
  end()
  // Taking the count off is kept as well; otherwise the next form would link the 27,000 again.
  expect((await opened(1)).state.fields.countLink).toBeUndefined()
})

test('a newer count takes the place of the one that his report names, though he has sent that again since', async () => {
  const { app, own, form, dayAgo } = await phone()
  await own.show(dayAgo(2))
  const { json, groupId, shopId, businessDate } = own.receipt!
  // The counts below are dated backwards from the moment the report was recorded. All of them are
  // older than the report, so what decides is their order among themselves.
  const sentAt = new Date(json.recorded_at as string).getTime()
  const count = (receiptId: string, minutesBefore: number, totalRupees: number) =>
    keepCount(recordedCounts(app), app.session.getUserId()!, {
      ...{ receiptId, messageId: receiptId, groupId, shopId, businessDate: businessDate as IsoDay, totalRupees },
      recordedAt: new Date(sentAt - minutesBefore * 60_000),
    })
  const linked = async () => {
    const state = form(2)
    state.start()
    await settle()
    return state.fields.countLink?.rupees
  }
  // The one that the report names may be of his other phone, and newer.
  await count(crypto.randomUUID(), 90, 100)
  // The phone doesn't have the count that the report names and can't tell which is older, so the
  // 100 doesn't displace the 7150.
  expect(await linked()).toBe(7150)
  await count(json.cash_count_receipt_id as string, 60, 7150)
  await count(crypto.randomUUID(), 30, 6000)
  // Now the named count is known, recorded 60 minutes before the report. The one from 30 minutes
  // before is newer and takes its place, although the report was sent after both.
  expect(await linked()).toBe(6000)
})

test('a phone that is a day ahead reports the day that the server has, like its cash counts', async () => {
  const { app, shopId, dayAgo, clock } = await phone()
  // Taken before the clock moves: afterwards dayAgo(0) would give the phone's wrong date.
  // 86,400,000 ms is one day.
  const [time, today] = [clock.now(), dayAgo(0)]
  await clock.move(86_400_000)
  app.get(ServerClock).hear(new Headers({ Date: time.toUTCString() }))
  expect(new SalesmanKhateState(app, shopId).day).toBe(today)
  expect(new JaanchState(app, shopId).day).toBe(today)
})

test('at twenty past midnight the reports of the evening before are written and looked at', async () => {
  const { app, shopId, dayAgo, clock } = await phone()
  const evening = dayAgo(0)
  // 18:50 UTC is 00:20 of the next date in India, five and a half hours ahead.
  clock.set(new Date(`${evening}T18:50:00Z`))
  expect([SalesmanKhateState, JaanchState].map((Page) => new Page(app, shopId).day)).toEqual([evening, evening])
})

test('only an amount that is none is marked before the first try', async () => {
  const { form } = await phone()
  const state = form(1)
  state.fields.cash.type('12.345')
  // Three decimals can't become an amount by typing on, so the mark comes at once. '20,0' still
  // can and waits for the check, as do a blank cash field and a row with a purpose but no amount.
  expect(state.fields.cash.error).toBe('amountInvalid')
  // On its way to 20,000.
  state.fields.handedOver.type('20,0')
  expect(state.fields.handedOver.error).toBeUndefined()
  state.fields.cash.type(' ')
  state.fields.addRow()
  state.fields.addRow()
  state.fields.rows[1]!.purpose.type('Ice')
  expect([state.fields.cash.error, state.fields.rows[1]!.amount.error]).toEqual([undefined, undefined])
  expect(state.check()).toBeUndefined()
  // After the try, the row with nothing in it still has no error, while the row that has a purpose
  // lacks its amount.
  expect([state.fields.cash.error, state.fields.rows[0]!.amount.error, state.fields.rows[1]!.amount.error]).toEqual([
    'cashMissing',
    undefined,
    'expenseAmount',
  ])
  expect(state.fields.handedOver.error).toBe('amountInvalid')
  state.fields.removeRow(state.fields.rows[0]!)
  // The former second row has moved up and brought its error with it, so an error belongs to the
  // row and not to its position.
  expect(state.fields.rows[0]!.amount.error).toBe('expenseAmount')
  for (let row = 1; row < 25; row++) state.fields.addRow()
  // One row is left and the loop asks for 24 more, which would make 25; the list stops at 20.
  expect([state.fields.rows.length, state.fields.mayAddRow]).toEqual([20, false])
})

test('each card fails by itself, and no old figure stands under another day', async () => {
  const { own, order, dayAgo, world, shopId } = await phone()
  await own.show(dayAgo(3))
  expect([own.receipt?.version, own.cash.value]).toEqual([2, { inHand: 26_500, waiting: 500_000 }])
  await order('fail', { path: '/api/finance/cash/holding', status: 400 })
  const loading = own.show(dayAgo(1))
  // Looked at before the loading is awaited: the old day's figures have to go as soon as the day
  // changes, not when the new answers come.
  expect([own.receipt, own.sheet.value, own.cash.value]).toEqual([undefined, undefined, undefined])
  await loading
  // A report value with an undefined receipt means loaded and none found, unlike a value that is
  // itself undefined.
  expect([own.cash.hasFailed, own.report.value, own.sheet.value?.pending]).toEqual([true, { receipt: undefined }, 1])

  // With a credit of 6 on an amount of 5, the sheet card fails below without any order against its
  // request.
  world.get(DailySales).add({ shopId, day: dayAgo(1), amount: 5, credit: 6 })
  await order('fail', { path: '/api/chat/groups', status: 400 })
  await own.load()
  expect([own.sheet.hasFailed, own.report.hasFailed]).toEqual([true, true])

  await order('fail', { path: '/api/chat/groups/', method: 'GET', status: 404 })
  await own.load()
  // A 404 is read as an answer, that reports aren't available here, and so becomes a value instead
  // of a failure.
  expect(own.report.value).toBe('notAvailable')
})

test('who may not see the reports reads that, and one’s own is there without a line, also after a restart', async () => {
  const { own, app, open, order, dayAgo, shopId, clock } = await phone()
  const check = new JaanchState(app, shopId)
  // Two times, because both the check and the own page ask.
  await order('fail', { path: '/api/chat/groups/', method: 'GET', status: 403, times: 2 })
  await Promise.all([check.load(), own.load()])
  expect([check.reports.value, own.report.value]).toEqual(['forbidden', 'forbidden'])

  await own.show(dayAgo(3))
  const readAt = clock.now()
  await own.show(dayAgo(4))
  await order('fail', { path: '/api/chat/groups', status: 503, times: 99 })
  const later = new SalesmanKhateState(open(), shopId)
  await later.show(dayAgo(3))
  // The load fails, yet the report read earlier is there with the time it was read. Day 4 has
  // nothing to show and must not borrow the report of day 3.
  expect(later.report).toMatchObject({ hasFailed: true, readAt, value: { receipt: { version: 2 } } })
  await later.show(dayAgo(4))
  expect([later.report.value, later.receipt]).toEqual([undefined, undefined])
})

test('what colleagues do meanwhile is there without a reload, and no other day comes with it', async () => {
  const { own, app, world, order, dayAgo, shopId } = await phone()
  const chats = app.get(ChatGroupsController)
  // Brings the groups up to date before the following starts, so that what happens later is the
  // news.
  await chats.refresh({ force: true })
  await own.show(dayAgo(0))
  const stop = own.follow()
  const sheet = async () => {
    await order('sheet', { shop_id: shopId, amount: 900 })
    await chats.refresh({ force: true })
  }
  await sheet()
  // The sheet is ordered in rupees and read in paise: 900 becomes 90,000.
  await expect.poll(() => own.sheet.value).toMatchObject({ received: 90_000, pending: 1 })
  // Cash moves without a message in any group.
  world.get(CashHandovers).all.length = 0
  // Emptying the handovers on the server tells the phone nothing, so this raises the news that
  // makes the page load its cash again.
  app.get(CashNews).raise()
  await expect.poll(() => own.cash.value).toEqual({ inHand: 26_500, waiting: undefined })
  stop()
  await sheet()
  await expect.poll(() => own.sheet.isLoading).toBe(false)
  // Nobody follows any more, so the second sheet doesn't show and the 90,000 of the first still
  // stands.
  expect([own.sheet.value?.received, own.day]).toEqual([90_000, dayAgo(0)])
})

test('the next day begins with its own report, but not while yesterday’s is being written', async () => {
  const { app, shopId, own, clock, dayAgo, world } = await phone()
  const minutes = (count: number) => clock.move(count * 60_000)
  await own.load()
  const first = own.day
  // Walks in steps of ten minutes until the business day changes, which needs no knowledge of the
  // hour at which it does.
  while (dayAgo(0) === first) await minutes(10)
  await own.load()
  const [handover] = world.get(CashHandovers).waiting()
  world.get(CashHandovers).decide(handover!.to, handover!.id, true)
  // Not awaited yet, so the next check sees the page while it is still loading.
  const comingBack = own.comeBack()
  // Without the old report on the page the user couldn't write a new one before a bad line has loaded it again.
  expect(own.report.value).toBeDefined()
  await comingBack
  // The day has turned but the page stays with the old one. The accepted handover of 5,000 is gone
  // from the cash: 26,500 becomes 21,500.
  expect([own.day, own.cash.value?.inHand]).toEqual([first, 21_500])
  // Also for whoever opens it only now.
  expect(new SalesmanKhateState(app, shopId).day).toBe(first)
  await minutes(8 * 60)
  await own.comeBack()
  // Eight hours on, the page moves to the new day by itself, since nobody had chosen the old one.
  expect(own.day).toBe(dayAgo(0))

  const chosen = dayAgo(1)
  await own.show(chosen)
  await minutes(24 * 60)
  await own.comeBack()
  // A day picked by hand stays even when a whole day has passed.
  expect(own.day).toBe(chosen)

  // Whoever has sent today's report no longer stays with the day that he had chosen.
  await own.showSent(dayAgo(0))
  await minutes(24 * 60)
  await own.comeBack()
  expect(own.day).toBe(dayAgo(0))
})

test('the check shows the last version of each person that still counts', async () => {
  const { app, shopId, dayAgo } = await phone()
  const check = new JaanchState(app, shopId)
  await check.show(dayAgo(3))
  const { receipts } = check.reports.value as { receipts: readonly DeclReceipt[] }
  const [second, ...others] = receipts
  expect([second?.version, others.map(({ version }) => version)]).toEqual([2, [1, 1]])
  // Its version 3 is the highest, so it would win if superseded weren't looked at.
  const withdrawn = { ...second!, version: 3, superseded: true }
  // The withdrawn version and the older version 1 both drop out, and the rest come back in the
  // order they had.
  expect(newestOfEach([withdrawn, { ...second!, version: 1 }, ...receipts])).toEqual(receipts)
})
