/*
 * Tests the team's forms, text rules and balance corrections against a backend that runs inside
 * the test app. Apart from the plain text rules, each test signs in through `office`, and many
 * then tell the server with `order` to fail, to delay or to lose an answer. What the form claims
 * is compared with what the backend holds, above all where a save has an uncertain end. An `order`
 * has to stand before the save it is meant for, and delayed calls move on only with the test
 * clock.
 */
import { expect, test, vi } from 'vitest'
import { CashBook } from '#backend/cash/CashBook.ts'
import { People } from '#backend/people/People.ts'
import { Shops } from '#backend/shops/Shops.ts'
import { settle, signIn, testApp } from '#core/testApp.ts'
import { CashNews } from '#data/money/cash/CashNews.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { UserManagementProvider } from '#data/people/team/UserManagementProvider.ts'
import { UserManagementService } from '#data/people/team/UserManagementService.ts'
import { textsIn } from '#l10n/LanguageTexts.ts'
import { peopleTexts } from '../texts/index.ts'
import { BalanceCorrection } from './BalanceCorrection.ts'
import { UserFormState } from './UserFormState.ts'
import { phoneProblem, shownPhone, usernameFor } from './userFieldRules.ts'
import { createdText, memberName, userInitials } from './userLook.ts'

/**
 * Numbers of people whom the test backend already knows, without the country code. They serve for
 * signing in, for finding records with `held` and, for the staff looked up below, as the username.
 * STRANGER belongs to another firm.
 */
const [OWNER, MANAGER, EXECUTIVE] = ['9000000001', '9000000003', '9000000005'] as const
const [SALESMAN, STRANGER] = ['9000000006', '9000000010'] as const

/**
 * Loads the team before it returns, so tests can look people up in `team.users` at once. Without
 * an argument the owner signs in.
 */
async function office(phone: string = OWNER) {
  const tools = testApp()
  const { app, world } = tools
  app.get(AuthProvider)
  await signIn(tools, phone)
  const team = app.get(UserManagementProvider)
  await team.loadTeam()
  // Looks into the backend anew at each call, across firms and including people who are switched
  // off. That is how the transfer tests see both records of one number.
  const held = (number: string) => world.get(People).all.filter((one) => one.phone === number)
  const [main] = world.get(Shops).all
  // Gives back a filled form that hasn't been saved. The number comes without its code:
  // '9811111111' is entered as '+919811111111'.
  const adding = (number: string) => {
    const form = new UserFormState(app)
    form.change({ firstName: 'Ravi', lastName: 'Kumar' })
    form.setPhone(`+91${number}`)
    form.place.setRole('salesman')
    form.place.setShop(main!.id)
    return form
  }
  return { ...tools, team, held, adding, main: main! }
}

// Behind +91, six digits count as too short and nine as a wrong format, while ten pass. Numbers
// with other codes pass with lengths of their own.
test.each([
  ['', 'Phone number is required'],
  ['9876543210', 'Phone number must start with country code (e.g., +91)'],
  ['+91987654', 'Phone number is too short'],
  ['+91987654321', 'Invalid phone number format'],
  ['+919876543210', undefined],
  ['+15551234567', undefined],
  ['+8613800138000', undefined],
  ['+971501234567', undefined],
])('the number %j: %s', (number, problem) => {
  expect(phoneProblem(textsIn('en').of(peopleTexts), number)).toBe(problem)
})

test('a new member who is half typed in outlives the app', async () => {
  const { app, adding, main } = await office()
  const form = adding('9811111111')
  // `leave` runs only after the salary has been typed, so the kept draft must hold the fields as
  // they are on leaving, not as they were when `keepOnLeaving` was called.
  const leave = form.entry!.keepOnLeaving()
  form.change({ salary: '9000' })
  leave()
  const next = new UserFormState(app)
  // The second form takes over the kept draft on its own, and its fields are compared only once
  // `ready` has settled.
  await next.entry!.ready
  expect(next).toMatchObject({ firstName: 'Ravi', phone: '+919811111111', salary: '9000', isActive: true })
  expect(next.place).toMatchObject({ role: 'salesman', shopId: main.id })
})

test('a number shows only where it stays the same number', () => {
  // Spaces are dropped and ten bare digits get +91. The number with the code 971 comes back blank
  // with or without its plus, as a missing one does, rather than being shown as some other number.
  const stored = ['+91 98765 43210', '9876543210', '+15551234567', '+971501234567', '971501234567', undefined]
  expect(stored.map(shownPhone)).toEqual(['+919876543210', '+919876543210', '+15551234567', '', '', ''])
})

test('what the lists say of somebody', () => {
  const nobody = { firstName: '', lastName: '', username: 'user1' }
  const initials = (firstName: string, lastName = '') => userInitials({ firstName, lastName })
  expect([memberName(nobody), userInitials(nobody)]).toEqual(['user1', ''])
  // An initial is a letter as a reader sees it. The first one of किरण is कि, two code points, so
  // cutting after one code point would lose the vowel sign.
  expect([initials('ravi'), initials('किरण', 'शर्मा')]).toEqual(['R', 'किश'])
  // Months count from zero in `Date`, so 2 is March, and the text puts the day first.
  expect(createdText({ createdAt: new Date(2025, 2, 5) })).toBe('5/3/2025')
  // The time ends in 042 and the username in 42: the leading zero isn't kept.
  expect(usernameFor('+919876543210', new Date(1_700_000_000_042))).toBe('user919876543210_42')
})

test('a new user whose answer got lost is there once, and nobody is called taken', async () => {
  const { adding, held, order, sent } = await office()
  // With `cut` the server still stores the user and only the answer is lost. The save has to find
  // that out by looking, because a second POST could run into the form's own new user and report
  // the number as taken.
  await order('fail', { path: '/api/admin/users', method: 'POST', cut: true })
  const form = adding('9000000031')
  expect([await form.save(), form.conflict]).toEqual([true, undefined])
  expect(held('9000000031')).toMatchObject([{ firstName: 'Ravi', isActive: true }])
  expect(sent.filter((call) => call === 'POST /api/admin/users')).toHaveLength(1)
})

test('the shop that was chosen for a salesman doesn’t go along when he becomes a manager', async () => {
  const { adding, app } = await office()
  // The spy records the arguments but still calls the real method, so the save goes through. The
  // checks with `in` below make sure that the keys are absent, which a comparison with undefined
  // wouldn't tell.
  const create = vi.spyOn(app.get(UserManagementService), 'createUser')
  const form = adding('9000000032')
  form.place.setRole('manager')
  expect(await form.save()).toBe(true)
  const [user] = create.mock.calls[0]!
  expect([user.role, 'shopId' in user, 'shopIds' in user]).toEqual(['manager', false, false])
})

test('a number of another firm moves with its code only', async () => {
  const { adding, app, held, world } = await office()
  const form = adding(STRANGER)
  // This first save has to fail: it fills in `conflict`, whose phone the transfer code is then
  // sent to.
  expect(await form.save()).toBe(false)
  expect(form.conflict).toMatchObject({
    existingName: 'Meena Kumari',
    existingRole: 'owner',
    existingTenant: 'Lakshmi Wines',
  })
  const transferSessionId = (await app.get(UserManagementService).sendTransferOtp(form.conflict!.phone)) ?? ''
  const { PhoneCodes } = await import('#backend/auth/PhoneCodes.ts')
  const transferOtp = world.get(PhoneCodes).last(STRANGER)!
  // Differs from the real code whatever that turns out to be, so the refusal is certain.
  const wrong = transferOtp === '000000' ? '000001' : '000000'
  expect(await form.save({ transferOtp: wrong, transferSessionId })).toBe(false)
  expect(await form.save({ transferOtp, transferSessionId })).toBe(true)
  // The old record stays but is switched off, and the new one stands beside it.
  expect(held(STRANGER).map(({ firstName, isActive }) => [firstName, isActive])).toEqual([
    ['Meena', false],
    ['Ravi', true],
  ])
})

test('a number that moves goes out again with its code when nobody knows whether it has moved', async () => {
  const { adding, app, held, world, order } = await office()
  const form = adding(STRANGER)
  await form.save()
  const transferSessionId = (await app.get(UserManagementService).sendTransferOtp(form.conflict!.phone)) ?? ''
  const { PhoneCodes } = await import('#backend/auth/PhoneCodes.ts')
  // Placed after the first save, so that the failure hits the request that carries the code.
  await order('fail', { path: '/api/admin/users', method: 'POST', status: 503 })
  await form.save({ transferOtp: world.get(PhoneCodes).last(STRANGER)!, transferSessionId })
  // The entries are evaluated in order: the state before the second save, its result, then the
  // records after it. That save gets no arguments, so the form itself must have kept the code and
  // the session.
  expect([form.saving.state, await form.save(), held(STRANGER).length]).toEqual(['unknown', true, 2])
})

test('a salary that is corrected while the first try is on its way isn’t called saved', async () => {
  const { adding, order, clock } = await office()
  const form = adding('9000000031')
  // `before` holds the call back before the server acts on it, and `settle` lets it set out. The
  // promise ends only when the save does, so a caller has to move the clock before awaiting it.
  const late = async (ms: number) => {
    await order('delay', { path: '/api/admin/users', method: 'POST', before: true, ms })
    const end = form.save()
    await settle()
    return end
  }
  form.change({ salary: '90000' })
  const first = late(60_000)
  // Ten seconds short of the delay: the save ends without an answer while its request is still to
  // arrive.
  await clock.move(50_000)
  await first
  await form.entry!.look()
  await form.entry!.correct()
  form.change({ salary: '9000' })
  // The first request, with 90000, is due at 60 s. This one leaves at 50 s with 9000 and a delay
  // of 12 s, so it is due at 62 s. The clock goes to 65 s, and the older salary therefore lands
  // first. The form must then show 90000 and not call 9000 saved.
  const second = late(12_000)
  await clock.move(15_000)
  expect([await second, form.salary, form.entry!.known]).toEqual([false, '90000', 'cameAsFirst'])
})

test('the certificate of somebody who is thrown away doesn’t go along with the next one', async () => {
  const { adding, order } = await office()
  const form = adding('9000000031')
  form.change({ certificate: { path: 'picked/1/id.jpg', photo: new Blob() } })
  await order('fail', { path: '/api/admin/users', method: 'POST', status: 503 })
  await form.save()
  // The refused entry is still kept at this point, certificate included. Dropping it has to clear
  // the picked file along with the text fields.
  await form.entry!.drop()
  expect([form.firstName, form.certificate]).toEqual(['', undefined])
})

test('somebody new whom a colleague has changed before he was found is shown, not called missing', async () => {
  const { adding, held, order, clock } = await office()
  const form = adding('9000000031')
  await order('delay', { path: '/api/admin/users', method: 'POST', before: true, ms: 60_000 })
  const end = form.save()
  await settle()
  await clock.move(50_000)
  await end
  // Brings the clock to 60 s, when the delayed request is carried out. Without this step `held`
  // would find nobody, and `Object.assign` would throw on undefined.
  await clock.move(10_000)
  Object.assign(held('9000000031')[0]!, { salary: 8000, role: 'manager' })
  await form.entry!.look()
  // The record differs by now from what was sent, so the form can't settle the matter alone and
  // offers the present values for comparison. `say(true)` accepts them as the same person.
  expect(form.entry!.known).toEqual({ toCompare: 'Ravi Kumar · Manager · ₹8,000' })
  await form.entry!.say(true)
  expect(await form.save()).toBe(true)
})

test('a new role changes no number that the form can’t show, and a blank field deletes nothing', async () => {
  const { app, team, held, main } = await office()
  // The number of this member is of the kind that `shownPhone` leaves blank. Finding the record
  // under it after the save proves that the blank wasn't written back.
  const abroad = team.users.find(({ firstName }) => firstName === 'Yusuf')!
  const form = new UserFormState(app, abroad)
  form.place.setRole('executive')
  form.place.setShops([])
  // An executive needs a shop, so this save fails and `wrong` says why. The problem goes away as
  // soon as a shop is chosen, without another save.
  expect([await form.save(), form.wrong]).toEqual([false, expect.stringContaining('at least one shop')])
  form.place.setShops([main.id])
  expect(form.wrong).toBe('')
  expect(await form.save()).toBe(true)
  expect(held('+971501234567')).toMatchObject([{ role: 'executive', lastName: 'Khan', shopIds: [main.id] }])

  const paid = new UserFormState(app, team.users.find(({ username }) => username === SALESMAN)!)
  expect(paid.salary).toBe('15000.0')
  // Emptying the field is no request to delete: the save succeeds and 15000 stays stored.
  paid.change({ salary: '' })
  expect(await paid.save()).toBe(true)
  expect(held(SALESMAN)[0]!.salary).toBe(15_000)
})

test('whoever mends a name or a salary leaves all else as a colleague has changed it meanwhile', async () => {
  const { app, team, held, world } = await office()
  const form = new UserFormState(app, team.users.find(({ username }) => username === SALESMAN)!)
  // This is the backend's live record, not a copy. Assigning to it plays the colleague's change,
  // while `form` was built from the data loaded before.
  const [person] = held(SALESMAN)
  const shopIds = [world.get(Shops).all[1]!.id]
  Object.assign(person!, { isActive: false, shopIds, role: 'executive', salary: 18_000 })
  form.change({ lastName: 'Yadava' })
  expect(await form.save()).toBe(true)
  expect(person).toMatchObject({ lastName: 'Yadava', isActive: false, shopIds, role: 'executive', salary: 18_000 })
  const paying = new UserFormState(app, team.users.find(({ username }) => username === SALESMAN)!)
  // Changed after `paying` was built, so the form doesn't know of it. The last name survives only
  // if a save sends just the fields that were edited.
  person!.lastName = 'Yadav'
  paying.change({ firstName: 'Sunil', salary: '19000' })
  expect(await paying.save()).toBe(true)
  expect(person).toMatchObject({ firstName: 'Sunil', lastName: 'Yadav', salary: 19_000 })
})

test('a shop that is taken from an executive, and a photo alone, count as saved only when the server has them', async () => {
  const { app, team, held, order, main } = await office()
  // Looks the member up at each call, so a form that is built after a save starts from the list as
  // it is by then.
  const executive = () => team.users.find(({ username }) => username === EXECUTIVE)!
  const answer = (status: number) => order('fail', { path: '/api/admin/users/', method: 'PUT', status })
  const form = new UserFormState(app, executive())
  expect(form.place.shopIds.size).toBe(2)
  form.place.setShops([main.id])
  await answer(500)
  // A 500 counts as a clear refusal, so the form may try again. In the next attempt the change
  // arrives and only the answer is lost, and there `save` may return true because the shops can be
  // compared.
  expect([await form.save(), form.saving.state]).toEqual([false, 'refused'])
  await order('fail', { path: '/api/admin/users/', method: 'PUT', cut: true })
  expect(await form.save()).toBe(true)
  expect(held(EXECUTIVE)[0]!.shopIds).toEqual([main.id])

  const pictured = new UserFormState(app, executive())
  pictured.change({ photo: { path: 'picked/1/face.jpg', photo: new Blob() } })
  await answer(503)
  expect(await pictured.save()).toBe(false)
  // The ordered failure was used up by the first try, so this one reaches the server.
  expect(await pictured.save()).toBe(true)
})

test('a manager begins with the highest role that he can give', async () => {
  const { app } = await office(MANAGER)
  expect(new UserFormState(app).place.role).toBe('assistant_manager')
})

test('a balance needs an amount, and is set once; a sale of meanwhile is never wiped out', async () => {
  const { app, team, held, order, world, main } = await office()
  const salesman = team.users.find(({ username }) => username === SALESMAN)!
  const [person] = held(SALESMAN)
  const book = world.get(CashBook)
  const before = book.balance(person!)
  const correct = (balance: string) => {
    const correction = new BalanceCorrection(app, salesman)
    correction.change({ balance, reason: 'correction' })
    return correction
  }
  // Nothing and a lone point are no amounts, but zero is a balance that can be set.
  expect(['', '.', '0'].map((typed) => correct(typed).isWhole)).toEqual([false, false, true])

  const yes = async () => true
  const lines = book.of(person!).length
  await order('fail', { path: '/api/finance/cash/admin', method: 'POST', cut: true })
  expect(await correct('500').send(yes)).toEqual({ previous: before, now: 500 })
  // One line more in the book shows that the lost answer didn't lead to a second booking.
  expect([book.balance(person!), book.of(person!).length, app.get(CashNews).revision]).toEqual([500, lines + 1, 1])

  const late = correct('100')
  // Repeated failures, so that further tries within the same `send` fail as well.
  await order('fail', { path: '/api/finance/cash/admin', method: 'POST', status: 504, times: 9 })
  expect(await late.send(yes)).toBeUndefined()
  book.add({ person: person!, shopId: main.id, amount: 40, type: 'sale' })
  world.switches.clear()
  // The sale makes 500 + 40 = 540, which is neither the balance of before nor the 100 that was
  // wanted. Whether the first correction arrived can't be told from that, so nothing is sent and
  // the state stays 'unknown' until somebody answers.
  expect([await late.send(yes), late.saving.state, late.held]).toEqual([undefined, 'unknown', 540])
  expect([late.entry.known, book.balance(person!)]).toEqual([{ toCompare: 'Holds now: ₹540, before: ₹500.' }, 540])
  // He says that it isn't there, and reads what would be gone.
  await late.entry.say(false)
  // After the answer the correction starts from 540, the amount that was shown, and sets 100.
  expect(await late.send(yes)).toEqual({ previous: 540, now: 100 })
})

test('cash that moves while a balance is being set is shown before it is wiped out', async () => {
  const { app, team, held, world, main } = await office()
  const [person] = held(SALESMAN)
  const book = world.get(CashBook)
  const before = book.balance(person!)
  const correction = new BalanceCorrection(app, team.users.find(({ username }) => username === SALESMAN)!)
  // Notes the balance that is on view, against which `send` later compares the current one.
  await correction.look()
  expect(correction.held).toBe(before)
  correction.change({ balance: '500', reason: 'correction' })
  book.add({ person: person!, shopId: main.id, amount: -300, type: 'sale' })
  const asked: number[] = []
  const answer = (isMeant: boolean) => async (now: number) => {
    asked.push(now)
    return isMeant
  }
  // The cash has dropped by 300 since it was looked at, so `send` asks first. The answer is no:
  // nothing is booked, but `held` now shows the new amount.
  expect([await correction.send(answer(false)), correction.held, book.balance(person!)]).toEqual([
    undefined,
    before - 300,
    before - 300,
  ])
  // Declining is a choice and must not appear as an error.
  expect(correction.saving.refusal).toBeUndefined()
  // Now he has seen it.
  expect(await correction.send(answer(false))).toEqual({ previous: before - 300, now: 500 })
  // Two sends but one question: the second found the balance that was already on view, so its no
  // was never asked for.
  expect(asked).toEqual([before - 300])
})

test('cash of a shop that nobody was looking at isn’t wiped out unasked', async () => {
  const { app, team, held, world, main } = await office()
  const manager = team.users.find(({ username }) => username === MANAGER)!
  const [person] = held(MANAGER)
  const book = world.get(CashBook)
  const station = person!.shopIds.find((id) => id !== main.id)!
  const inMain = book.balance(person!, main.id)
  // Fills the other shop up to exactly 12000, whatever it held before, so the figures below can be
  // worked out.
  book.add({ person: person!, shopId: station, amount: 12_000 - book.balance(person!, station), type: 'sale' })
  const asked: unknown[] = []
  // Tries a correction and declines any question. The second result tells whether the cash of the
  // other shop has survived.
  const set = async (balance: string, shopId?: string) => {
    const correction = new BalanceCorrection(app, { id: manager.id, shopId })
    await correction.look()
    correction.change({ balance, reason: 'correction' })
    await correction.send(async (...found) => {
      asked.push(found)
      return false
    })
    return [correction.isOfSeveralShops, book.balance(person!, station)]
  }
  expect(await set('500', main.id)).toEqual([true, 12_000])
  // The question names the cash in all shops together and the part that lies outside the chosen
  // shop.
  expect(asked).toEqual([[inMain + 12_000, 12_000]])
  // More than he holds elsewhere, but nearly what he holds here: mostly it is meant for this shop alone.
  expect([await set(`${inMain - 400}`, main.id), asked.length]).toEqual([[true, 12_000], 2])
  // This is 400 below the total of `inMain` + 12000, as the amount before was 400 below `inMain`
  // alone. An amount so near the total is taken as meant for all shops, so it goes through unasked
  // and empties the other one.
  expect(await set(`${inMain + 11_600}`, main.id)).toEqual([true, 0])
  // All lies in one shop by now.
  expect([await set('400', main.id), asked.length]).toEqual([[false, 0], 2])
})
