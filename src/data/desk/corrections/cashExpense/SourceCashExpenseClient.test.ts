/*
 * Runs the cash expense client against a simulated backend and checks that a night's expenses of
 * 300 rupees leave the user's cash at most once. proven() brings each test to a confirmed answer
 * and hands out helpers for opening clients, booking by hand and reading the cash book. The tests
 * then break single requests, have the desk read the answer anew or let others book, and compare
 * what consume returns, what stays saved, and the cash held. All clients of one proven() share a
 * backend, and `order` has to come before the request it disturbs.
 */
import { expect, test } from 'vitest'
import { CashBook } from '#backend/cash/CashBook.ts'
import { ChatMedia } from '#backend/chat/ChatMedia.ts'
import { Chats } from '#backend/chat/Chats.ts'
import { Revisions } from '#backend/corrections/Revisions.ts'
import { bookExpense } from '#backend/expenses/bookExpense.ts'
import { Expenses } from '#backend/expenses/Expenses.ts'
import { People } from '#backend/people/People.ts'
import { testPhone } from '#backend/testPhone.ts'
import { answerWritten } from '#core/pending/answerWritten.ts'
import { addDays } from '#core/time/businessDay.ts'
import { utcMidnight } from '#core/time/wireTime.ts'
import { dayReplyBindingFor } from '../bindings.ts'
import { CorrectionDaySourceClient } from '../daySource/CorrectionDaySourceClient.ts'
import { inside, testCorrections } from '../testCorrections.ts'
import { eligible, SourceCashExpenseClient } from './SourceCashExpenseClient.ts'

const REPLIES = { path: '/api/sales/smart-sale/correction-day-source-replies', method: 'POST' }

/**
 * Gives the phone's helpers, the first proof (binding, view, open) and the ways to book past the
 * client. Each call builds its own world, so cash and expenses are best compared with values taken
 * inside the same test.
 */
async function proven() {
  const phone = await testCorrections('9000000003')
  const { app, ask, say, read, me, group, world } = phone
  const stillCurrent = () => true
  const opening = { userId: me.id, groupId: group.id, shopId: group.form.shopId!, stillCurrent }
  /** By the newest photo of the group. */
  const prove = async () => {
    // The order matters: the answer must point to the question for dayReplyBindingFor to give a
    // binding, and the view must be confirmed before SourceCashExpenseClient.create accepts it as
    // eligible.
    const question = await ask('correction.day_source_reply_requested')
    const binding = dayReplyBindingFor(read(say('300', question)), read(question), me.id)!
    const source = await CorrectionDaySourceClient.open(app, { ...opening, isEnabled: stillCurrent })
    const view = await source.confirmReply(binding, await source.loadForReply(binding))
    // The default is evaluated at each call, so open() stands for a restart, while open(app) stays
    // in the running one. The view is loaded anew each time: after a reread the new client holds
    // the newer revision, and older clients keep theirs.
    const open = async (app = phone.open()) => {
      const current = await source.loadForReply(binding)
      return SourceCashExpenseClient.create(app, { ...opening, binding, view: current })
    }
    return { binding, view, open }
  }
  const first = await prove()
  /** A salesman answers the same question and takes the night's expenses out of his own cash. */
  const bookElsewhere = async (categoryId: string) => {
    const [him, his] = [world.get(People).known('9000000006'), testPhone(world)]
    await his.signIn(him.phone)
    const reply_to_id = first.binding.questionId
    const { id } = world.get(Chats).post(group, { kind: 'text', body: '300', sender_id: him.id, reply_to_id })
    const headers = { Authorization: `Bearer ${his.token}`, 'If-Match': `"${world.get(Revisions).of(id, ' of 300')}"` }
    // Confirming comes before booking, as it does for the user himself, and both steps carry the
    // same If-Match revision.
    for (const step of ['confirm', `consume-cash-expense/${categoryId}`]) {
      const url = `http://localhost/api/sales/smart-sale/correction-day-source-replies/${id}/${step}`
      expect((await world.fetch(new Request(url, { method: 'POST', headers }))).status).toBe(200)
    }
  }
  const held = () => world.get(CashBook).balance(me, opening.shopId)
  const expenses = () => world.get(Expenses).all.length
  /** By hand, on the same day. */
  const bookEqual = (category_id: string, day = first.binding.target.businessDay) =>
    bookExpense(world, me, {
      shop_id: opening.shopId,
      category_id,
      amount: 300,
      description: '',
      expense_date: utcMidnight(day),
      payment_method: 'cash',
      notes: '',
    })
  return { ...phone, ...first, prove, held, expenses, bookEqual, bookElsewhere }
}

test('the expenses leave the cash once: after a lost answer and a restart, in two windows, and proven by another photo', async () => {
  const { open, order, held, expenses, sent, prove, binding, world, group, me } = await proven()
  // Taken before the first try, so that the comparison at the end covers every booking of this
  // test, including the one whose answer is lost.
  const [cash, booked] = [held(), expenses()]
  const client = await open()
  const [rent, other] = await client.fetchCategories()
  // The id fits but the name doesn't, so begin() finds no such heading on offer and throws before
  // it saves; hence no attempt is left behind.
  await expect(client.consume({ ...rent!, name: 'Other' })).rejects.toMatchObject({ code: 'changed' })
  expect(await client.readSavedAttempt()).toBeUndefined()
  // With `cut` the expense is booked but the answer is lost, so the attempt stays "unknown" on the
  // disk.
  await order('fail', { ...REPLIES, cut: true })
  await expect(client.consume(rent!)).rejects.toMatchObject({ code: 'unavailable' })

  const later = await open()
  expect(await later.readSavedAttempt()).toMatchObject({ category: rent, end: 'unknown' })
  // An attempt in doubt is bound to its category: another one could book the night a second time.
  await expect(later.consume(other!)).rejects.toMatchObject({ code: 'changed' })
  // Both clients share one saved step. The first call holds it while it sends, so the second is
  // turned away with "held" instead of sending too.
  const [first, second] = await Promise.allSettled([later.consume(rent!), client.consume(rent!)])
  expect([first.status, second]).toMatchObject(['fulfilled', { reason: { code: 'held' } }])
  const calls = sent.length
  // The saved attempt already ends as "booked", so consume returns it before sending; 300 rupees
  // are 30,000 paise in its receipt.
  const again = await (await open()).consume(rent!)
  expect(again?.receipt?.amount_cents).toBe(30_000)
  expect(sent.slice(calls).filter((call) => call.startsWith('POST'))).toEqual([])
  expect([held(), expenses()]).toEqual([cash - 300, booked + 1])

  const attachments = [world.get(ChatMedia).drawn(group.id, crypto.randomUUID(), 'night.jpg', 200)]
  world.get(Chats).post(group, { kind: 'image', sender_id: me.id, attachments })
  const byOtherPhoto = await prove()
  expect(byOtherPhoto.binding.target.sourceMessageId).not.toBe(binding.target.sourceMessageId)
  // The saved step is keyed by the night without its photo, and the receipt is checked against the
  // attempt's own proof, so a client with another proof finds the same result.
  expect(await (await byOtherPhoto.open()).readSavedAttempt()).toEqual(again)
})

test('when the desk reads the answer anew after a lost one, the books tell whether it was booked', async () => {
  const { open, order, held, binding, bookEqual } = await proven()
  const first = await open()
  const [rent, other] = await first.fetchCategories()
  // An equal expense that was there before is another one.
  bookEqual(rent!.id)
  // Read after the equal expense: its id goes into the attempt's `known` list when the first try
  // begins, so it can't later pass for that try.
  const cash = held()
  await order('fail', { ...REPLIES, status: 504 })
  await expect(first.consume(rent!)).rejects.toMatchObject({ code: 'unavailable' })
  await order('reread', { id: binding.replyId })
  // Only who has seen the newer reading may begin anew.
  await expect(first.consume(rent!)).rejects.toMatchObject({ code: 'changed' })

  const second = await open()
  // The old revision is refused and the day's list can't be read, so nothing is decided: the
  // attempt must stay "unknown", for calling it refused might book twice.
  await order('fail', { path: '/api/finance/expenses', status: 403 })
  await expect(second.consume(rent!)).rejects.toMatchObject({ code: 'unavailable' })
  expect(await second.readSavedAttempt()).toMatchObject({ category: rent, end: 'unknown' })
  // Now the list can be read and shows only the known expense. As this client has a newer proof,
  // the old attempt ends as "refused": consume gives undefined, nothing is saved to go on with,
  // and no cash has moved. The calls run in the order written.
  expect([await second.consume(rent!), await second.readSavedAttempt(), held()]).toEqual([undefined, undefined, cash])

  await order('fail', { ...REPLIES, cut: true })
  await expect(second.consume(other!)).rejects.toMatchObject({ code: 'unavailable' })
  await order('reread', { id: binding.replyId })
  const third = await open()
  // The lost try did book. Its revision is outdated, so the proof of it is a new id in the list
  // with the same amount, cash payment and category name; there is no receipt.
  expect(await third.consume(other!)).toMatchObject({ category: other, end: 'booked' })
  expect([(await third.readSavedAttempt())?.end, held()]).toEqual(['booked', cash - 300])
})

test('an equal expense that somebody writes meanwhile is never taken for the one that the server still refuses', async () => {
  const { open, order, held, bookEqual } = await proven()
  const client = await open()
  const [rent] = await client.fetchCategories()
  // Neither status is 409, so consume doesn't look into the list at all. The expenses written in
  // between aren't in `known` and would match there.
  for (const status of [503, 422]) {
    await order('fail', { ...REPLIES, status })
    await expect(client.consume(rent!)).rejects.toMatchObject({ status })
    bookEqual(rent!.id)
  }
  const cash = held()
  expect([(await client.consume(rent!))?.end, held()]).toEqual(['booked', cash - 300])
})

test('what was paid after midnight counts to the night, though older phones have it on the next day', async () => {
  const { app, open, bookEqual, binding } = await proven()
  const client = await open(app)
  // Records each question about expenses already written and gives no answer, so nothing is
  // settled and the second call of left() asks again. It needs the same app as the client.
  const asked = answerWritten(app, undefined)
  const [rent] = await client.fetchCategories()
  await client.night.left(300, undefined)
  const next = addDays(binding.target.businessDay, 1)
  // The business day changes at 04:00 Indian time: 00:20 and 03:59 still belong to the evening
  // before, 04:00 and 12:00 to the next day.
  const written = ['00:20', '03:59', '04:00', '12:00'].map((time) =>
    Object.assign(bookEqual(rent!.id, next), { created_at: `${next}T${time}:00+05:30` }),
  )
  await client.night.left(300, undefined)
  const [before, after] = asked.map(({ there }) => there.map(({ id }) => id))
  const found = after!.filter((id) => !before!.includes(id))
  expect(found.toSorted()).toEqual([written[0]!.id, written[1]!.id].toSorted())
})

test('whoever comes second with the same night learns that it is booked, and loses no cash', async () => {
  const { open, order, held, expenses, bookElsewhere } = await proven()
  const client = await open()
  const [rent, other] = await client.fetchCategories()
  await order('fail', { ...REPLIES, status: 503 })
  await expect(client.consume(rent!)).rejects.toMatchObject({ status: 503 })
  const [cash, booked] = [held(), expenses()]
  // Another category on purpose: with the revision still current, a cash expense of the same
  // amount is enough to tell that the night is taken. It is one expense more, but not out of this
  // user's cash.
  await bookElsewhere(other!.id)
  expect([(await client.consume(rent!))?.end, held(), expenses()]).toEqual(['elsewhere', cash, booked + 1])
  expect(await (await open()).readSavedAttempt()).toMatchObject({ end: 'elsewhere' })
})

test('neither an odd list of categories nor a receipt about anything else is taken', async () => {
  const { open, codeWith } = await proven()
  const client = await open()
  const [rent] = await client.fetchCategories()
  const list = (change: (all: Record<string, unknown>[]) => unknown) => (json: Record<string, unknown>) =>
    change(inside(json).categories as Record<string, unknown>[])
  // A blank name, a flag that is text, an id given twice, and more than 256 entries: one bad entry
  // rejects the whole list.
  const odd = [
    list((all) => (all[0]!.name = ' ')),
    list((all) => (all[0]!.is_active = 'true')),
    list((all) => (all[0]!.id = all[1]!.id)),
    list((all) => all.push(...Array.from({ length: 257 }, () => all[0]!))),
  ]
  const fetch = () => client.fetchCategories()
  for (const change of odd) expect(await codeWith(change, fetch, '/expense-categories')).toBe('unavailable')
  const consume = () => client.consume(rent!)
  // Each change breaks one check: the amount against the proof, the shop against the night, the
  // form of an id, and the ETag, which must equal the sent tag with its quotes.
  const spoilt: Parameters<typeof codeWith>[0][] = [
    (json) => (inside(json).amount_cents = 30_001),
    (json) => (inside(json).shop_id = rent!.id),
    (json) => (inside(json).night_entry_id = null),
    (_, headers) => headers.set('ETag', headers.get('ETag')!.replaceAll('"', '')),
  ]
  for (const change of spoilt) expect(await codeWith(change, consume), String(change)).toBe('changed')
  // The rejected receipts left the attempt "unknown", so this call sends the same one again and
  // takes the unspoilt receipt.
  expect((await consume())?.receipt?.category_id).toBe(rent!.id)
})

test('only the proven expenses of a whole night can be booked, in whole paise', async () => {
  const { binding, view } = await proven()
  const withAmount = (amount: number) => eligible(binding, { ...view, amount })
  expect([12.34, 0.01, 1_000_000_000].map(withAmount)).toEqual([true, true, true])
  // 12.345 rupees are 1234.5 paise, half a paisa away from any whole number, far beyond the
  // tolerance for rounding errors that lets 12.34 pass. NaN fails because it isn't greater than 0.
  expect([0, -1, Number.NaN, 1_000_000_001, 12.345].some(withAmount)).toBe(false)
  expect(eligible(binding, { ...view, state: 'awaiting_explicit_source_confirmation' })).toBe(false)
  expect(eligible({ ...binding, target: { ...binding.target, field: 'cash_total' } }, view)).toBe(false)
})
