/*
 * Runs the expense form's state against a test app and its backend world, where orders make chosen
 * requests fail, hang or lose their answer. Most of these tests start from filledForm, which signs
 * in, fills in 250 rupees for wages and hands back functions that count what reached the books. An
 * order has to be placed before the request it is meant for. Expectations often list a save and
 * the counts in one array: its items run from left to right, so the counts are taken after the
 * save. Three table or list tests check the pure helpers for heads and periods.
 */
import { expect, test, vi } from 'vitest'
import { bookExpense } from '#backend/expenses/bookExpense.ts'
import { Expenses } from '#backend/expenses/Expenses.ts'
import { People } from '#backend/people/People.ts'
import { Shops } from '#backend/shops/Shops.ts'
import { answerWritten } from '#core/pending/answerWritten.ts'
import { PENDING_WRITES_BOX } from '#core/session/PuraniAppSafai.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { addDays, businessToday } from '#core/time/businessDay.ts'
import { utcMidnight } from '#core/time/wireTime.ts'
import { buildCategoryChoices, categoryCodeOf, mergeCreatedCategories } from '#data/money/expenses/expenseHeads.ts'
import { expenseTexts } from '#data/money/expenses/texts/index.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { testClock } from '#platform/clock/testClock.ts'
import type { Platform } from '#platform/Platform.ts'
import { periodStart } from '#unopened/money/expenses/expensesOf.ts'
import { KharchState } from './KharchState.ts'

// Case, outer spaces and doubled spaces don't matter, and a name may match in several languages or
// by the part after a slash. "constructor" must not hit a property that plain objects inherit, and
// "/" has no words to match on.
test.each([
  ['Kiraya', 'rent'],
  ['किराया', 'rent'],
  [' Electricity   BILL ', 'electricity'],
  ['Tankhwaah / mazdoori', 'wages'],
  ['mazdoori', 'wages'],
  ['ಕೂಲಿ', 'wages'],
  ['Chai pani', 'tea_snacks'],
  ['Diesel', undefined],
  ['constructor', undefined],
  ['/', undefined],
])('the category "%s" is the head %s', (name, code) => {
  expect(categoryCodeOf(name)).toBe(code)
})

test('the tenant’s own categories follow the usual heads; of two alike the first one is used', () => {
  const texts = testApp().app.get(Bhasha).of(expenseTexts)
  const categories = [
    { id: '', name: 'Rent' },
    { id: '1', name: 'Kiraya' },
    { id: '2', name: 'Rent' },
    { id: '3', name: ' Diesel ' },
    { id: '4', name: ' ' },
  ]
  // Five categories go in and six come out: rent's id 1 is in the list already, so only wages with
  // id 5 is added.
  const merged = mergeCreatedCategories(categories, new Map([['wages', '5'] as const, ['rent', '1'] as const]))
  expect(merged).toHaveLength(6)
  const choices = buildCategoryChoices(merged, texts)
  // Rent takes id 1: the entry before it has an empty id, and id 2 comes later. The blank name
  // gives no choice, and Diesel, which fits no usual head, is keyed by its own id behind the seven
  // heads.
  expect(choices.map(({ key, category }) => [key, category?.id])).toEqual([
    ['rent', '1'],
    ['electricity', undefined],
    ['wages', '5'],
    ['tea_snacks', undefined],
    ['transport', undefined],
    ['repairs', undefined],
    ['other', undefined],
    ['id:3', '3'],
  ])
})

/** A form that is filled in for wages, by the person with this phone number. */
async function filledForm(phone = '9000000003', platform: Partial<Platform> = {}) {
  // Signing in comes before the form is built, and the categories are loaded before the head is
  // picked, so tests that need an unloaded list build a second form.
  const given = testApp(platform)
  await signIn(given, phone)
  const { app, world, sent } = given
  const form = new KharchState(app, world.get(Shops).all[0]!.id)
  await form.categories.load()
  form.change({ amount: '250', headKey: 'wages' })
  const books = world.get(Expenses)
  // These are functions because the tests replace books.categories and save later on; a number
  // taken here would be stale.
  const wages = () => books.categories.filter(({ name }) => name === 'Wages').length
  const booked = () => books.all.filter(({ amount }) => amount === 250).length
  // The prefix covers categories as well as expenses, so a save that also has to make a category
  // counts more than one post.
  const posts = () => sent.filter((call) => call.startsWith('POST /api/finance')).length
  return { ...given, form, books, wages, booked, posts }
}
const CATEGORIES = '/api/finance/expense-categories'

test('a category is made once, also when its answer is lost or an older list comes later', async () => {
  const { form, order, wages, booked } = await filledForm()
  // With cut the server does its work and only the answer is lost, so a second category would show
  // up as wages() being 2.
  await order('fail', { path: CATEGORIES, method: 'POST', cut: true })
  expect([await form.save(), wages(), booked()]).toEqual([250, 1, 1])

  const other = await filledForm()
  await other.order('fail', { path: '/api/finance/expenses', method: 'POST', status: 400 })
  expect([await other.form.save(), other.wages(), other.booked()]).toEqual([undefined, 1, 0])
  // Stands for a list read before Wages was made: the form has to keep the category it got from
  // its own request when this list is loaded.
  other.books.categories = other.books.categories.slice(0, -1)
  await other.form.categories.load()
  expect(other.form.categories.heads.find(({ key }) => key === 'wages')?.category?.name).toBe('Wages')
})

test('another head after a refusal has a category of its own', async () => {
  const { form, order, world } = await filledForm()
  await order('fail', { path: '/api/finance/expenses', method: 'POST', status: 422 })
  form.change({ headKey: 'wages' })
  expect(await form.save()).toBeUndefined()
  // The refused save has already made a category for wages. If the form held on to that one, the
  // expense would be booked under Wages instead of Transport.
  form.change({ headKey: 'transport' })
  await form.save()
  const { all, categories } = world.get(Expenses)
  const { name } = categories.find(({ id }) => id === all.find(({ amount }) => amount === 250)!.category_id)!
  expect(name).toBe('Transport')
})

test('the firm’s own category is taken, though the list of them hasn’t come when he writes', async () => {
  const { app, form, books, order, booked } = await filledForm()
  const [first] = books.categories
  books.categories = [...books.categories, { ...first!, id: 'pani', name: 'Chai Pani' }]
  // This form never loads its categories here, so the save has to fetch them itself.
  const late = new KharchState(app, form.shopId)
  late.change({ amount: '250', headKey: 'tea_snacks' })
  await order('fail', { path: CATEGORIES, method: 'GET', status: 503 })
  // Without the list the form can't know that "Chai Pani" exists, so it stops with nothing sent
  // and stays unlocked. The order is used up by then, and the second save finds the id "pani".
  expect([await late.save(), booked(), late.saving.locked]).toEqual([undefined, 0, false])
  expect([await late.save(), books.all.find(({ amount }) => amount === 250)?.category_id]).toEqual([250, 'pani'])
})

test('who may not make a category writes nothing, and is told why', async () => {
  const { form, booked } = await filledForm('9000000006')
  expect(await form.save()).toBeUndefined()
  // The refusal comes at the category, before any expense is sent, so nothing can have arrived and
  // the form needn't lock.
  expect([form.saving.refusal?.code, form.saving.locked, booked()]).toEqual(['no_category', false, 0])
})

test('a head that the server couldn’t make for now is no matter for the owner', async () => {
  const { form, order, booked } = await filledForm('9000000001')
  await order('fail', { path: CATEGORIES, method: 'POST', status: 503 })
  expect([await form.save(), form.saving.refusal, booked()]).toMatchObject([undefined, { statusCode: 503 }, 0])
  // The code is read before the second save, which would replace the refusal. It must not be
  // "no_category", since a 503 says nothing about what the owner may do.
  expect([form.saving.refusal?.code, await form.save(), booked()]).toEqual([undefined, 250, 1])
})

test('nothing is sent before the day’s list is known', async () => {
  const { form, order, posts, booked, sent } = await filledForm()
  // Rent has a category in the test world already, so posts() counts the expense alone.
  form.change({ headKey: 'rent' })
  await order('fail', { path: '/api/finance/expenses', method: 'GET', status: 400 })
  expect([await form.save(), posts(), form.saving.locked]).toEqual([undefined, 0, false])
  // Empties the array in place, because posts() reads the same one: from here on only the second
  // save counts.
  sent.length = 0
  expect([await form.save(), posts(), booked()]).toEqual([250, 1, 1])
  // Once, for both that need it.
  expect(sent.filter((call) => call === 'GET /api/finance/expenses')).toHaveLength(1)
})

test('what is written late for a night of last month is found, though the shop has spent on more since than one list shows', async () => {
  const { app, form, order, world, books, booked } = await filledForm()
  const today = businessToday(world.clock.now())
  const paid = { shop_id: form.shopId, category_id: books.categories[0]!.id, description: 'Ice', notes: '' }
  // 101 newer expenses push the late one out of a single list. They are of 20 rupees, so booked(),
  // which looks for 250, leaves them out.
  for (let at = 0; at < 101; at++) {
    const expense = { ...paid, amount: 20, payment_method: 'cash', expense_date: utcMidnight(today) }
    bookExpense(world, world.get(People).known('9000000003'), expense)
  }
  const late = new KharchState(app, form.shopId, { amount: 250, day: addDays(today, -30) })
  await late.categories.load()
  late.change({ headKey: 'wages' })
  // The answer is lost after the booking, so the save can only succeed by finding the expense
  // under its own day, 30 days back.
  await order('fail', { path: '/api/finance/expenses', method: 'POST', cut: true })
  expect([await late.save(), booked()]).toEqual([250, 1])
})

test('a colleague’s equal expense is known in another language and on a second category, and told in the reader’s words', async () => {
  const { app, form, world, books } = await filledForm()
  const kiraya = { ...books.categories.find(({ name }) => name === 'Rent')!, id: crypto.randomUUID(), name: 'Kiraya' }
  books.categories = [...books.categories, kiraya]
  form.change({ headKey: 'rent' })
  bookExpense(world, world.get(People).known('9000000001'), {
    ...{ shop_id: form.shopId, category_id: kiraya.id, amount: 250 },
    ...{ description: 'ಬಾಡಿಗೆ', notes: '', payment_method: 'cash' },
    expense_date: utcMidnight(businessToday(world.clock.now())),
  })
  // Has to be set up before the save, as the question about the equal expense is put while saving.
  const asked = answerWritten(app, true)
  await form.save()
  // Both details read "Rent", although the colleague's category is "Kiraya" and the description is
  // in Kannada.
  expect(asked).toMatchObject([{ there: [{ details: ['Rent', 'Rent'] }] }])
})

test('an expense is of the server’s day, though the phone’s clock was set while the form was open', async () => {
  const clock = testClock()
  const { form, books, booked } = await filledForm('9000000003', { clock })
  // The phone jumps to 17 January, while the expense is still expected on the 15th.
  clock.set(new Date('2026-01-17T06:30:00Z'))
  await form.save()
  expect([booked(), books.ofDay(form.shopId, '2026-01-15').filter(({ amount }) => amount === 250).length]).toEqual([
    1, 1,
  ])
})

test('who begins anew because the phone can’t read his last expense is told once to look in the list', async () => {
  const { app, platform, world, booked } = await filledForm()
  const box = platform.boxes.open(PENDING_WRITES_BOX)
  // This is kept under the owner's key but lacks the fields of an expense, so the form can't
  // restore it.
  await box.put(`expense|${app.session.owner}|`, '{"id":"1"}')
  const open = async () => {
    const form = new KharchState(app, world.get(Shops).all[0]!.id)
    await form.entry.ready
    return form
  }
  const form = await open()
  expect([form.saving.hasLostEarlier, form.saving.locked]).toEqual([true, false])
  form.change({ amount: '250', headKey: 'wages' })
  // The second form is opened before the first one saves: the notice is gone by then, and the save
  // still books once.
  expect([(await open()).saving.hasLostEarlier, await form.save(), booked()]).toEqual([false, 250, 1])
})

test('an expense that was on its way when the app ended comes back locked, and is booked once', async () => {
  // When cut, the server has booked the expense and only the answer is missing; with 502 nothing
  // is booked. The form can't tell these apart.
  for (const wasCut of [true, false]) {
    const { open, order, clock, form, posts, booked } = await filledForm()
    await form.categories.load()
    const { key: headKey } = form.categories.heads.find(({ label }) => label === 'Diesel')!
    form.change({ note: 'March', mode: 'upi', headKey })
    const path = '/api/finance/expenses'
    await order('delay', { path, method: 'POST', ms: 1000 })
    await order('fail', { path, method: 'POST', ...(wasCut ? { cut: true } : { status: 502 }) })
    const saving = form.save()
    await vi.waitFor(() => expect(posts()).toBe(1))
    // Placed only once the post is out: a save reads the day's list before sending, and an earlier
    // order would hit that read. Now it hits the look for proof afterwards, which leaves the state
    // unknown.
    await order('fail', { path, method: 'GET', status: 400 })
    await clock.move(1000)
    await saving
    expect([form.saving.state, booked()]).toEqual(['unknown', wasCut ? 1 : 0])

    const next = open()
    await next.session.isAuthenticated()
    const again = new KharchState(next, form.shopId)
    // The categories aren't loaded here, as without a line.
    await again.entry.ready
    expect([again.amount, again.headKey, again.note, again.mode]).toEqual(['250', headKey, 'March', 'upi'])
    // Saving again ends at one booking either way: 1 stays 1 after the cut, and 0 becomes 1 after
    // the 502.
    expect([again.saving.locked, await again.save(), booked()]).toEqual([true, 250, 1])
    // After the proof nothing is left on the phone, so the next form starts empty and unlocked.
    const fresh = new KharchState(next, form.shopId)
    await fresh.entry.ready
    expect([fresh.amount, fresh.saving.locked]).toEqual(['', false])
  }
})

test('an expense whose first try arrives after the second one is booked once, also after a restart', async () => {
  const { open, order, clock, form, posts, booked } = await filledForm()
  // With before, the request itself is held up for 60 seconds and reaches the server late, unlike
  // a late answer.
  await order('delay', { path: '/api/finance/expenses', method: 'POST', before: true, ms: 60_000 })
  form.change({ headKey: 'rent' })
  const first = form.save()
  await vi.waitFor(() => expect(posts()).toBe(1))
  await clock.move(30_000)
  expect([await first, form.saving.state]).toEqual([undefined, 'unknown'])
  const next = open()
  await next.session.isAuthenticated()
  const again = new KharchState(next, form.shopId)
  await again.entry.ready
  expect([await again.save(), booked()]).toEqual([250, 1])
  // That makes 90 seconds in all, past the 60 of the delay, so the first try has arrived too and
  // must not be booked again.
  await clock.move(60_000)
  expect(booked()).toBe(1)
})

// Weeks begin on Monday: 5 January 2026 is one, and Sunday the 11th still belongs to it. Midnight
// counts to the day it opens, and "all" has no start.
test.each([
  ['week', '2026-01-05T10:00', '2026-01-05'],
  ['week', '2026-01-11T10:00', '2026-01-05'],
  ['month', '2026-01-11T10:00', '2026-01-01'],
  ['today', '2026-01-11T00:00', '2026-01-11'],
  ['all', '2026-01-11T10:00', undefined],
] as const)('the period %s begins at %s on %s', (period, now, start) => {
  expect(periodStart(period, new Date(now))).toBe(start)
})
