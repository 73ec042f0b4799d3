/*
 * These tests drive the deposit form and the deposit history through their state classes, with no
 * screen, against a backend that runs in the test itself. A test first orders how coming requests
 * will fail, then sends or decides, and afterwards compares what the state says with what
 * `CashDeposits` holds. `cut` loses the answer to a request that has been carried out, whereas an
 * ordered status answers with that failure. Several forms, or apps from `open()`, share what one
 * phone has kept, which is how restarts and second windows are played. The orders must stand
 * before the call that they are meant for.
 */
import { expect, test } from 'vitest'
import { CashBook } from '#backend/cash/CashBook.ts'
import { CashDeposits } from '#backend/cash/CashDeposits.ts'
import { png } from '#backend/media/png.ts'
import { People } from '#backend/people/People.ts'
import { Shops } from '#backend/shops/Shops.ts'
import { answerWritten } from '#core/pending/answerWritten.ts'
import { SENT_ELSEWHERE } from '#core/pending/SureSave.ts'
import { settle, signIn, testApp } from '#core/testApp.ts'
import { addDays } from '#core/time/businessDay.ts'
import { localMidnight } from '#core/time/wireTime.ts'
import { CashNews } from '#data/money/cash/CashNews.ts'
import { heardIn } from '#data/money/cash/cashRefusal.ts'
import { notesFor } from '#data/money/cash/count/CountedNotes.ts'
import { DepositClient } from '#data/money/cash/deposits/DepositClient.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { DepositHistoryState } from './DepositHistoryState.ts'
import { JamaFormState } from './JamaFormState.ts'

const CASH = '/api/finance/cash'
/** In which a deposit is looked for. */
const OWN = `${CASH}/submissions?user_id`
/**
 * Spread into an order, together with the way in which the submission is to fail.
 */
const SUBMIT = { path: `${CASH}/submit`, method: 'POST' }

/**
 * Signs in, loads a form for the first shop and hands out the phone's own tools beside it. The
 * form comes back loaded but empty, so a test has to add notes and a photo before it can send.
 */
async function form() {
  const phone = testApp()
  await signIn(phone, '9000000004')
  // The picture has 2 × 2 pixels of three bytes each, hence the 12 bytes.
  const photo = new Blob([await png({ width: 2, height: 2, data: new Uint8ClampedArray(12) })], { type: 'image/png' })
  const shop = phone.world.get(Shops).all[0]!
  const state = new JamaFormState(phone.app, { shopId: shop.id, shopName: shop.name })
  await state.load()
  // The empty path means that no file on the phone stands behind this photo. Tests in which an
  // unsent photo must outlive its form write a file first and give its path instead.
  const take = (one = state) => one.change({ photo: { path: '', photo } })
  // Counts the requests for an upload so far, by how their recorded line ends; the difference
  // between one and two shows whether a photo was used again.
  const uploads = () => phone.sent.filter((call) => call.endsWith('upload-receipt')).length
  return { ...phone, state, photo, take, uploads, deposits: phone.world.get(CashDeposits) }
}

test('the first thing that is missing is named', async () => {
  const { state, take, world } = await form()
  expect(state.account?.bankName).toBe('State Bank of India')
  expect(state.problem).toContain('count of notes')
  // 18 × 500 is 9,000, which is within the cash held, so the next thing found missing is the
  // photo.
  state.count(500, '18')
  expect(state.problem).toBe('Slip photo needed')
  take()
  // 9,000 + 200 is exactly the 9,200 that he holds: the whole of it may be deposited, and one more
  // note of 10 is too much.
  state.count(200, '1')
  expect([state.total, state.problem]).toEqual([9200, ''])
  state.count(10, '1')
  expect(state.problem).toBe('You hold ₹9,200, the deposit is ₹9,210')

  // Spaces around a slip number do no harm, but one of spaces alone counts as missing further
  // down.
  state.change({ source: 'receipt', slipNumber: ' 1 ' })
  // Zero, a third decimal, a comma and an eleventh digit are refused. 9200.01 passes although he
  // holds 9,200: the limit of the counted notes doesn't apply to an amount from a receipt.
  for (const [amount, isRight] of [
    ['0.00', false],
    ['12.345', false],
    ['1,200', false],
    ['12345678901', false],
    ['9200.01', true],
  ] as const) {
    state.change({ amount })
    expect(state.problem === '', amount).toBe(isRight)
  }
  state.change({ slipNumber: ' ' })
  expect(state.problem).toContain('slip/reference number')
  // The counts have survived the change to a receipt and back: 9,000 + 200 + 10.
  state.change({ source: 'counted' })
  expect(state.total).toBe(9210)

  // Whoever has spent more than he held doesn't hold that much.
  world.get(CashBook).take(world.get(People).known('9000000004'), 10_000, { type: 'expense' })
  // Loading again fetches the new balance, 9,200 − 10,000 = −800, and leaves the typed counts
  // alone.
  await state.load()
  expect(state.problem).toBe('You hold −₹800, the deposit is ₹9,210')
})

test('a deposit whose answer is lost is known though the server has tidied its note', async () => {
  const { state, take, order, deposits } = await form()
  // Bound because the method is about to be replaced on the object, and the replacement still has
  // to call the real one.
  const add = deposits.add.bind(deposits)
  deposits.add = (one) => add({ ...one, remark: 'Rent of June' })
  take()
  state.count(500, '2')
  // Two spaces and a line break, where the server will hold single spaces: a comparison letter by
  // letter would miss the deposit.
  state.change({ remark: 'Rent  of\nJune' })
  await order('fail', { ...SUBMIT, cut: true })
  // One call is enough here: the answer is lost, but the lookup still works and finds the deposit
  // of 2 × 500.
  expect(await state.send()).toBe(1000)
})

test('what is corrected the next day has the day on which it is sent, also after a restart', async () => {
  const { state, photo, platform, order, clock, deposits, open, world } = await form()
  const today = state.day
  // The photo needs a real file, as the form in the app opened later can't get at this blob.
  await platform.files.write('picked/slip.png', photo)
  state.change({ photo: { path: 'picked/slip.png', photo } })
  state.count(500, '2')
  await order('fail', { ...SUBMIT, status: 503 })
  await state.send()
  await clock.move(20 * 3_600_000)
  // The day has changed, but a deposit that was sent keeps its day for as long as it isn't
  // corrected.
  expect(state.day).toBe(today)
  // Correcting makes it a deposit still to be sent, and from here on its day follows the clock.
  await state.entry.correct()
  const app = open()
  await app.session.isAuthenticated()
  const later = new JamaFormState(app, { shopId: world.get(Shops).all[0]!.id })
  await later.load()
  expect([state.day, later.total, later.day]).toEqual([addDays(today, 1), 1000, addDays(today, 1)])
  state.count(500, '3')
  await state.send()
  // New deposits stand at the front of `all`. The amount is that of the correction, 3 × 500, and
  // the day that of the second sending.
  expect(deposits.all[0]).toMatchObject({ amount: 1500, date: localMidnight(addDays(today, 1)) })
})

test('the slip goes up once, and a deposit whose answer is lost is there once', async () => {
  const { state, take, uploads, order, deposits } = await form()
  const before = deposits.all.length
  take()
  state.count(500, '2')
  // A 422 is a clear no: the state is "refused", and the form can be sent again. The photo has
  // gone up by then.
  await order('fail', { ...SUBMIT, status: 422 })
  expect([await state.send(), state.saving.state]).toEqual([undefined, 'refused'])
  await order('fail', { ...SUBMIT, cut: true })
  // With the lookup failing as well, nothing can tell whether the deposit arrived, which is what
  // makes the state "unknown".
  await order('fail', { path: OWN, status: 400 })
  expect([await state.send(), state.saving.state]).toEqual([undefined, 'unknown'])
  expect(await state.send()).toBe(1000)
  // Three calls of `send` have led to one upload and one deposit.
  expect([uploads(), deposits.all.length - before]).toEqual([1, 1])
})

test('a deposit outlives the app: typed it goes on, and sent it is there once', async () => {
  const { app, state, photo, order, deposits } = await form()
  const before = deposits.all.length
  // A fresh form knows nothing of the earlier one but what has been kept, as after a restart.
  const openAgain = async () => {
    const next = new JamaFormState(app, { shopId: state.shop.id })
    await next.load()
    return next
  }
  await app.platform.files.write('picked/slip.jpg', photo)
  state.count(500, '2')
  state.change({ photo: { path: 'picked/slip.jpg', photo } })
  // The first call hands back a function, and the second runs it, as on leaving the form; without
  // the second nothing would be kept here.
  state.entry.keepOnLeaving()()
  const typed = await openAgain()
  // The empty problem shows that the photo has come back too, and the form is open to changes
  // because nothing was sent.
  expect([typed.total, typed.problem, typed.saving.locked]).toEqual([1000, '', false])

  await order('fail', { ...SUBMIT, cut: true })
  await order('fail', { path: OWN, status: 400 })
  expect(await typed.send()).toBeUndefined()
  const sent = await openAgain()
  expect(sent.saving.state).toBe('unknown')
  expect(await sent.send()).toBe(1000)
  expect(deposits.all.length - before).toBe(1)
  // Once the deposit is known to have arrived, its draft is gone and the next form starts empty.
  expect((await openAgain()).total).toBe(0)
})

test('a deposit in doubt is looked for first in whichever form, for whichever shop he opens next', async () => {
  const { app, world, state, take, order, deposits } = await form()
  const before = deposits.all.length
  take()
  state.count(500, '2')
  await order('fail', { ...SUBMIT, cut: true })
  await order('fail', { path: OWN, status: 400 })
  expect([await state.send(), state.saving.state]).toEqual([undefined, 'unknown'])
  // Asks for the second shop and another kind of form on purpose; neither may hide the deposit in
  // doubt.
  const next = new JamaFormState(app, { shopId: world.get(Shops).all[1]!.id, form: 'counted' })
  await next.load()
  // The shop asked for gives way to that of the deposit, and the form is locked until it is
  // settled.
  expect([next.saving.locked, next.shop.id, next.total]).toEqual([true, state.shop.id, 1000])
  expect([await next.send(), deposits.all.length - before]).toEqual([1000, 1])
  const later = new JamaFormState(app, { shopId: state.shop.id })
  await later.load()
  expect([later.saving.locked, later.total]).toEqual([false, 0])
})

test('two windows that bring back the same deposit send it once, typed or in doubt', async () => {
  const { app, open, state, photo, order, deposits } = await form()
  const before = deposits.all.length
  await app.platform.files.write('picked/slip.jpg', photo)
  state.count(500, '2')
  state.change({ photo: { path: 'picked/slip.jpg', photo } })
  state.entry.keepOnLeaving()()
  // Both windows load before either sends, so each holds the same draft. They are two apps over
  // the storage of one phone.
  const twoWindows = () =>
    Promise.all(
      [app, open()].map(async (window) => {
        await window.session.isAuthenticated()
        const his = new JamaFormState(window, { shopId: state.shop.id })
        await his.load()
        return his
      }),
    )
  const typed = await twoWindows()
  await order('fail', { ...SUBMIT, status: 502 })
  await order('fail', { path: OWN, status: 400 })
  await Promise.all(typed.map((his) => his.send()))
  // Sorted, because it doesn't matter which of the two windows gets to send first.
  expect(typed.map(({ saving }) => saving.state).sort()).toEqual(['refused', 'unknown'])
  expect(typed.map(({ saving }) => saving.refusal?.code)).toContain(SENT_ELSEWHERE)

  const inDoubt = await twoWindows()
  // Both are told of the 1,000, though only one deposit results.
  expect(await Promise.all(inDoubt.map((his) => his.send()))).toEqual([1000, 1000])
  expect(deposits.all.length - before).toBe(1)
  // In the window that was refused, an edit makes no other deposit of it either, and doesn't come back.
  const left = typed.find(({ saving }) => saving.state === 'refused')!
  // The sum is now 500 instead of 1,000, so a check by amount alone would take it for a new
  // deposit.
  left.count(500, '1')
  left.entry.keepOnLeaving()()
  await left.send()
  expect([left.saving.refusal?.code, deposits.all.length - before]).toEqual([SENT_ELSEWHERE, 1])
  expect((await twoWindows()).map(({ total }) => total)).toEqual([0, 0])
})

test('a deposit that is in doubt in one window, and sent by another that brought it back, isn’t sent once more', async () => {
  const { app, open, state, photo, order, clock, deposits } = await form()
  const before = deposits.all.length
  await app.platform.files.write('picked/slip.jpg', photo)
  state.count(500, '2')
  state.change({ photo: { path: 'picked/slip.jpg', photo } })
  await order('fail', { ...SUBMIT, status: 500 })
  // Holds the submission for a second of the test's clock, which leaves time to open another
  // window while it is under way.
  await order('delay', { ...SUBMIT, ms: 1000 })
  // Not awaited, as it can't end before the clock is moved; `settle` lets it get as far as it can.
  const first = state.send()
  await settle()
  const window = open()
  await window.session.isAuthenticated()
  const beside = new JamaFormState(window, { shopId: state.shop.id })
  // Has to load before the clock moves, to bring the deposit back while the first window is still
  // sending it.
  await beside.load()
  await clock.move(1000)
  // The order counts: the first try ends without a result, the window beside it sends, and the
  // first window then finds that deposit instead of adding another.
  expect([await first, await beside.send(), await state.send()]).toEqual([undefined, 1000, 1000])
  expect(deposits.all.length - before).toBe(1)
})

test('a deposit that turns out to be there takes nothing along of the one that was begun in another window since', async () => {
  const { app, state, take, order } = await form()
  // Leaves a deposit of 1,000 in doubt: the answer is cut off and the lookup fails once, so the
  // next `send` can settle it.
  const lose = async (one: JamaFormState) => {
    await order('fail', { ...SUBMIT, cut: true })
    await order('fail', { path: OWN, status: 400 })
    take(one)
    one.count(500, '2')
    await one.send()
  }
  const openAgain = async () => {
    const next = new JamaFormState(app, { shopId: state.shop.id })
    await next.load()
    return next
  }
  await lose(state)
  // Another form settles the deposit, while `state` goes on believing that it is in doubt.
  expect(await (await openAgain()).send()).toBe(1000)
  // The same sum on the same day.
  answerWritten(app, false)
  const second = await openAgain()
  await lose(second)
  // The old form finds its own deposit. The second one, alike in sum and day, must stay in doubt
  // and not be cleared away with it.
  expect([await state.send(), (await openAgain()).saving.state]).toEqual([1000, 'unknown'])
})

test('a deposit that was left open for a day is sent with the first tap', async () => {
  const { state, take, clock } = await form()
  take()
  state.count(500, '2')
  state.entry.keepOnLeaving()()
  // More than a whole day, so the date has changed under the open form. That must not cost him a
  // second tap.
  await clock.move(25 * 3_600_000)
  expect(await state.send()).toBe(1000)
})

test('with several shops in view the cash is only of the one that he picks, also after a restart', async () => {
  const { app, take, world, deposits } = await form()
  await app.get(ShopSelectionProvider).loadShops()
  const begun = new JamaFormState(app, {})
  await begun.load()
  // With no shop given and several to choose from, none is assumed: the id stays empty until he
  // picks.
  expect([begun.mustPickShop, begun.shop.id]).toEqual([true, ''])
  const { id, name } = world.get(Shops).all[1]!
  begun.change({ shop: { id, name } })
  begun.count(500, '2')
  begun.entry.keepOnLeaving()()
  const next = new JamaFormState(app, {})
  await next.load()
  expect([next.mustPickShop, next.shop, next.total]).toEqual([true, { id, name }, 1000])
  // The photo had no file and is taken again; the shop and the notes came back by themselves.
  take(next)
  expect([await next.send(), deposits.all[0]!.shopId]).toEqual([1000, id])
})

test('what was typed for a shop goes on there, whether it is opened from the shop or with all in view', async () => {
  const { app, state } = await form()
  await app.get(ShopSelectionProvider).loadShops()
  const { id: shopId } = state.shop
  // Typed with the shop given and opened without it, then the other way round.
  for (const [typedIn, openedIn] of [
    [{ shopId }, {}],
    [{}, { shopId }],
  ]) {
    const begun = new JamaFormState(app, typedIn!)
    await begun.load()
    begun.change({ shop: state.shop })
    // One note more than the form holds: from 0 it becomes 1 × 500, from 500 it becomes 2 × 500.
    // Each round thus leaves a sum that the one before can't have left.
    begun.count(500, `${begun.total / 500 + 1}`)
    begun.entry.keepOnLeaving()()
    const next = new JamaFormState(app, openedIn!)
    await next.load()
    expect([next.shop, next.total]).toEqual([state.shop, begun.total])
  }
  const elsewhere = new JamaFormState(app, { shopId: 'another' })
  await elsewhere.load()
  expect(elsewhere.total).toBe(0)
})

test('what the version before has kept goes on in its shop; without a day it is today’s', async () => {
  const { app, clock, state } = await form()
  const savedAt = clock.now()
  const kept = { source: 'receipt', amount: '1000', slipNumber: '7', remark: '', savedAt }
  // The shop stands in the key alone, and the form has to get it from there.
  const key = `${app.session.getUserId()}:${state.shop.id}`
  await clock.move(20 * 3_600_000)
  for (const [day, shown] of [
    ['2026-01-14', '2026-01-14'],
    [undefined, '2026-01-16'],
  ]) {
    // `JSON.stringify` leaves out a day that is undefined, which gives a draft without that field.
    await app.platform.boxes.open('deposits').put(key, JSON.stringify({ ...kept, day }))
    const next = new JamaFormState(app, {})
    await next.load()
    // The draft without a day was saved on the 15th but shows the 16th, the day on which it is
    // opened.
    expect([next.shop.id, next.total, next.day]).toEqual([state.shop.id, 1000, shown])
  }
})

test('a deposit has the day on which it is sent, until somebody chooses one', async () => {
  const { state, clock, open } = await form()
  const nextMorning = () => clock.move(20 * 3_600_000)
  // `keepOnLeaving` isn't called in this test: by the time the clock has moved, the draft must
  // have been kept without it.
  const again = async () => {
    const app = open()
    await app.session.isAuthenticated()
    const next = new JamaFormState(app, { shopId: state.shop.id })
    await next.load()
    return [next.total, next.day]
  }
  state.count(500, '2')
  await nextMorning()
  expect([state.day, await again()]).toEqual(['2026-01-16', [1000, '2026-01-16']])
  // A chosen day stays, however often the clock passes midnight; before that the day moved along
  // from the 15th to the 16th.
  state.change({ day: '2026-01-14' })
  await nextMorning()
  expect([state.day, await again()]).toEqual(['2026-01-14', [1000, '2026-01-14']])
})

test('a rejected deposit begins anew with what was counted, without its photo', async () => {
  const phone = testApp()
  await signIn(phone, '9000000006')
  const { data } = await phone.app.get(DepositClient).getSubmissions({ status: 'rejected' })
  const again = new JamaFormState(phone.app, { shopId: phone.world.get(Shops).all[0]!.id, again: data![0] })
  await again.load()
  expect(again).toMatchObject({ total: 5000, day: data![0]!.depositDay, photo: undefined })
  // The counts are copied, as the second filling replaces those of the first.
  const fill = (rupees: number) => {
    again.countAll(notesFor(rupees))
    return { ...again.counts, total: again.total }
  }
  // 1,234.50 becomes 2 × 500 + 200 + 20 + 10 = 1,230, and the 4.50 that no note can make is left
  // out. With 5 rupees the counts of the first filling must go back to 0.
  expect([fill(1234.5), fill(5)]).toMatchObject([
    { 500: '2', 200: '1', 100: '0', 50: '0', 20: '1', 10: '1', total: 1230 },
    { 500: '0', 10: '0', total: 0 },
  ])
})

test('a decision of which nobody knows holds back every other one, until the list tells', async () => {
  const phone = testApp()
  await signIn(phone, '9000000003')
  const state = new DepositHistoryState(phone.app, '')
  await state.load()
  const [first, second] = state.list.value!
  await phone.order('fail', { path: `${CASH}/submissions/${first!.id}`, cut: true })
  // Two failures: the list must be of no help after the first decision, nor when the second one is
  // tried.
  await phone.order('fail', { path: `${CASH}/submissions`, method: 'GET', status: 400, times: 2 })
  await state.decide(first!.id)
  expect(state.decision?.saving.state).toBe('unknown')
  // Held back, as the first decision is still open: the second deposit stays pending below.
  await state.decide(second!.id, 'Wrong slip')
  // The list answers again, and shows that the first decision was carried out.
  expect(await state.finish()).toBeUndefined()
  const stands = phone.world.get(CashDeposits).all.map(({ status }) => status)
  expect([state.decision, stands.slice(0, 2)]).toEqual([undefined, ['approved', 'pending']])
  // One decision has gone through, so the news of it is given once.
  expect(phone.app.get(CashNews).revision).toBe(1)

  // Loading the list anew settles the decision, too.
  await phone.order('fail', { path: `${CASH}/submissions/${second!.id}`, cut: true })
  await phone.order('fail', { path: `${CASH}/submissions`, method: 'GET', status: 400, times: 2 })
  await state.decide(second!.id, 'Wrong slip')
  expect(state.decision?.saving.state).toBe('unknown')
  await state.load()
  expect(state.decision).toBeUndefined()
})

test('a deposit that waits behind fifty newer ones is listed, and can be decided though the answer is lost', async () => {
  const phone = testApp()
  await signIn(phone, '9000000003')
  const deposits = phone.world.get(CashDeposits)
  // The newest stand first, so the last pending one is the oldest.
  const oldest = deposits.all.findLast(({ status }) => status === 'pending')!
  // Sixty decided copies with ids of their own push the pending one beyond the first fifty.
  const done = Array.from({ length: 60 }, (_, at) => ({ ...oldest, id: `later ${at}`, status: 'approved' as const }))
  deposits.all = [...done, ...deposits.all]
  const state = new DepositHistoryState(phone.app, '')
  await state.load()
  expect(state.list.value!.map(({ id }) => id)).toContain(oldest.id)
  // The rest comes when he asks for it, also after a failure.
  await phone.order('fail', { path: `${CASH}/submissions`, method: 'GET', status: 400 })
  await state.older.loadMore()
  // A failed page leaves what was already listed in place, and can be asked for again.
  expect([state.older.hasMoreFailed, state.list.value!.length >= 50]).toEqual([true, true])
  while (state.older.hasMore) await state.older.loadMore()
  expect(state.list.value).toHaveLength(deposits.all.length)
  await phone.order('fail', { path: `${CASH}/submissions/${oldest.id}`, cut: true })
  await state.decide(oldest.id, 'Wrong slip')
  // `oldest` is the backend's own record, so its status shows what was really decided there.
  expect([state.decision, oldest.status]).toEqual([undefined, 'rejected'])
})

test('a deposit that waits stays in the list when the server answers with fewer than were asked for', async () => {
  const phone = testApp()
  await signIn(phone, '9000000003')
  const { fetch } = phone.platform
  // Plays a server that gives at most 50: the limit in the address is changed, and the rest of the
  // request is passed on as it was.
  phone.platform.fetch = (request, onSent) =>
    fetch(new Request(request.url.replace('limit=100', 'limit=50'), request), onSent)
  const deposits = phone.world.get(CashDeposits)
  const oldest = deposits.all.findLast(({ status }) => status === 'pending')!
  const done = Array.from({ length: 60 }, (_, at) => ({ ...oldest, id: `later ${at}`, status: 'approved' as const }))
  deposits.all = [...done, ...deposits.all]
  // Opened only after `fetch` has been replaced, to have this app use the new one.
  const state = new DepositHistoryState(phone.open(), '')
  await state.load()
  await state.older.loadMore()
  expect(state.list.value!.map(({ id }) => id)).toContain(oldest.id)
})

test('a deposit whose cash has gone to somebody else is refused for that reason', async () => {
  const phone = testApp()
  await signIn(phone, '9000000003')
  const [deposit] = phone.world.get(CashDeposits).all
  const { person, shopId } = deposit!
  const book = phone.world.get(CashBook)
  // Books the whole balance away, which leaves 0 for this person in this shop. The deposit can
  // then no longer be covered.
  book.add({ person, shopId, amount: -book.balance(person, shopId), type: 'collection_given' })
  const refusal = await new DepositHistoryState(phone.app, '').decide(deposit!.id)
  expect([refusal && heardIn(refusal).lacksCash, deposit!.status]).toEqual([true, 'pending'])
})

test('who takes to the bank what a colleague has taken there on that day is asked first', async () => {
  const { app, world, state, take, deposits, order } = await form()
  const before = deposits.all.length
  // A colleague's deposit for the same shop and day; 1,000 is written as 2 notes of 500.
  const record = (amount: number) =>
    deposits.add({
      ...{ person: world.get(People).known('9000000003'), shopId: state.shop.id, amount, source: 'counted' },
      ...{ notes: { 500: amount / 500 }, accountId: null, slipNumber: null, photoUrl: null, remark: null },
      date: localMidnight(state.day),
    })
  record(1000)
  take()
  state.count(500, '2')
  answerWritten(app, true)
  // Having answered that it is the same one, he sends nothing: the one new deposit is the
  // colleague's, and this isn't shown as a refusal.
  expect([await state.send(), deposits.all.length - before, state.saving.refusal]).toEqual([undefined, 1, undefined])
  // His next form is empty, and has a way back.
  const next = new JamaFormState(app, { shopId: state.shop.id })
  await next.load()
  expect([next.total, next.photo]).toEqual([0, undefined])
  // Brings back the notes that were put aside, but not the photo, which he takes again.
  await next.entry.takeAside()
  take(next)
  expect([next.total, await next.send(), deposits.all.length - before]).toEqual([1000, 1000, 2])

  // After a lost answer the user may have had a colleague record the deposit: it isn't sent again without asking.
  const later = new JamaFormState(app, { shopId: state.shop.id })
  await later.load()
  take(later)
  later.count(500, '3')
  await order('fail', { ...SUBMIT, status: 502 })
  expect([await later.send(), later.saving.state]).toEqual([undefined, 'unknown'])
  record(1500)
  // The colleague's 1,500 could be the one in doubt, so the form stops at "refused" instead of
  // booking it twice.
  expect([await later.send(), later.saving.state]).toEqual([undefined, 'refused'])
})

test('a deposit is corrected with the photo that is on the server, and what he reads is what is booked', async () => {
  const { app, state, photo, order, deposits, uploads } = await form()
  const before = deposits.all.length
  await app.platform.files.write('picked/slip.jpg', photo)
  state.count(500, '4')
  state.change({ photo: { path: 'picked/slip.jpg', photo } })
  await order('fail', { ...SUBMIT, status: 503 })
  // Here the lookup did work and found nothing: "missing" is certain, unlike "unknown".
  expect([await state.send(), state.entry.known]).toEqual([undefined, 'missing'])
  const next = new JamaFormState(app, { shopId: state.shop.id })
  await next.load()
  await next.entry.correct()
  next.count(500, '3')
  // The corrected deposit uses the address from the first upload, so the photo doesn't go up
  // again.
  expect([await next.send(), uploads()]).toEqual([1500, 1])
  // Takes just the deposits added since the start: 1,500 is there, and the 2,000 of the first try
  // isn't.
  expect(deposits.all.slice(0, deposits.all.length - before).map(({ amount }) => amount)).toEqual([1500])
})
