/*
 * Runs the states behind the team screens against a test backend, mostly without drawing anything.
 * `office` signs somebody in and loads team and shops; the tests then fill in a state, call it and
 * compare three views: what the call returned, what the app lists and what the backend holds. Many
 * tests order a failure first, above all a cut line, where the server does the work but its answer
 * is lost. Such orders must be placed before the call they are to hit.
 */
import { expect, test } from 'vitest'
import { People } from '#backend/people/People.ts'
import { Shops } from '#backend/shops/Shops.ts'
import { Answer } from '#core/server/Answer.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import { parseApiResponse } from '#core/server/parseApiResponse.ts'
import { settle, signIn, testApp } from '#core/testApp.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { memberErrorText, wrongWithMember } from '#data/people/team/memberErrorText.ts'
import { inTeamOrder } from '#data/people/team/teamRules.ts'
import { fullNameOf } from '#data/people/team/UserItem.ts'
import { UserManagementProvider } from '#data/people/team/UserManagementProvider.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { AddMemberState } from './AddMemberState.ts'
import { IdentityJoinState } from './IdentityJoinState.ts'
import { MemberState } from './MemberState.ts'

/**
 * The first three belong to the same firm. The last has an account but isn't in that firm's team,
 * so adding him leads to 'hasAccount'.
 */
const [OWNER, MANAGER, EXECUTIVE, STRANGER] = ['9000000001', '9000000003', '9000000005', '9000000010'] as const
const USERS = '/api/admin/users'

/**
 * Prepares the app for one signed-in person. The language is set to English because the tests
 * compare sentences, and the sign-in comes before the loads because they are made on that person's
 * behalf.
 */
async function office(phone: string = OWNER) {
  const tools = testApp()
  const { app, world } = tools
  await app.get(Bhasha).change('en')
  app.get(AuthProvider)
  await signIn(tools, phone)
  const team = app.get(UserManagementProvider)
  await Promise.all([team.loadTeam(), app.get(ShopSelectionProvider).ensureLoaded()])
  // `member` looks in the app's list and `held` in the backend's own records. The gap between them
  // shows what a lost answer has left behind. `member` expects the number to be there.
  const member = (number: string) => team.users.find(({ username }) => username === number)!
  // Searches by number across firms, so one person in two firms counts twice.
  const held = (number: string) => world.get(People).all.filter((one) => one.phone === number)
  // Gives back a started state with name and phone filled in. Role and shop stay at their
  // defaults: a salesman in the shop in view.
  const adding = (name: string, number: string) => {
    const state = new AddMemberState(app)
    state.start()
    state.form.setName(name)
    state.setPhone(number)
    return state
  }
  return { ...tools, team, member, held, adding }
}

test('a salesman is added to the shop in view, an executive to all of them', async () => {
  const { adding, held, team, world } = await office()
  const [main] = world.get(Shops).all
  // Untidy on purpose. The leading zero, the space and the dash go, which leaves 9000000031; the
  // first word becomes the first name and the rest, 'Kumar Singh', the last name.
  const salesman = adding('  Ravi  Kumar Singh ', '09000 000-031')
  expect(salesman.request).toEqual({
    username: '9000000031',
    phone: '+919000000031',
    firstName: 'Ravi',
    lastName: 'Kumar Singh',
    role: 'salesman',
    isActive: true,
    shopId: main!.id,
  })
  expect(await salesman.add()).toBe('added')
  expect(held('9000000031')).toMatchObject([{ role: 'salesman', shopIds: [main!.id] }])
  // The newcomer stands first in the provider's own list; rank order is applied only for display.
  expect(team.users[0]?.username).toBe('9000000031')

  const executive = adding('Asha', '9000000032')
  executive.form.setRole('executive')
  // An executive starts with all seven shops of the test world and carries `shopIds` instead of
  // `shopId`.
  expect(executive.request.shopIds).toHaveLength(7)
  // Toggling each chosen shop leaves none, which the state must refuse with a sentence of its own.
  for (const id of executive.form.chosenShopIds) executive.form.toggleShop(id)
  expect([await executive.add(), executive.adding.error]).toEqual([
    undefined,
    'Choose at least one shop for the executive',
  ])
})

test('a half-filled member waits for whoever typed him, also after a lost answer, until he is added or given up', async () => {
  const { held, order, team, ...tools } = await office()
  // One visit to the add screen. `leave` is what `start` returned, and `settle` lets pending work
  // finish before the form is read.
  const begin = async () => {
    const state = new AddMemberState(tools.app)
    const leave = state.start()
    await settle()
    return { state, leave }
  }
  const typed = await begin()
  typed.state.form.setName('Ravi Kumar')
  typed.state.setPhone('9000000031')
  typed.state.form.setRole('executive')
  // Takes one of the seven shops away; the six that remain are how the restored form is recognised
  // further down.
  typed.state.form.toggleShop(typed.state.form.chosenShopIds[0]!)
  // The server adds him, but the app doesn't hear of it. For the user the adding has failed, so
  // his form must be kept.
  await order('fail', { path: USERS, method: 'POST', cut: true })
  expect(await typed.state.add()).toBeUndefined()
  typed.leave()

  // Another person on the same device must not see the half-filled form; it comes back only for
  // the one who typed it.
  await signIn(tools, MANAGER)
  expect((await begin()).state.form.name).toBe('')
  await signIn(tools, OWNER)
  // The signed-in person has changed twice, so team and shops are loaded again before the restored
  // request is compared.
  await Promise.all([team.loadTeam(), tools.app.get(ShopSelectionProvider).ensureLoaded()])
  const again = await begin()
  expect(again.state.request).toEqual(typed.state.request)
  expect(again.state.request.shopIds).toHaveLength(6)
  // He was led elsewhere before the answer came.
  const adding = again.state.add()
  again.leave()
  // The earlier lost request had already created him. The second try still reports 'added', and
  // there is one record, not two.
  expect([await adding, held('9000000031').length]).toEqual(['added', 1])

  const next = await begin()
  expect([next.state.form.name, next.state.form.role]).toEqual(['', 'salesman'])
  next.state.form.setName('Asha')
  // `forget` gives the form up for good. Earlier, `leave` alone kept it for the next visit.
  next.state.forget()
  next.leave()
  expect((await begin()).state.form.name).toBe('')
})

test('each wrong field has its own sentence, and nothing is sent', async () => {
  const { adding, sent } = await office(MANAGER)
  // Empties the log in place, so the requests of signing in and loading don't count at the end.
  sent.length = 0
  // Two faults at once: a blank name and a number that begins with 5. The name is told first, and
  // the number only once the name is filled in.
  const state = adding(' ', '5000000031')
  // Array items are evaluated in order, so `add` has finished before the error is read; `[1]` then
  // picks the error.
  const said = async () => [await state.add(), state.adding.error][1]
  // A manager is offered only the roles below his own. Setting 'manager' on the form further down
  // is therefore answered with advice to ask the owner.
  expect(state.roles).toEqual(['salesman', 'executive', 'assistant_manager'])
  expect(await said()).toBe('Enter a name')
  state.form.setName('Ravi')
  expect(await said()).toMatch(/starting with 6, 7, 8 or 9/)
  state.setPhone('9000000031')
  state.form.setShop(undefined)
  expect(await said()).toBe('Choose one shop for the salesman')
  state.form.setRole('manager')
  expect(await said()).toMatch(/ask the owner/)
  expect(sent).toEqual([])
})

// Two ways to the same trouble: the person is already on the server although the app was never
// told that he was added.
test.each([
  ['the app sees the line break', 1],
  ['the browser repeats the request by itself', 0],
])('somebody whose adding got no answer is added once: %s', async (_, breaks) => {
  const { adding, held, order, world } = await office()
  const state = adding('Ravi', '9000000031')
  // 1 and 0 serve as yes and no: either the app sees its own request fail, or somebody is there
  // without its knowing.
  if (breaks) {
    await order('fail', { path: USERS, method: 'POST', cut: true })
    expect([await state.add(), state.adding.error]).toEqual([undefined, expect.stringContaining('No internet')])
    // As another one, whose answer would tell of it.
    state.form.setName('Ravi K')
    // The team can't be read either, so the app can't find out whether the number is its own
    // earlier adding. It must go on reporting no answer rather than a stranger.
    await order('fail', { path: USERS, method: 'GET', status: 503, times: 9 })
    expect([await state.add(), state.adding.error]).toEqual([undefined, expect.stringContaining('No internet')])
    // Lifts the failures still on order, so that the last try reaches the server.
    world.switches.clear()
  } else {
    const [main] = world.get(Shops).all
    const { tenantId } = held(OWNER)[0]!
    // Plays the first of two identical requests: the record is written straight into the backend,
    // and the app's own try finds it there.
    world.get(People).add({ tenantId, phone: '9000000031', firstName: 'Ravi', role: 'salesman', shopIds: [main!.id] })
  }
  // The last try differs in name and shop from what the server holds. These newest values must end
  // up in the one existing record.
  state.form.setName('Ravi Kumar')
  state.form.setShop(world.get(Shops).all[2]!.id)
  expect(await state.add()).toBe('added')
  // Matching against a list of one also checks the length, so a second record would fail here.
  expect(held('9000000031')).toMatchObject([{ lastName: 'Kumar', shopIds: [world.get(Shops).all[2]!.id] }])
})

test('who was added by a lost answer is no stranger when he gets another role at the second try', async () => {
  const { adding, held, order } = await office()
  const state = adding('Ravi', '9000000031')
  await order('fail', { path: USERS, method: 'POST', cut: true })
  expect(await state.add()).toBeUndefined()
  // The server already holds him as a salesman. The second try must recognise him and change the
  // role, not answer 'hasAccount'.
  state.form.setRole('manager')
  expect(await state.add()).toBe('added')
  expect(held('9000000031')).toMatchObject([{ role: 'manager', firstName: 'Ravi' }])
})

test('nobody is added before the team is known', async () => {
  const { adding, held, order, team, sent } = await office()
  const state = adding('Ravi', '9000000031')
  // Two refusals: the first meets the explicit load, the second is left for the adding, so the
  // team is still unknown when `add` needs it.
  await order('fail', { path: USERS, method: 'GET', status: 403, times: 2 })
  await team.loadTeam()
  // Without the team the app couldn't tell a colleague's number from a new one after a lost
  // answer, so it stops before sending.
  expect([await state.add(), state.adding.error]).toEqual([undefined, expect.stringContaining('No internet')])
  await order('fail', { path: USERS, method: 'POST', cut: true })
  expect([await state.add(), await state.add(), held('9000000031').length]).toEqual([undefined, 'added', 1])
  // Three tries but two POSTs: the one without a known team sent none, the one with the cut line
  // sent the first, and the successful one the second.
  expect(sent.filter((call) => call === `POST ${USERS}`)).toHaveLength(2)
})

test('a new firm adds its first colleague, though the server lists nobody, not even the owner', async () => {
  const { adding, held, order, team } = await office()
  // An empty list that arrived with status 200 is still a known team, unlike the refused load in
  // the test before. It must not block the adding.
  await order('fail', { path: USERS, method: 'GET', status: 200, times: 9, body: { users: [], total_pages: 1 } })
  await team.loadTeam()
  expect(team.users).toEqual([])
  expect([await adding('Ravi', '9000000031').add(), held('9000000031').length]).toEqual(['added', 1])
})

test('a number of the team that was typed by mistake adds and changes nobody, also after a broken line', async () => {
  const { adding, held, order } = await office()
  // This number belongs to Suresh, who was in the team from the start. That sets him apart from
  // somebody whom a lost answer has just added.
  const state = adding('Ravi', '9000000006')
  await order('fail', { path: USERS, method: 'POST', cut: true })
  expect(await state.add()).toBeUndefined()
  // The retry must not take him for its own earlier adding: the answer is 'hasAccount', and his
  // first name isn't overwritten with 'Ravi'.
  expect([await state.add(), held('9000000006')[0]?.firstName]).toEqual(['hasAccount', 'Suresh'])
})

test('what was done to somebody over a broken line is in the list, and his removal succeeds at the second try', async () => {
  const { app, member, held, order } = await office()
  const suresh = member('9000000006')
  const state = new MemberState(app, suresh)
  await order('fail', { path: USERS, method: 'PUT', cut: true })
  // The caller hears of a failure although the server has switched him off.
  expect([await state.switch(), state.change.error]).toEqual([undefined, expect.stringContaining('No internet')])
  // The list catches up in the background after `switch` has returned, so the test polls instead
  // of reading once.
  await expect.poll(() => member(suresh.username).isActive).toBe(false)

  await order('fail', { path: USERS, method: 'DELETE', cut: true })
  // A removed person keeps his record with `isRemoved` set, which is how the test sees that the
  // server did the work.
  expect([await state.remove(), held(suresh.username)[0]?.isRemoved]).toEqual([undefined, true])
  // On the second try he is already gone. That is what was wanted, so it counts as success and
  // leaves no error.
  expect([await state.remove(), state.change.error]).toEqual(['«Suresh Yadav» removed from the team', ''])
})

test('an executive whose shop is gone gets another name, and moves only to shops that are there', async () => {
  const { app, member, world } = await office()
  const shopId = world.get(Shops).all[0]!.id
  // The copied member holds a shop id that isn't among the loaded shops, as if the shop had been
  // closed.
  const state = new MemberState(app, { ...member('9000000005'), shopIds: ['gone'] })
  state.form.setName('Lata Rao')
  // Changing only the name must not fail over a shop choice that the user didn't touch.
  expect(await state.save()).toContain('Lata Rao')
  state.form.toggleShop(shopId)
  // Once the shops are touched, the unknown id is dropped: only the newly chosen shop is sent, not
  // 'gone' as well.
  expect(state.changes?.shopIds).toEqual([shopId])
})

test('somebody who proves his number after another manager has signed in joins neither team', async () => {
  const tools = await office()
  const state = tools.adding('Meena', STRANGER)
  // Taken while the owner is signed in; the request belongs to his firm.
  const { request } = state
  await signIn(tools, STRANGER)
  tools.sent.length = 0
  // The join is refused before anything is sent. Otherwise the person would land in the team of
  // whoever is signed in by then.
  await expect(state.join(request, 'proof', true)).rejects.toThrow()
  expect(tools.sent).toEqual([])
})

test('a proved number joins without a second code when the server fails, and proves nothing later', async () => {
  const { app, adding, held, order, clock, sent } = await office()
  const state = adding('Meena', STRANGER)
  expect(await state.add()).toBe('hasAccount')
  const { request } = state
  const input = {
    request,
    summary: state.summaryOf(request),
    // The same wiring as on the add screen: the sheet's state brings the proof, and the adding
    // state makes the request with it.
    onVerified: (token: string, isDefault: boolean) => state.join(request, token, isDefault),
  }
  expect(input.summary).toContain('Salesman · Balaji Wines Main Road')

  // Goes through one opening of the sheet. The first `send` comes before consent and must send
  // nothing, so only the second one asks for a code.
  const open = async () => {
    const join = new IdentityJoinState(app, input)
    await join.send()
    expect(join.isCodeSent).toBe(false)
    join.setConsent(true)
    await join.send()
    return join
  }
  // Counts the codes asked for so far, to show when a proof is used again and when a new one is
  // needed.
  const codes = () => sent.filter((call) => call.endsWith('/phone/send')).length
  const join = await open()
  // Five digits are refused with their own sentence; the six wrong ones below get another.
  join.setCode('12345')
  await join.verify()
  expect(join.step.error).toBe('Enter the 6-digit code')
  join.setCode('000000')
  await join.verify()
  expect(join.step.error).toMatch(/^Wrong code/)

  const { code } = await (await app.platform.fetch(new Request(`http://x/standin/code?phone=${STRANGER}`))).json()
  join.setCode(code)
  // The code is right, but the joining itself fails. The number is proved by then, though nobody
  // has joined.
  await order('fail', { path: `${USERS}/join-existing`, status: 503 })
  await join.verify()
  expect([join.step.error, join.hasJoined]).toEqual([expect.stringMatching(/^Could not add right now/), false])
  join.close()

  // A minute has to pass before another code may go to the same number.
  await clock.move(60_000)
  const again = await open()
  // The proof died with the first sheet, so the new one had to ask for a second code.
  expect([again.isCodeSent, codes()]).toEqual([true, 2])
  const next = await (await app.platform.fetch(new Request(`http://x/standin/code?phone=${STRANGER}`))).json()
  again.setCode(next.code)
  await order('fail', { path: `${USERS}/join-existing`, status: 503 })
  await again.verify()
  // The order covers one failure, so this call gets through. It uses the proof that the sheet
  // still holds, and the count of codes stays at 2.
  await again.verify()
  // Two records for his number: the one he had before and the new one in this firm.
  expect([again.hasJoined, codes(), held(STRANGER).length]).toEqual([true, 2, 2])
})

test('the twenty-first person can be found and changed, and a failed page leaves the list as it was', async () => {
  const { team, world, held, order, app, member } = await office()
  const { tenantId } = held(OWNER)[0]!
  // The numbers run from 8000000011 to 8000000020. With the eleven people already there that makes
  // 21, enough for a second page.
  for (let n = 1; n <= 10; n++) {
    world.get(People).add({ tenantId, phone: `80000000${n + 10}`, firstName: `Z${n}`, role: 'executive', shopIds: [] })
  }
  await team.loadTeam()
  expect(team.users).toHaveLength(21)
  const last = member('8000000020')
  const state = new MemberState(app, last)
  state.form.setName('Zoya')
  state.form.setRole('manager')
  expect(await state.save()).toBe('«Zoya» updated')
  expect(held('8000000020')[0]).toMatchObject({ firstName: 'Zoya', role: 'manager' })

  // Only the second page fails. The load counts as a whole: the 21 from before stay, and no half
  // list takes their place.
  await order('fail', { path: `${USERS}?page=2`, status: 503, times: 9 })
  await team.loadTeam()
  expect([team.users.length, team.list.hasFailed]).toEqual([21, true])
})

test('people stand by rank, then by name in whatever letters', async () => {
  const { member } = await office()
  const suresh = member('9000000006')
  // The driver's role has no rank, so he comes last although his name 'A' would put him first by
  // the alphabet. The two salesmen between show the order by name.
  const people = [
    { ...suresh, role: 'driver', firstName: 'A', lastName: '' },
    { ...suresh, firstName: 'ravi' },
    { ...suresh, firstName: 'Asha' },
    member(MANAGER),
    member(OWNER),
  ]
  const names = inTeamOrder(people).map(fullNameOf)
  expect(names).toEqual(['Ramesh Agarwal', 'Vikram Rao', 'Asha Yadav', 'ravi Yadav', 'A'])
})

test('only what differs is sent', async () => {
  const { app, member, world } = await office()
  const [main, station, market] = world.get(Shops).all.map(({ id }) => id) as [string, string, string]
  // Lets a test alter the form of a fresh state and returns what would be sent, without sending
  // it.
  const changes = (number: string, change: (form: MemberState['form']) => void) => {
    const state = new MemberState(app, member(number))
    change(state.form)
    return state.changes
  }
  // Extra spaces alone make no change, since names are compared after they are split into words.
  expect(changes('9000000006', (form) => form.setName(' Suresh   Yadav'))).toBeUndefined()
  // The two halves of a name go together: 'Suresh' is sent again although only the rest has
  // changed.
  expect(changes('9000000006', (form) => form.setName('Suresh K Yadav'))).toEqual({
    firstName: 'Suresh',
    lastName: 'K Yadav',
  })
  expect(changes('9000000006', (form) => form.setShop(station))).toEqual({ shopId: station })
  expect(
    changes('9000000006', (form) => {
      // The role comes first because it decides the shape of the choice: a salesman has one
      // `shopId`, an executive a list of `shopIds`, which is sent sorted.
      form.setRole('executive')
      form.setShops([market, main])
    }),
  ).toEqual({ role: 'executive', shopIds: [main, market].sort() })
  // The same shops in another order are no change.
  expect(changes(EXECUTIVE, (form) => form.setShops([station, main]))).toBeUndefined()
})

test('a manager sees another one, and himself, but changes neither', async () => {
  const { app, member, world, team } = await office(MANAGER)
  const { tenantId } = world.get(People).known(OWNER)
  // A second manager of the same firm. Equal rank must close the sheet to changes just as being
  // oneself does, but with a different note.
  world.get(People).add({ tenantId, phone: '9000000033', firstName: 'Other', role: 'manager', shopIds: [] })
  await team.loadTeam()
  const seen = (number: string) => new MemberState(app, member(number))
  expect([seen('9000000033').mayChange, seen(MANAGER).mayChange, seen(EXECUTIVE).mayChange]).toEqual([
    false,
    false,
    true,
  ])
  expect(seen('9000000033').note).toMatch(/only the owner/)
  expect(seen(MANAGER).note).toMatch(/^This is you/)
  // A manager may edit an executive but not remove him, and has three roles to give.
  expect([seen(EXECUTIVE).mayRemove, seen(EXECUTIVE).roles.length]).toEqual([false, 3])

  // What the screen doesn't offer, the server refuses.
  const state = seen(EXECUTIVE)
  state.form.setRole('admin')
  expect([await state.save(), state.change.error]).toEqual([undefined, "This change can't be made from your account"])
})

/** What a call makes of the server's answer. */
const refusal = (status: number, body: object) =>
  parseApiResponse(
    new Answer({ status, headers: new Headers(), bytes: new TextEncoder().encode(JSON.stringify(body)) }),
  )

// Each row is a refusal and what the user should read; a plain string only has to be contained in
// the sentence. Several rows settle which sign wins: a 503 that mentions a phone stays general,
// `shop_id` is told before an unknown field listed ahead of it, 'REQUIRED' counts in capitals too,
// and `phone_x` isn't taken for the phone.
test.each([
  [refusal(409, { code: 'account_join_required' }), /already on an account/],
  [undefined, /^Could not add right now/],
  [refusal(403, {}), /ask the owner/],
  [ApiResponse.notSent(), /^No internet/],
  [refusal(503, { error: 'phone is wrong' }), /^Could not add right now/],
  [refusal(422, { errors: { other: 'no', shop_id: 'is REQUIRED' } }), '«Which shop» is required — please fill it'],
  [refusal(422, { errors: { salary: 'too low' } }), 'Could not add: salary: too low'],
  [refusal(422, { error: 'a phone_x and role, phone required' }), '«Role» is required — please fill it'],
  [refusal(400, { error: 'violates constraint "uq_users_phone" for this username' }), /^This phone number is already/],
  [refusal(422, { error: 'Too many' }), 'Could not add: Too many'],
  [refusal(429, { error: 'Too many changes of a role' }), 'Could not add: Too many changes of a role'],
  [refusal(418, {}), /^Could not add right now/],
])('a refusal reads well: %s', async (failure, text) => {
  const bhasha = testApp().app.get(Bhasha)
  await bhasha.change('en')
  expect(memberErrorText(bhasha, failure)).toMatch(text)
})

test('a role that a lost answer has given can be taken back in the same sheet', async () => {
  const { app, member, held, order } = await office()
  const state = new MemberState(app, member('9000000006'))
  // The server makes him a manager, but the sheet still believes in the salesman it was opened
  // with.
  await order('fail', { path: USERS, method: 'PUT', cut: true })
  state.form.setRole('manager')
  expect([await state.save(), held('9000000006')[0]?.role]).toEqual([undefined, 'manager'])
  // This is the role the sheet started from, so a plain comparison would find nothing to send.
  // After a lost answer it must be sent all the same.
  state.form.setRole('salesman')
  expect([await state.save(), held('9000000006')[0]?.role]).toEqual([expect.any(String), 'salesman'])

  // The opposite case: a clear 403 means that nothing was changed, so going back to the old role
  // leaves nothing to send.
  const refused = new MemberState(app, member('9000000006'))
  await order('fail', { path: USERS, method: 'PUT', status: 403 })
  refused.form.setRole('manager')
  await refused.save()
  refused.form.setRole('salesman')
  expect(refused.changes).toBeUndefined()
})

test('a shop that a colleague has taken from an executive meanwhile doesn’t come back with another one', async () => {
  const { app, member, held, world } = await office()
  const [main, market, lake] = world.get(Shops).all.map(({ id }) => id) as [string, string, string]
  const [executive] = held('9000000005')
  // Written straight into the backend and then loaded, so that the sheet opens with exactly these
  // two shops.
  executive!.shopIds = [main, market]
  await app.get(UserManagementProvider).loadTeam()
  const state = new MemberState(app, member('9000000005'))
  // The colleague's change comes after the sheet was opened; its form still shows the market as
  // chosen.
  executive!.shopIds = [main]
  state.form.toggleShop(lake)
  // What counts is the difference the user made, one shop more, applied to what the server holds
  // now. Sending the form's three shops would bring the market back.
  expect([await state.save(), executive!.shopIds.toSorted()]).toEqual([expect.any(String), [main, lake].sort()])
})

test('who may not, or not so often, hears of no wrong field', async () => {
  const bhasha = testApp().app.get(Bhasha)
  // The same message with each status, so that the status alone decides whether the word 'role'
  // points at a field.
  const wrong = (status: number) => wrongWithMember(bhasha, refusal(status, { error: 'Not with this role' }))
  expect([403, 429, 422].map(wrong)).toEqual([undefined, undefined, expect.stringContaining('Role')])
})

test('a failed removal speaks of removing, a failed switch-off of that', async () => {
  const bhasha = testApp().app.get(Bhasha)
  await bhasha.change('en')
  // The third argument picks the wording. With a 403 and a step other than adding, the sentence
  // speaks of a change that isn't allowed.
  expect([
    memberErrorText(bhasha, refusal(503, {}), 'Removed'),
    memberErrorText(bhasha, refusal(422, { error: 'Too many' }), 'Deactivated'),
    memberErrorText(bhasha, refusal(403, {}), 'Removed'),
  ]).toEqual([
    'Could not remove right now — please try again in a little while',
    'Could not deactivate: Too many',
    "This change can't be made from your account",
  ])
})
