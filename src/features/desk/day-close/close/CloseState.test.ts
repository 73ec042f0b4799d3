/*
 * Takes whole closes through CloseState, and at the end through CloseWay, against a test backend
 * whose records are changed between the steps. A sale is looked up, counted and closed first; what
 * `settle` makes of it is then passed as `settled` to a new state, which closes the money of the
 * same day. Each new state plays the page being opened again, so what it knows must come from the
 * backend or from saved progress. Where nothing may be sent, the length of `sent` is compared
 * before and after.
 */
import { observable, runInAction } from 'mobx'
import { expect, test, vi } from 'vitest'
import { bookExpense } from '#backend/expenses/bookExpense.ts'
import { Expenses } from '#backend/expenses/Expenses.ts'
import { People } from '#backend/people/People.ts'
import { signIn } from '#core/testApp.ts'
import { utcMidnight } from '#core/time/wireTime.ts'
import { testClose } from '#data/desk/day-close/testClose.ts'
import { pageStack } from '#kit/stack/PageStack.ts'
import { CloseState } from './CloseState.ts'
import { CloseWay } from './CloseWay.tsx'

/**
 * With `isChecked` false the rows of the sheet stay unseen, which is enough to hold the sale up.
 */
async function closing({ isChecked = true } = {}) {
  const all = await testClose()
  const { open, group, me, day, lookAtRows } = all
  if (isChecked) lookAtRows()
  // Plays the group that shows this day. `hide` turns it to false, and from then on `isCurrent` is
  // false and `act` refuses new work.
  const shown = observable.box(true)
  const input = {
    groupId: group.id,
    shopId: group.form.shopId!,
    userId: me.id,
    stillCurrent: () => shown.get(),
    messages: () => [],
    older: () => undefined,
    days: () => [],
    mayClose: true,
    findQuestion: async () => undefined,
  }
  const openSale = async () => {
    const state = new CloseState(open(), input)
    state.typeDay(day)
    await state.lookUp()
    // The look-up empties the typed count, so this has to come after it. The sheet starts with
    // three pages, so 3 is the right answer.
    state.typePages('3')
    return state
  }
  /** Confirms whatever comes next, until it is there. */
  const walk = async (state: CloseState, until: string) => {
    // Stops at the wanted step or at the first failure. A step that neither moves nor fails would
    // keep this going for ever, so `until` must be one that can be reached.
    while (state.step !== until) {
      await state.advance()
      if (state.run.failure) return state.status
    }
    return state.status
  }
  const hide = () => runInAction(() => shown.set(false))
  return { ...all, input, openSale, walk, hide }
}

test('a closed day says so when it is opened again, its sale as well as its money', async () => {
  const { openSale, walk, settle, proveNight, open, input, order, world, day } = await closing()
  const sale = await openSale()
  // The array is filled from left to right: the status is read as "ready" before the walk changes
  // it.
  expect([sale.status, await walk(sale, 'closed')]).toEqual(['ready', 'close_closed'])
  const again = await openSale()
  expect([again.step, again.status, (await again.pdf())?.name]).toEqual(['closed', 'close_closed', 'sale-closure.pdf'])

  const settled = await settle(sale.close!)
  const openMoney = () => new CloseState(open(), { ...input, settled })
  // The night isn't proven yet, so the preview of the sources is refused and the walk ends early
  // with that failure.
  expect(await walk(openMoney(), 'sources')).toBe('held')
  proveNight()
  const money = openMoney()
  expect(await walk(money, 'close')).toBe('close_pending')
  // The manifest changes behind the open state. Its next step fails as "changed", `act` marks the
  // close as lost, and lost money stands at "held", where a sale would go back to "lookup".
  await order('reread', { id: settled.enrollment.manifest_id })
  await money.advance()
  expect([money.step, money.status]).toEqual(['held', 'changed'])
  const later = openMoney()
  expect(await walk(later, 'closed')).toBe('close_closed')
  const last = openMoney()
  // One call is enough: the state starts at "source_preview", restores the saved progress, finds
  // "closed" and stops there without taking a step.
  await last.advance()
  expect([last.step, last.status, (await last.pdf())?.name]).toEqual(['closed', 'close_closed', 'finance-only.pdf'])

  // Somebody else hasn't seen any of it, and is asked for nothing.
  expect(again.isDayClosed).toBe(false)
  const owner = '9000000001'
  await signIn({ app: open(), world }, owner)
  const others = new CloseState(open(), { ...input, userId: world.get(People).known(owner).id })
  others.typeDay(day)
  await others.lookUp()
  // `isDayClosed` comes from the state of the day, not from this person's own close, which still
  // stands at its first step.
  expect([others.step, others.isDayClosed, others.status]).toEqual(['enroll', true, 'ready'])
})

test('a day without a page is closed by no number, and photographed only when it has no sheet either', async () => {
  const { openSale, sheet } = await closing()
  Object.assign(sheet, { pages: [] })
  const sale = await openSale()
  // A count of 3 has been typed, and still `canGoOn` is false: with zero pages no number could be
  // right.
  expect([sale.hasNoPages, sale.canGoOn, sale.mayHaveSheet]).toEqual([true, false, true])
  // A sheet with one of these statuses can't stand for a sale, so it no longer speaks against
  // photographing the day.
  for (const status of ['rejected', 'returned'] as const) {
    sheet.status = status
    expect(await openSale(), status).toMatchObject({ hasNoPages: true, mayHaveSheet: false })
  }
})

test('a sale that a sheet holds up leads there, until its rows are checked and no more is sold than there was', async () => {
  const { openSale, walk, lookAtRows, sheet } = await closing({ isChecked: false })
  const sale = await openSale()
  const rows = sheet.lines.filter(({ doubt, reviewedAt }) => doubt && !reviewedAt).length
  expect([sale.step, sale.status, sale.toCheck]).toEqual(['enroll', 'held', { id: sheet.id, rows }])
  // The walk gets as far as "execute" before it is refused. Each step clears `toCheck`, so finding
  // it filled again shows that the sheet was looked up anew after the refusal.
  expect(await walk(sale, 'closed')).toBe('held')
  expect(sale.toCheck).toEqual({ id: sheet.id, rows })
  lookAtRows()
  const line = sheet.lines[0]!
  const { qty } = line
  line.qty = 9999
  // Zero rows still names the sheet: every row has been looked at, but the quantity of 9999 holds
  // the sale up.
  expect([await walk(sale, 'closed'), sale.toCheck]).toEqual(['held', { id: sheet.id, rows: 0 }])
  line.qty = qty
  expect([await walk(sale, 'closed'), sale.toCheck]).toEqual(['close_closed', undefined])
})

test('a page that has come since the day was looked up is counted before he tries again', async () => {
  const { openSale, sheet } = await closing()
  const sale = await openSale()
  Object.assign(sheet, { pages: [...sheet.pages, sheet.pages[0]] })
  await sale.advance()
  // The refused 3 is kept in `wrongPages` beside the fresh count of 4, so that both can be told to
  // the user. The step stays "enroll", ready for another number.
  expect([sale.step, sale.status, sale.pages, sale.wrongPages]).toEqual(['enroll', 'held', 4, 3])
  sale.typePages('4')
  await sale.advance()
  expect(sale.step).toBe('seal')
})

test('a step that was never confirmed isn’t sent after a restart, and a spoilt hand-over opens nothing', async () => {
  const { openSale, walk, settle, proveNight, open, input, sent } = await closing()
  const sale = await openSale()
  await walk(sale, 'closed')
  const settled = await settle(sale.close!)
  proveNight()
  await walk(new CloseState(open(), { ...input, settled }), 'sources')
  const before = sent.length
  const later = new CloseState(open(), { ...input, settled })
  await later.advance()
  // The new state restores "sources" and only shows it. That step changes something, so it needs a
  // confirmation of its own before it is sent.
  expect([later.step, sent.length]).toEqual(['sources', before])
  // The tag no longer matches the revision in the payment receipt, so the state starts without a
  // close and has nothing to send.
  const spoilt = new CloseState(open(), { ...input, settled: { ...settled, tag: `"${'a'.repeat(64)}"` } })
  await spoilt.advance()
  expect([spoilt.step, spoilt.status, sent.length]).toEqual(['held', 'held', before])
})

test('nothing is asked any more once the group shows another day, and what comes late counts for nothing', async () => {
  const { openSale, hide, sent } = await closing()
  const sale = await openSale()
  // Not awaited yet: the step has already passed the `canAct` check when the day is hidden, so its
  // answer arrives too late.
  const late = sale.advance()
  hide()
  await late
  expect([sale.step, sale.status]).toEqual(['lookup', 'changed'])
  const before = sent.length
  await sale.lookUp()
  expect(sent.length).toBe(before)
})

test('a day isn’t closed for good while its night’s expenses are unknown, and whoever closes a colleague’s hears of them', async () => {
  const { openSale, walk, settle, proveNight, open, input, order, world, me, day } = await closing()
  const sale = await openSale()
  await walk(sale, 'closed')
  const settled = await settle(sale.close!)
  proveNight()
  // Brings a new way up to "close" for the given person. The function it returns goes on once and
  // answers with the title of the first page that opens, or undefined when the way ends without
  // one.
  const asks = async (userId: string) => {
    const way = new CloseWay(open(), { ...input, settled, userId }, { isOnTop: () => true, leave: () => {} })
    // What was found further on is first shown.
    await walk(way.state, 'close')
    return async () => {
      const isOver = way.goOn().then(() => undefined)
      const isAsked = vi.waitUntil(() => pageStack.open[0]?.layer.shape?.label).catch(() => undefined)
      const title = await Promise.race([isOver, isAsked])
      // The open question keeps `goOn` waiting. Closing it without a "yes" lets this try end
      // before the next one begins.
      for (const one of pageStack.open) pageStack.close(one)
      await isOver
      return title
    }
  }
  const asked = await asks(me.id)
  // Neither failed read may pass for a night without expenses: the way stops before any question,
  // and the close isn't offered.
  await order('fail', { path: '/api/sales/day-close', method: 'GET', status: 503 })
  expect(await asked()).toBeUndefined()
  await order('fail', { path: '/api/finance/expenses', method: 'GET', status: 429 })
  expect(await asked()).toBeUndefined()
  expect(await asked()).toBe('Were these expenses paid from your cash?')

  const owner = '9000000001'
  await signIn({ app: open(), world }, owner)
  const askedOther = await asks(world.get(People).known(owner).id)
  expect(await askedOther()).toBe('These expenses of the night aren’t written yet')
  bookExpense(world, me, {
    shop_id: input.shopId,
    category_id: world.get(Expenses).categories[0]!.id,
    amount: 60,
    description: 'Chai',
    expense_date: utcMidnight(day),
    payment_method: 'cash',
    notes: '',
  })
  // With the expense of 60 booked, nothing is left to tell, and the way reaches its own question
  // about closing.
  expect(await askedOther()).toBe('Close the day')
})
