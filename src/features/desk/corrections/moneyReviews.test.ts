/*
 * Drives the two money reviews of the desk, DaySourceReview and CashExpenseReview, against a test
 * backend whose calls can be made to fail. manager() gives each test its own phone, a chat answer
 * bound to the question it replies to, and a review that has settled. A source review has to see
 * its photo before act() does anything useful. Confirming it yields the view from which a
 * CashExpenseReview is opened, so the expense tests go through the source review first. What was
 * really booked is read from the balance in CashBook.
 */
import { expect, test } from 'vitest'
import { CashBook } from '#backend/cash/CashBook.ts'
import { ChatMedia } from '#backend/chat/ChatMedia.ts'
import { Chats } from '#backend/chat/Chats.ts'
import { LAST_NIGHT } from '#backend/corrections/NightForms.ts'
import { bookExpense } from '#backend/expenses/bookExpense.ts'
import { Expenses } from '#backend/expenses/Expenses.ts'
import { People } from '#backend/people/People.ts'
import { answerWritten } from '#core/pending/answerWritten.ts'
import { addDays, businessToday } from '#core/time/businessDay.ts'
import { utcMidnight } from '#core/time/wireTime.ts'
import { dayReplyBindingFor } from '#data/desk/corrections/bindings.ts'
import { dayTargetPath } from '#data/desk/corrections/dayTarget.ts'
import { testCorrections } from '#data/desk/corrections/testCorrections.ts'
import { CashExpenseReview } from './cash-expense/CashExpenseReview.ts'
import { DaySourceReview } from './day-source/DaySourceReview.ts'
import type { DaySourceReviewed } from './doors.ts'

const POSTS = { path: '/api/sales/smart-sale/correction-day-source-replies', method: 'POST' }

async function manager() {
  const phone = await testCorrections('9000000003')
  const { app, group, ask, say, read, me } = phone
  // The review counts as current unless a test says otherwise: the spread of more comes last
  // below, so a stillCurrent given there replaces this one.
  const place = { groupId: group.id, shopId: group.form.shopId!, stillCurrent: () => true }
  const review = async (source: DaySourceReviewed['source'], more: Partial<DaySourceReviewed> = {}) => {
    const review = new DaySourceReview(app, { ...place, source, ...more })
    // Waits until the review is idle, so that a test can read loaded straight away.
    await expect.poll(() => review.run.busy).toBe(false)
    return review
  }
  const answer = async (amount = '300') => {
    // The order matters: the question has to be in the chat before the amount can be said as a
    // reply to it, and the binding is then read from both messages. The default of 300 is the
    // amount the night itself holds, so it agrees.
    const question = await ask('correction.day_source_reply_requested')
    return dayReplyBindingFor(read(say(amount, question)), read(question), me.id)!
  }
  return { ...phone, place, review, answer }
}

test('a figure is confirmed only once its photo was seen, and nothing of it is left when the chat moves on', async () => {
  const { review, answer, order } = await manager()
  const binding = await answer()
  let isOpen = true
  // The closure reads isOpen at each call, so setting it to false later reaches this same review.
  const opened = await review({ binding }, { stillCurrent: () => isOpen })
  // Ready, yet without a next step: the photo is loaded but nobody has seen it.
  expect([opened.status, opened.next]).toEqual(['ready', undefined])
  const { photo } = opened.loaded!
  opened.losePhoto(photo)
  expect([opened.status, opened.next]).toEqual(['unavailable', 'reload'])
  await opened.load()
  // This photo belongs to the load before the last one. Seeing it unlocks nothing, and the photo
  // of the present load has to be seen before confirming is offered.
  opened.seePhoto(photo)
  expect(opened.next).toBeUndefined()
  opened.seePhoto(opened.loaded!.photo)
  expect(opened.next).toBe('confirm')

  // The call is cut after the backend has taken it: the phone knows no outcome and drops its
  // views, but the reload below finds the figure confirmed without a second act().
  await order('fail', { ...POSTS, cut: true })
  await opened.act()
  expect([opened.status, opened.next, opened.views]).toEqual(['unavailable', 'reload', []])
  await opened.load()
  expect([opened.status, opened.next]).toEqual(['confirmed', undefined])
  // No load follows: status and next ask stillCurrent themselves, so even a confirmed review turns
  // to disabled at once.
  isOpen = false
  expect([opened.status, opened.next]).toEqual(['disabled', undefined])
})

test('who has answered another amount than the night’s isn’t sent round in a circle', async () => {
  const { review, answer, order } = await manager()
  const confirm = async (amount: string) => {
    const opened = await review({ binding: await answer(amount) })
    opened.seePhoto(opened.loaded!.photo)
    await opened.act()
    return opened
  }
  // 30 against the night's 300 is held, and a reload would only bring the same again. So next
  // stays empty, and otherwise carries the 300 to lead on with.
  expect(await confirm('30')).toMatchObject({ status: 'held', next: undefined, otherwise: { amount: 300 } })
  // The amount is compared as a number: "₹300.00" reads as 300 and agrees with the night.
  expect(await confirm('₹300.00')).toMatchObject({ status: 'confirmed', otherwise: undefined })
  // A refusal by the backend is held too, but no other amount explains it, so here a reload is
  // offered.
  await order('fail', { ...POSTS, status: 422 })
  expect(await confirm('300')).toMatchObject({ status: 'held', next: 'reload', otherwise: undefined })
})

test('one’s own photo is asked about in the group, or goes to the desk, once for each figure', async () => {
  const { review, group, world, me, read, clock, order, sent } = await manager()
  const attachments = [world.get(ChatMedia).drawn(group.id, crypto.randomUUID(), 'night.jpg', 200)]
  const photo = world.get(Chats).post(group, { kind: 'image', sender_id: me.id, attachments })
  // All that the targets share; each adds its own field. The night is the one two days before the
  // clock's today.
  const about = {
    groupId: group.id,
    businessDay: addDays(businessToday(clock.now()), -2),
    sourceMessageId: photo.id,
    recordKind: 'night',
    recordId: LAST_NIGHT,
    nightEntry: undefined,
  } as const
  // The same steps end differently by figure: the cash total is asked in the group, the UPI total
  // goes to the desk.
  for (const [field, end] of [
    ['cash_total', 'published'],
    ['upi_total', 'routed_to_desk'],
  ] as const) {
    const opened = await review({ targets: [{ ...about, field }], message: read(photo) })
    opened.seePhoto(opened.loaded!.photo)
    expect(opened.next).toBe('publish')
    await opened.act()
    expect([opened.status, opened.next]).toEqual([end, undefined])
  }

  // All together, and the line breaks at the last.
  const again = world.get(Chats).post(group, { kind: 'image', sender_id: me.id, attachments })
  const fields = ['cash_total', 'upi_total', 'expense_total'] as const
  const targets = fields.map((field) => ({ ...about, sourceMessageId: again.id, field }))
  const all = await review({ targets, message: read(again) }, { leadsOn: true })
  // The path of the third target, so that the first two questions get through before the failure.
  const path = `${dayTargetPath(targets[2]!)}/publish-question`
  await order('fail', { path, method: 'POST', status: 503 })
  // First round: three are left, three POSTs go out and the last fails with 503. After the reload
  // one is left, and one POST goes out. Five would mean that the two published ones were asked
  // again.
  for (const left of [3, 1]) {
    all.seePhoto(all.loaded!.photo)
    expect([all.left.length, all.next]).toEqual([left, 'publish'])
    // The log of calls runs through the whole test, so only what comes after this point is
    // counted, and of that only the POSTs.
    const before = sent.length
    await all.act()
    expect(sent.slice(before).filter((call) => call.startsWith('POST'))).toHaveLength(left)
    if (left > 1) await all.load()
  }
  expect([all.isDone, all.status]).toEqual([true, 'published'])
})

test('an expense whose proof was read anew meanwhile can be confirmed again, once it is sure not to be booked', async () => {
  const { app, place, review, answer, order, world, me } = await manager()
  const cash = world.get(CashBook).balance(me)
  const binding = await answer()
  const source = await review({ binding })
  source.seePhoto(source.loaded!.photo)
  await source.act()
  // Takes the source's view at the time of the call: after source.load() a new review works from
  // the new reading of the proof, while an older one keeps its old view.
  const open = async () => {
    const expense = new CashExpenseReview(app, { ...place, binding, view: source.views[0]! })
    await expect.poll(() => expense.run.busy).toBe(false)
    return expense
  }
  const record = async (expense: CashExpenseReview) => {
    // Confirmed before each try, since a review that has just tried can't record again without it.
    expense.confirmCash(true)
    await expense.record()
  }
  answerWritten(app, false)
  const first = await open()
  const rent = first.categories.heads[0]!
  first.choose(rent)
  // A 504 leaves open whether the expense was booked, so the attempt is kept along with its
  // category.
  await order('fail', { ...POSTS, status: 504 })
  await record(first)
  expect([first.run.failure, first.attempt?.category, first.canRecord]).toEqual(['unavailable', rent.category, false])

  // The proof is read anew, so the first review, still holding the old view, ends as changed. Only
  // a reload of the source gives a view that a second review can use.
  await order('reread', { id: binding.replyId })
  await record(first)
  expect(first.run.failure).toBe('changed')
  await source.load()
  // The second review takes over the open attempt: rent is there without choose() having been
  // called.
  const second = await open()
  expect(second.attempt?.category).toEqual(rent.category)
  // This try books nothing. It settles that the earlier attempt never arrived, clears it and keeps
  // rent as the chosen head, so that the next try can be a fresh one.
  await record(second)
  expect([second.wasNotRecorded, second.attempt, second.head?.key, second.canRecord]).toEqual([
    true,
    undefined,
    rent.key,
    false,
  ])
  await record(second)
  expect(second.attempt?.end).toBe('booked')
  // Four calls of record(), one booking: the balance has fallen by 300 once.
  expect(world.get(CashBook).balance(me)).toBe(cash - 300)
})

test('who has said that the night wasn’t paid from his cash isn’t asked again, and can record it after all', async () => {
  const { app, place, review, answer, world, me } = await manager()
  const cash = world.get(CashBook).balance(me)
  answerWritten(app, false)
  const binding = await answer()
  const source = await review({ binding })
  source.seePhoto(source.loaded!.photo)
  await source.act()
  // Opens a new review of the same binding each time, so the result comes from what was
  // remembered, not from the state of one review. Not paid means that the question is still put.
  const isAskedAgain = async (leadsOn: boolean) => !(await review({ binding }, { leadsOn })).loaded!.isPaid
  expect(await isAskedAgain(true)).toBe(true)
  await source.sayNotFromCash()
  // The "no" counts where the review leads on by itself; opened without leadsOn, it still puts the
  // question.
  expect([await isAskedAgain(true), await isAskedAgain(false)]).toEqual([false, true])
  const expense = new CashExpenseReview(app, { ...place, binding, view: source.views[0]! })
  await expect.poll(() => expense.loaded?.left).toBe(300)
  expense.choose(expense.categories.heads[0]!)
  expense.confirmCash(true)
  await expense.record()
  expect([expense.isWhole, cash - world.get(CashBook).balance(me)]).toEqual([true, 300])
})

test('who has called a colleague’s expense the night’s own by mistake is asked anew when he records it after all', async () => {
  const { app, place, review, answer, world } = await manager()
  const colleague = world.get(People).known('9000000004')
  const day = addDays(businessToday(world.clock.now()), -2)
  // Booked for the same shop, day and amount, and in cash, so it could be the night's own expense.
  // That likeness is what makes the review ask.
  bookExpense(world, colleague, {
    shop_id: place.shopId,
    category_id: world.get(Expenses).categories[0]!.id,
    amount: 300,
    description: 'Rent',
    expense_date: utcMidnight(day),
    payment_method: 'cash',
    notes: '',
  })
  const binding = await answer()
  const source = await review({ binding })
  source.seePhoto(source.loaded!.photo)
  await source.act()
  // Returns how many questions were put and how much of the night's 300 is still to be recorded.
  const lookAgain = async (isSame: boolean) => {
    const asked = answerWritten(app, isSame)
    const expense = new CashExpenseReview(app, { ...place, binding, view: source.views[0]! })
    await expect.poll(() => expense.loaded).toBeDefined()
    return [asked.length, expense.loaded!.left]
  }
  // Called the same, the colleague's 300 covers the night and leaves 0. The second look asks once
  // more in spite of that answer, and a "no" brings the whole 300 back.
  expect(await lookAgain(true)).toEqual([1, 0])
  expect(await lookAgain(false)).toEqual([1, 300])
})

test('in a new shop, which has no category yet, the night’s expenses can be for anything', async () => {
  const { app, place, review, answer, world } = await manager()
  // Empties the backend's categories and expenses before the review is opened, so the heads it
  // offers can't come from there.
  Object.assign(world.get(Expenses), { categories: [], all: [] })
  const binding = await answer()
  const source = await review({ binding })
  source.seePhoto(source.loaded!.photo)
  await source.act()
  const expense = new CashExpenseReview(app, { ...place, binding, view: source.views[0]! })
  await expect.poll(() => expense.loaded?.left).toBe(300)
  expense.choose(expense.categories.heads.find(({ key }) => key === 'transport')!)
  expense.confirmCash(true)
  await expense.record()
  expect([expense.isWhole, expense.attempt?.category.name]).toEqual([true, 'Transport'])
})
