/*
 * Drives the states behind the group screens (form, details, picture and roster change) against a
 * test app with a backend in memory. Each test signs in through `office`, acts on a state, and
 * then compares the state with the backend's own objects in `world` or with the calls in `sent`.
 * `order` makes a coming call fail, lose its answer or come late. Many tests save several times on
 * one state, because what a failed save leaves behind is the point, so the order of their steps
 * matters.
 */
import { expect, test, vi } from 'vitest'
import { Chats } from '#backend/chat/Chats.ts'
import { Group } from '#backend/chat/Group.ts'
import { People } from '#backend/people/People.ts'
import { Shops } from '#backend/shops/Shops.ts'
import { testPhone } from '#backend/testPhone.ts'
import { ChatMedia } from '#core/photos/ChatMedia.ts'
import { settle, signIn, testApp } from '#core/testApp.ts'
import { ChatFirstStore } from '#data/chat/chat/ChatFirstStore.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { GroupDetailsState } from './GroupDetailsState.ts'
import { GroupPictureState } from './GroupPictureState.ts'
import { PrivateGroupState } from './PrivateGroupState.ts'
import { RosterChangeState } from './RosterChangeState.ts'

/**
 * Gives '9000000001' for the owner up to '9000000006' for the salesman. The cast tells the
 * compiler that there are six entries, which `map` alone doesn't.
 */
const [OWNER, ADMIN, MANAGER, ASSISTANT, EXECUTIVE, SALESMAN] = [1, 2, 3, 4, 5, 6].map((n) => `900000000${n}`) as [
  string,
  string,
  string,
  string,
  string,
  string,
]

/**
 * The language is set first, since the tests compare English words. The store is refreshed after
 * signing in, or `listed` would find no groups.
 */
async function office(phone = OWNER) {
  const tools = testApp()
  const { app, world, sent } = tools
  await app.get(Bhasha).change('en')
  app.get(AuthProvider)
  await signIn(tools, phone)
  const store = app.get(ChatFirstStore)
  await store.refresh()
  const idOf = (number: string) => world.get(People).known(number).id
  // Opens the form with its members loaded. Shops are loaded here only if the group has a
  // workspace already; a test that turns it on later has to load them itself.
  const editor = async (groupId?: string) => {
    const state = new PrivateGroupState(app, groupId)
    await state.members.load()
    if (state.workspace.isOn) await state.workspace.allShops.load()
    return state
  }
  // Reads the backend's groups, whereas `listed` reads the copy in the app's store, which lags
  // behind until the next refresh.
  const named = (name: string) => world.get(Chats).groups.filter((group) => group.form.name === name)
  const listed = (id: string) => store.groups.groups.find((group) => group.id === id)!
  /** What was written since the last question. */
  const writes = () => {
    // Ids are random, so they are cut down to '…' to make calls comparable. Emptying `sent` in
    // place keeps the array that the test app fills, and also lets a test call `writes` just to
    // forget what came before.
    const found = sent.filter((call) => !call.startsWith('GET')).map((call) => call.replace(/[0-9a-f-]{36}/g, '…'))
    sent.length = 0
    return found
  }
  return { ...tools, store, idOf, editor, named, listed, writes }
}

test('a name and members make a private group, which salesmen are never offered', async () => {
  const { editor, idOf, named, world } = await office()
  const state = await editor()
  expect(state.people.map(({ role }) => role)).not.toContain('salesman')
  expect(state.maySave).toBe(false)
  state.setName('  Diwali ')
  // The owner isn't chosen here but is among the members at the end: whoever makes the group
  // belongs to it.
  for (const number of [MANAGER, ASSISTANT]) state.toggleMember(idOf(number))
  const id = await state.save()
  const [group] = named('Diwali')
  // The name was typed with spaces around it and is found without them. No workspace is what makes
  // the group a private one.
  expect([group?.id, group?.form.workspace]).toEqual([id, undefined])
  const members = world.get(People).all.filter(group!.belongs)
  expect(members.map(({ phone }) => phone)).toEqual([OWNER, MANAGER, ASSISTANT])
})

test('an operational group needs a label and shops that are there', async () => {
  const { editor, named, world } = await office()
  const state = await editor()
  const { workspace } = state
  state.setName('Deposits')
  workspace.turn(true)
  await workspace.allShops.load()
  // Neither the leading space nor the capitals keep the search from finding the shop with 'Lake'
  // in its name. `selectShown` then takes just what the search has left.
  workspace.searchShops(' LAKE')
  workspace.selectShown()
  expect(state.maySave).toBe(false)
  workspace.setLabel(' North ')
  expect(state.maySave).toBe(true)
  // An id that no loaded shop has blocks saving and is listed in `goneShops`, until it is toggled
  // off again.
  workspace.toggleShop('gone')
  expect([state.maySave, workspace.goneShops]).toEqual([false, ['gone']])
  workspace.toggleShop('gone')
  await state.save()
  const lake = world.get(Shops).all.find(({ name }) => name.includes('Lake'))!
  // Scope and template were never chosen above, so this also pins what they are by default.
  expect(named('Deposits')[0]?.form.workspace).toEqual({
    scope: 'cluster',
    label: 'North',
    template: 'bank_deposits',
    shop_ids: [lake.id],
    revision: 1,
  })
})

test('a group whose making got no answer is found again and ends as chosen last, another one’s name is refused', async () => {
  const { editor, named, order, idOf, world } = await office()
  const state = await editor()
  state.setName('Diwal')
  state.toggleMember(idOf(EXECUTIVE))
  // With `cut` the backend does its work and only the answer is lost. The group exists from here
  // on, though the form is told of a failure.
  await order('fail', { path: '/api/chat/groups', method: 'POST', cut: true })
  expect([await state.save(), state.saving.error]).toEqual([undefined, expect.stringContaining('Could not save')])
  state.setName('Diwali')
  state.toggleMember(idOf(EXECUTIVE))
  state.toggleMember(idOf(MANAGER))
  // The next save first has to look for the group that may have been made. When that look fails
  // too, it must give up rather than make a second one.
  await order('fail', { path: '/api/chat/groups', method: 'GET', status: 503 })
  expect(await state.save()).toBeUndefined()
  const id = await state.save()
  const [group] = named('Diwali')
  // No group is left under 'Diwal', so the first one was renamed. Its members are also those
  // chosen last: the executive is out and the manager is in.
  expect([group?.id, named('Diwal')]).toEqual([id, []])
  expect(
    world
      .get(People)
      .all.filter(group!.belongs)
      .map(({ phone }) => phone),
  ).toEqual([OWNER, MANAGER])

  // A fresh form has no lost attempt behind it, so a group with the wanted name is somebody else's
  // and the save is refused.
  const other = await editor()
  other.setName('All shops · Orders')
  expect([await other.save(), other.saving.error]).toEqual([undefined, expect.stringContaining('Could not save')])
})

test('a group that a lost answer has made stays one when its next name gets no answer either, and keeps its type', async () => {
  const { editor, named, order } = await office()
  const state = await editor()
  const { workspace } = state
  state.setName('One')
  await order('fail', { path: '/api/chat/groups', method: 'POST', cut: true })
  expect(await state.save()).toBeUndefined()
  // The form now asks for an operational group, while the one already made is private. The save
  // says so, turns the workspace off again and locks the type.
  workspace.turn(true)
  await workspace.allShops.load()
  workspace.setLabel('North')
  workspace.selectShown()
  expect([await state.save(), state.saving.error]).toEqual([undefined, expect.stringMatching(/made already/)])
  expect([workspace.isOn, state.mayChooseType]).toEqual([false, false])
  state.setName('Two')
  // The renaming loses its answer as well, so the form can't be sure whether the group is called
  // 'One' or 'Two'. The third save must still reach the same group.
  await order('fail', { path: '/api/chat/groups', method: 'PATCH', cut: true })
  expect(await state.save()).toBeUndefined()
  state.setName('Three')
  const id = await state.save()
  expect(['One', 'Two', 'Three'].map((name) => named(name).map((group) => group.id))).toEqual([[], [], [id]])
})

test('a half-filled group comes back as it was left, is made once after a lost answer, and the next one is empty', async () => {
  const { app, order, idOf, named, store } = await office()
  // Unlike `editor`, this goes through `start`, which brings back what was left, and it hands out
  // the function to call on leaving. `settle` gives the loads time to finish.
  const begin = async () => {
    const state = new PrivateGroupState(app)
    const leave = state.start()
    await settle()
    return { state, leave }
  }
  const typed = await begin()
  typed.state.setName('Deposits')
  // The second id belongs to nobody. It is dropped when the form comes back, where only the
  // manager is still chosen.
  for (const id of [idOf(MANAGER), 'who-has-left']) typed.state.toggleMember(id)
  typed.state.workspace.turn(true)
  typed.state.workspace.setLabel('North')
  await settle()
  typed.state.workspace.selectShown()
  await order('fail', { path: '/api/chat/groups', method: 'POST', cut: true })
  expect(await typed.state.save()).toBeUndefined()
  // Leaving after the lost answer and opening a second state shows that the unfinished attempt is
  // remembered outside the first one.
  typed.leave?.()
  await store.refresh()

  const again = await begin()
  expect([again.state.name, [...again.state.selectedMembers]]).toEqual(['Deposits', [idOf(MANAGER)]])
  expect(again.state.workspace.choice).toEqual(typed.state.workspace.choice)
  const id = await again.state.save()
  // One id in the list means that the second state took over the group made before, instead of
  // making another.
  expect(named('Deposits').map((group) => group.id)).toEqual([id])
  again.leave?.()
  // A save that succeeded clears what was kept, so the next form starts without a name.
  expect((await begin()).state.name).toBe('')
})

test('a colleague’s group of the same name isn’t taken for the one whose making got no answer', async () => {
  const { editor, named, order, world } = await office()
  const state = await editor()
  state.setName('Deposits')
  // No `cut` here: the backend refuses, and nothing has been made. The form can't tell this from a
  // lost answer by the name alone.
  await order('fail', { path: '/api/chat/groups', method: 'POST', status: 503 })
  expect(await state.save()).toBeUndefined()
  const [owner, manager, assistant] = [OWNER, MANAGER, ASSISTANT].map((phone) => world.get(People).known(phone))
  const ids = [owner!.id, manager!.id, assistant!.id]
  const { form } = named('All shops · Orders')[0]!
  const belongs = ({ id }: { id: string }) => ids.includes(id)
  // It has the very name that was tried, but the manager made it. Taking it for the lost one would
  // rename it and change its three members.
  const his = new Group({ ...form, id: crypto.randomUUID(), name: 'Deposits', createdBy: manager!, belongs })
  world.get(Chats).groups.push(his)

  state.setName('Night deposits')
  const id = await state.save()
  expect([his.form.name, world.get(People).all.filter(his.belongs).length]).toEqual(['Deposits', 3])
  expect(named('Night deposits').map((group) => group.id)).toEqual([id])
})

test('an edit that fails half-way keeps what was typed, and then sends only the rest', async () => {
  const { editor, named, order, idOf, writes, world } = await office()
  const [group] = named('All shops · Orders')
  const state = await editor(group!.id)
  expect(state.selectedMembers.size).toBe(3)
  // Toggling oneself does nothing, so the save that follows finds no difference and sends nothing.
  state.toggleMember(idOf(OWNER))
  expect(state.selectedMembers.has(idOf(OWNER))).toBe(true)
  writes()
  expect([await state.save(), writes()]).toEqual([group!.id, []])

  state.setName('Orders')
  state.toggleMember(idOf(EXECUTIVE))
  state.toggleMember(idOf(ADMIN))
  // Changes go out in the order name, new members, removed members. The second step fails here, so
  // the name is already saved and the admin's removal hasn't been tried.
  await order('fail', { path: `/api/chat/groups/${group!.id}/members`, method: 'POST', status: 503 })
  expect(await state.save()).toBeUndefined()
  expect([state.name, state.selectedMembers.has(idOf(EXECUTIVE)), state.maySave]).toEqual(['Orders', true, true])
  expect(writes()).toEqual(['PATCH /api/chat/groups/…', 'POST /api/chat/groups/…/members'])
  expect(await state.save()).toBe(group!.id)
  // The renaming isn't sent again: the form has noted that it went through and sends only the two
  // steps still open.
  expect(writes()).toEqual(['POST /api/chat/groups/…/members', 'DELETE /api/chat/groups/…/members/…'])

  // A colleague has changed the group meanwhile. His changes come into the form, and aren't undone.
  const [kept, dropped] = group!.form.workspace!.shop_ids
  // The form still holds the older revision, so its next save is turned down. It then takes over
  // the new name, member and shops, but keeps the label typed here.
  group!.form.workspace = { ...group!.form.workspace!, scope: 'city', shop_ids: [kept!], revision: 7 }
  group!.form.name = 'Orders of all'
  group!.setMember(world.get(People).known(ASSISTANT), true)
  state.workspace.setLabel('New label')
  expect(await state.save()).toBeUndefined()
  expect([state.name, state.selectedMembers.has(idOf(ASSISTANT))]).toEqual(['Orders of all', true])
  expect(state.workspace.selectedShops.has(dropped!)).toBe(false)
  writes()
  // Only the label still differs, so one call is enough. It builds on revision 7 and makes it 8,
  // with the colleague's scope and shops intact.
  expect([await state.save(), writes()]).toEqual([group!.id, ['PUT /api/chat/groups/…/workspace']])
  expect(group!.form.workspace).toMatchObject({ label: 'New label', scope: 'city', shop_ids: [kept], revision: 8 })
})

test('salesmen in a group are counted and dropped; a shop’s own group can’t be edited', async () => {
  const { editor, named, world } = await office()
  const [group] = named('All shops · Orders')
  // Put in on the backend directly, since the form doesn't offer salesmen. He is counted apart and
  // isn't among the three selected.
  group!.setMember(world.get(People).known(SALESMAN), true)
  const state = await editor(group!.id)
  expect([state.droppedSalesmen, state.selectedMembers.size]).toEqual([1, 3])
  // For a shop's own group the loading of members counts as failed, and that keeps the form from
  // being saved.
  const ofShop = await editor(named('Discussion')[0]!.id)
  expect([ofShop.members.hasFailed, ofShop.maySave]).toEqual([true, false])
})

test('the details know who is muted, who may enter, and what the group is called after a change', async () => {
  const { app, named, listed, order, store, clock } = await office()
  const [group] = named('All shops · Orders')
  // The third argument is the opener's title. It outlasts the first load, although the backend has
  // another name for the group.
  const details = new GroupDetailsState(app, listed(group!.id), 'Orders of all')
  await details.load()
  expect([details.title, details.members[0]?.isMe, details.roster?.people.length]).toEqual(['Orders of all', true, 1])
  // The member found doesn't have this word in the name, so the search covers more than names, and
  // capitals don't matter.
  details.search('MANAGER')
  expect(details.members.map(({ name }) => name)).toEqual(['Vikram Rao'])

  await order('fail', { path: `/api/chat/groups/${group!.id}/mute`, status: 503 })
  // A failed change leaves both the switch and `changed` as they were; only the second try, which
  // gets through, sets them.
  expect([await details.mute(true), details.muted, details.changed]).toEqual([false, false, false])
  expect([await details.mute(true), details.muted, details.changed]).toEqual([true, true, true])
  await store.refresh({ force: true })
  expect(listed(group!.id).muted).toBe(true)
  // The load starts while the group is muted and ends after it was unmuted. Its late answer must
  // not bring the old value back.
  await order('delay', { path: `/api/chat/groups/${group!.id}/info`, ms: 900 })
  const loading = details.load()
  await details.mute(false)
  await clock.move(900)
  await loading
  await vi.waitFor(() => expect([details.details.isLoading, details.muted]).toEqual([false, false]))

  group!.form.name = 'Renamed'
  // After an edit the group's own name replaces the title that the opener gave.
  await details.edited()
  expect(details.title).toBe('Renamed')
})

test('a picture is made as small as the group takes it, and never put over somebody else’s', async () => {
  const { app, named, listed, order, sent } = await office()
  const [group] = named('Discussion')
  const details = new GroupDetailsState(app, listed(group!.id), '')
  await details.load()
  // Starts with the bytes that mark a JPEG and is filled with zeros to the wanted size, so `bytes`
  // must be 3 or more.
  const jpeg = (bytes: number) => new Blob([new Uint8Array([0xff, 0xd8, 0xff, ...new Array(bytes - 3).fill(0)])])
  // Where no photo can be drawn, it only says how small it has to be.
  const fit = vi.spyOn(app.get(ChatMedia), 'forChat').mockImplementation(async (_, bytes = 0) => jpeg(bytes))
  const picture = new GroupPictureState(app, details)
  sent.length = 0
  expect(await picture.change(jpeg(9))).toMatchObject({ isDone: true, text: 'Group photo updated for everyone' })
  // The first size, 204,800 bytes, isn't taken, so the picture is made again at half of that,
  // 102,400, and sent a second time.
  expect(fit.mock.calls.map(([, bytes]) => bytes)).toEqual([204_800, 102_400])
  expect(sent.filter((call) => call.endsWith('/avatar'))).toHaveLength(2)
  await vi.waitFor(() => expect(details.info?.avatar?.revision).toBe(1))

  // Somebody else's picture is played by raising the revision from 1 to 5. Removing names the
  // revision it knows, so it is refused, and repeating it at once is no use.
  group!.picture = { ...group!.picture, revision: 5 }
  expect(await picture.remove()).toMatchObject({
    isDone: false,
    mayRetry: false,
    text: expect.stringMatching(/^Someone else/),
  })
  // Removing can work again only once the details have learned of revision 5, hence the wait.
  await vi.waitFor(() => expect(details.info?.avatarRevision).toBe(5))
  await order('fail', { path: `/api/chat/groups/${group!.id}/avatar`, status: 503 })
  expect(await picture.remove()).toMatchObject({ isDone: false, mayRetry: true })
  expect(await picture.remove()).toMatchObject({ isDone: true })
  await vi.waitFor(() => expect(details.info?.avatar).toBeUndefined())

  // No result from the resizing stands for a file that can't be read as a photo.
  fit.mockResolvedValue(undefined)
  expect(await picture.change(jpeg(9))).toMatchObject({ text: 'Choose a JPG, PNG or WebP photo.' })
})

test('an assistant manager enters once, for one reason, also over a broken line', async () => {
  const { app, named, listed, order, world } = await office()
  const [group] = named('All shops · Orders')
  const details = new GroupDetailsState(app, listed(group!.id), '')
  await details.load()
  const change = new RosterChangeState(app, details.roster!, details.roster!.people[0]!)
  // A reason of spaces only counts as none, and the change isn't confirmed.
  change.setReason('  ')
  expect([await change.confirm(), change.change.error]).toEqual([undefined, 'Reason for this change'])

  const path = `/api/chat/groups/${group!.id}/operational-roster`
  change.setReason('Covers for Vikram')
  // A clear refusal settles that nothing was changed, so the reason stays open for editing. After
  // a lost answer it is locked, because the retry must repeat the same request.
  await order('fail', { path, method: 'POST', status: 400 })
  expect([await change.confirm(), change.isReasonLocked]).toEqual([undefined, false])
  // The transport may ask once more by itself.
  await order('fail', { path, method: 'POST', cut: true, times: 3 })
  expect([await change.confirm(), change.isReasonLocked]).toEqual([undefined, true])
  // Takes back what is left of the three ordered failures, so that the next try gets its answer.
  world.switches.clear()
  expect(await change.confirm()).toMatchObject({ people: [{ isMember: true }] })
  const { roster_changes } = (await testPhone(world).call('GET /standin/world')).json
  // The same change arrived more than once but was recorded once.
  expect(roster_changes).toHaveLength(1)

  // Built from the roster loaded before the change, so it acts on an outdated state and gets
  // 'conflict' instead of a new roster.
  const late = new RosterChangeState(app, details.roster!, details.roster!.people[0]!)
  late.setReason('Again')
  expect(await late.confirm()).toBe('conflict')
})
