/*
 * Drives CashCountState, openCashCountForGroup and the group's menu entry against a test app with
 * a backend in memory and a clock that is moved by hand. counting() signs a salesman in and hands
 * out start(), open(), kept() and receipts(), which together show the state, the phone's storage
 * and the server's side of one count. Trouble comes from order() for the network and from
 * secrets.failing for the storage. Questions are answered by closing the entry on pageStack with
 * true or false, and a state stays loading until that is done.
 */
import { expect, test, vi } from 'vitest'
import { CashCounts } from '#backend/cash/CashCounts.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { settle, signIn, testApp } from '#core/testApp.ts'
import { addDays, businessToday, type IsoDay } from '#core/time/businessDay.ts'
import { ChatApi } from '#data/chat/chat/ChatApi.ts'
import { listGroups } from '#data/chat/chat/listGroups.ts'
import { salesGroup } from '#data/chat/chat/testShop.ts'
import { CashCountDraft } from '#data/money/cash/count/CashCountDraft.ts'
import { cashCountScope, storageKey } from '#data/money/cash/count/CashCountScope.ts'
import { recordedCounts } from '#data/money/cash/count/recordedCounts.ts'
import { SecureCashCountDraftStore } from '#data/money/cash/count/SecureCashCountDraftStore.ts'
import type { OpenGroup } from '#features/chat/chat/screens.ts'
import { pageStack } from '#kit/stack/PageStack.ts'
import { snacks } from '#kit/stack/snack.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { testLifecycle } from '#platform/lifecycle/testLifecycle.ts'
import { testSecrets } from '#platform/secrets/testSecrets.ts'
import { CashCountState } from './CashCountState.ts'
import joinGroup from './cashCount.group.tsx'
import { isOfLastNight, pastMidnight } from './countWords.ts'
import { openCashCountForGroup } from './openCashCountForGroup.ts'

/** The salesman counts for his shop's sales group. */
async function counting() {
  // Made here and not inside testApp, so that a test can make the storage fail or bring the app to
  // the front.
  const [secrets, lifecycle] = [testSecrets(), testLifecycle()]
  const phone = testApp({ secrets, lifecycle })
  await signIn(phone, '9000000006')
  const { app, clock, world } = phone
  const scope = cashCountScope(app.session, await salesGroup(app))!
  const store = app.get(SecureCashCountDraftStore)
  const key = storageKey(scope)
  // Reads the store itself and not the state's draft, so a test can tell what is merely typed from
  // what is written.
  const kept = async () => CashCountDraft.fromJsonString((await store.read(key)) ?? '')
  // Doesn't wait for the loading to end: a test that expects a question has to answer it first, or
  // the wait would never be over.
  const start = (day?: IsoDay) => {
    const state = new CashCountState(app, scope, day)
    return { state, end: state.start() }
  }
  const open = async (day?: IsoDay) => {
    const started = start(day)
    await expect.poll(() => started.state.isLoading).toBe(false)
    return started
  }
  const receipts = () => world.get(CashCounts).receipts
  // This day is fixed here. Moving the clock afterwards leaves it as it is, so tests reckon with
  // addDays(today, 1) and the like.
  return { ...phone, lifecycle, secrets, store, key, kept, start, open, receipts, today: businessToday(clock.now()) }
}

test('each digit makes another count, written when he pauses; sending it again is the same one', async () => {
  const { app, open, kept, clock, order, receipts } = await counting()
  const { state } = await open()
  const { clientCountId } = state.draft
  state.type(500, '3')
  state.type(500, '')
  state.type(100, '0')
  // Clearing the 500 takes the note out of the draft, while a typed 0 stays as a count of none:
  // only [100, 0] is left. The id has changed with the typing.
  expect([[...state.draft.notes], state.draft.clientCountId === clientCountId]).toEqual([[[100, 0]], false])
  expect(await kept()).toBeUndefined()
  // Writing waits for a pause in the typing; 350 ms are enough to end it.
  await clock.move(350)
  expect((await kept())?.clientCountId).toBe(state.draft.clientCountId)

  await state.review()
  // The first submit gives no receipt and leaves him in the review with the draft intact, so that
  // he can send the same clientCountId again. Two submits then make one receipt on the server.
  await order('fail', { path: '/api/chat/groups', method: 'POST', cut: true })
  expect([await state.submit(), state.status, state.isReviewing]).toEqual([undefined, 'unavailable', true])
  expect(await state.submit()).toMatchObject({ totalRupees: 0 })
  // Once it is recorded, the draft is gone from the phone, and the state no longer counts as free.
  expect([receipts().length, await kept(), state.isFree]).toEqual([1, undefined, false])
  // For the report of its day.
  expect(await recordedCounts(app).withPrefix(`${app.session.getUserId()}:`)).toEqual([
    { ...state.receipt, before: [] },
  ])
})

test('an answer that never comes ends the waiting, and the next try finds the count', async () => {
  const { open, clock, order, receipts } = await counting()
  const { state } = await open()
  await state.zeroAll()
  // The answer takes 11 seconds, and the clock then moves on by 60, well past it.
  await order('delay', { path: '/api/chat/groups', method: 'POST', ms: 11_000 })
  const sent = state.submit()
  await clock.move(60_000)
  await sent
  // Either this submit brings the receipt or the state has it already; both are right as long as
  // the server holds one count.
  expect((await state.submit()) ?? state.receipt).toMatchObject({ totalRupees: 0 })
  expect(receipts()).toHaveLength(1)
})

test('nobody leaves before the count is on the phone', async () => {
  const { open, kept, secrets } = await counting()
  const { state } = await open()
  state.type(200, '5')
  // leave() answers false while the draft can't be written, which keeps the page open with the
  // typed count still in it.
  secrets.failing = true
  expect([await state.leave(), state.status]).toEqual([false, 'storage_error'])
  state.type(200, '6')
  secrets.failing = false
  expect(await state.leave()).toBe(true)
  // The 6 typed after the failure is what is stored, not the 5 that couldn't be written.
  expect([...(await kept())!.notes]).toEqual([[200, 6]])
})

test('fields that have stood open over midnight take the day on which they are filled', async () => {
  const { open, clock, today } = await counting()
  const { state } = await open()
  // The fields are still empty when the day changes, so the first number decides the day.
  await clock.move(86_400_000)
  state.type(500, '3')
  expect(state.draft.businessDate).toBe(addDays(today, 1))
  // Now the draft has notes and keeps its day, though the state's today moves on to the next one.
  await clock.move(86_400_000)
  state.type(500, '34')
  expect([state.draft.businessDate, state.today]).toEqual([addDays(today, 1), addDays(today, 2)])
})

test('cash that is counted after midnight is that of the evening before, unless he says otherwise', async () => {
  const { app, open, clock, today } = await counting()
  // Twelve hours and twenty minutes carry the clock just over midnight: today is the 16th, and the
  // draft is still of the 15th.
  await clock.move((12 * 60 + 20) * 60_000)
  const { state } = await open()
  state.type(500, '3')
  expect([state.today, state.draft.businessDate]).toEqual([addDays(today, 1), today])
  expect(pastMidnight(app.get(Bhasha), state)).toBe('It is past midnight: this still counts for 15 January.')
  // A day that he has chosen himself holds for what he types next, so the draft moves to the 16th
  // and the notice about last night no longer applies.
  await state.change({ businessDate: state.today })
  state.type(500, '4')
  expect([state.draft.businessDate, isOfLastNight(state)]).toEqual([addDays(today, 1), false])
})

test('a count for a report is of its day, also after midnight', async () => {
  const { open, clock, today } = await counting()
  const yesterday = addDays(today, -1)
  // The day passed in wins over the clock, both when the count is opened and a day later.
  const { state } = await open(yesterday)
  await clock.move(86_400_000)
  state.type(500, '3')
  expect(state.draft.businessDate).toBe(yesterday)
})

test('a phone that is a day ahead counts for the day that the server has', async () => {
  const { app, open, clock, today } = await counting()
  const time = clock.now()
  await clock.move(86_400_000)
  // The server's Date header carries the time from before the clock was moved, so the phone is a
  // day ahead and the server's day has to win.
  app.get(ServerClock).hear(new Headers({ Date: time.toUTCString() }))
  const { state } = await open()
  state.type(500, '3')
  expect(state.draft.businessDate).toBe(today)
})

test('an unsent count of another day asks whether it goes on; its empty fields are forgotten', async () => {
  const { start, kept, open, store, key, secrets, today } = await counting()
  // This draft has no notes, so it is passed over without a question and the count begins with
  // today.
  const old = CashCountDraft.new(addDays(today, -1))
  await store.write(key, old)
  expect((await open()).state.draft.businessDate).toBe(today)
  const counted = old.copyWith({ notes: new Map([[50, 2]]), purpose: 'night' })
  await store.write(key, counted)
  const answer = async (goesOn: boolean) => {
    const { state } = start()
    // The question has to be on the stack before it can be closed; until then the state isn't free
    // to be typed into.
    const question = await vi.waitUntil(() => pageStack.open[0])
    expect([question.layer.shape?.label, state.isFree]).toEqual(["The count of 14 January isn't sent yet", false])
    pageStack.close(question, goesOn)
    await expect.poll(() => state.isLoading).toBe(false)
    return state
  }
  const anew = await answer(false)
  expect([anew.draft.businessDate, anew.typed.size]).toEqual([today, 0])
  // Nothing is lost before he counts.
  expect((await kept())?.clientCountId).toBe(counted.clientCountId)
  // The store still holds the old draft after the no, so the same question comes again. Going on
  // brings back its day, its purpose and two notes of 50, which make 100 rupees.
  expect((await answer(true)).draft).toMatchObject({
    businessDate: old.businessDate,
    purpose: 'night',
    totalRupees: 100,
  })
  // What is stored can't be read as a draft: the state reports it and still offers an empty count
  // of today.
  await secrets.write(key, '{"purpose":"day"}')
  expect((await open()).state).toMatchObject({ status: 'storage_error', draft: { businessDate: today } })
})

test('a count that has stood open since last night asks, too, when he comes back to the app', async () => {
  const { start, clock, lifecycle, today } = await counting()
  const { state } = start()
  await expect.poll(() => state.isLoading).toBe(false)
  state.type(500, '3')
  // He closes the shop at midnight, and looks something up meanwhile.
  await clock.move(3_600_000)
  lifecycle.become('front')
  // Gives a question time to appear, so that finding none means something.
  await settle()
  expect([pageStack.open.length, state.isFree]).toEqual([0, true])
  // A day later the draft is of an earlier day. The no leaves no typed fields and puts the count
  // on the new day.
  await clock.move(86_400_000)
  lifecycle.become('front')
  pageStack.close(await vi.waitUntil(() => pageStack.open[0]), false)
  await expect.poll(() => state.isFree).toBe(true)
  expect([state.draft.businessDate, state.typed.size]).toEqual([addDays(today, 1), 0])
})

test('whoever goes on with an older count is asked once, not each time that he comes back to the app', async () => {
  const { start, store, key, lifecycle, today } = await counting()
  await store.write(key, CashCountDraft.new(addDays(today, -1)).copyWith({ notes: new Map([[50, 2]]) }))
  const { state } = start()
  pageStack.close(await vi.waitUntil(() => pageStack.open[0]), true)
  await expect.poll(() => state.isFree).toBe(true)
  // The draft is still of yesterday, yet his yes holds for as long as this state lives.
  lifecycle.become('front')
  await settle()
  expect([pageStack.open.length, state.isFree]).toEqual([0, true])
})

test('a shop without a group for counts is told only when it has none', async () => {
  const phone = testApp()
  await signIn(phone, '9000000003')
  const { app, order } = phone
  const { value: groups } = await listGroups(app.get(ChatApi))
  const shopId = groups!.find(({ operationalProfile }) => operationalProfile === 'cash')!.shopId!
  const counted = openCashCountForGroup(app, { shopId })
  // A choice opens only when at least two groups of the shop take counts; a single one would be
  // used without asking.
  await vi.waitFor(() => expect(pageStack.open).toHaveLength(1))
  pageStack.close(pageStack.open[0]!)
  // Closing the choice is the user's own decision, so it ends without a receipt and without a
  // notice.
  expect([await counted, snacks.shown]).toEqual([undefined, undefined])
  await openCashCountForGroup(app, { shopId: 'another' })
  expect(snacks.shown?.text).toContain('No authorized')
  const group = groups!.find((one) => one.shopId === shopId && one.operationalProfile === 'cash')!
  // Only the id is changed, which shows that the entry isn't offered on the strength of the
  // group's profile alone.
  const isOffered = (id: string) => Boolean(joinGroup({ group: { ...group, id } } as OpenGroup, app).source?.())
  expect([isOffered(group.id), isOffered('g-1')]).toEqual([true, false])
  // With no list at all, the words are that it could not be opened, not that the shop has no
  // group.
  await order('fail', { path: '/api/chat/groups', status: 503, times: 9 })
  await openCashCountForGroup(app, { shopId })
  expect(snacks.shown?.text).toContain('Could not open')
})
