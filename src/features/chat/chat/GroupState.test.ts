/*
 * Runs GroupState against the test backend without mounting a view, mainly to see where unread
 * messages begin and when they count as read. Each test starts from `readGroup`, which signs in,
 * reads the sales group to its end and hands out helpers: `say` lets a colleague write, `show`
 * opens the group anew, and `unread` asks the server for its count. What the state holds and what
 * the server counts are checked separately, since they change at different moments. `pageStack` is
 * shared by the whole module, so a test that adds pages has to close them again.
 */
import { reaction } from 'mobx'
import { expect, test, vi } from 'vitest'
import { Chats } from '#backend/chat/Chats.ts'
import { People } from '#backend/people/People.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { ChatApi } from '#data/chat/chat/ChatApi.ts'
import { ChatFirstStore } from '#data/chat/chat/ChatFirstStore.ts'
import type { ChatGroup } from '#data/chat/chat/ChatGroup.ts'
import { listGroups } from '#data/chat/chat/groupCalls.ts'
import { salesGroup } from '#data/chat/chat/testShop.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { followRole } from '#data/people/account/followRole.ts'
import { pageStack } from '#kit/stack/PageStack.ts'
import type { StackEntry } from '#kit/stack/StackEntry.ts'
import { messageInfoScreen } from './doors.ts'
import { GroupState } from './GroupState.ts'
import { groupScreen } from './screens.ts'
import { rowMaker } from './timelineRows.ts'

/** The manager's sales group, which he has read to its end before. */
async function readGroup() {
  const tools = testApp()
  const { app, order, clock } = tools
  app.get(AuthProvider)
  await signIn(tools, '9000000003')
  const sales = () => salesGroup(app)
  /** As the view does. */
  const show = async (group?: ChatGroup, page?: StackEntry) => {
    const opened = { group: group ?? (await sales()), hisaabWala: true }
    const state = new GroupState(app, opened, page)
    const makeRows = rowMaker({ message: () => null, album: () => null, day: () => null, unread: () => null })
    // No component feeds the timeline here, so this reaction hands it new rows whenever the
    // messages or the first unread one change. The row drawings can be null because nothing is
    // rendered.
    const endings = [
      state.start(),
      reaction(() => makeRows({ messages: state.messages, firstUnread: state.unread.first }), state.timeline.show),
    ]
    return { state, opened, close: () => endings.map((end) => end()) }
  }
  const unread = async () => {
    // Moving the clock lets waits within the app run out, so repeated calls from `vi.waitFor`
    // bring time forward as well as asking again.
    await clock.move(1000)
    return (await sales()).unread
  }
  const { groups } = app.get(ChatFirstStore)
  await groups.refresh()
  const first = await show()
  await vi.waitFor(async () => expect(await unread()).toBe(0))
  first.close()
  const { id } = first.opened.group
  // The list of chats knows it before it is loaded again.
  await vi.waitFor(() => expect(groups.groups.find((group) => group.id === id)?.unread).toBe(0))
  const say = (body: string) => order('message', { group_id: id, from: '9000000006', body })
  return { ...tools, id, show, unread, say }
}

test('a group that was read before opens where one has stopped, also when a page is lost on the way', async () => {
  const { show, say, clock, order, id } = await readGroup()
  for (let n = 1; n <= 70; n++) await say(`new ${n}`)
  // The first of the 70 lies further back than the newest page, so it is found through a `?before`
  // request, and that one is answered with 503. The moving clock below gives the app the time to
  // ask again.
  await order('fail', { path: `/api/chat/groups/${id}/messages?before`, status: 503 })
  const { state, close } = await show()
  await vi.waitFor(async () => {
    await clock.move(1000)
    expect(state.unread.first?.message.body).toBe('new 1')
  })
  expect(state.unread.first?.count).toBe(70)
  close()
})

test('what the list of chats did not know yet is unread too; what comes before his eyes is not', async () => {
  const { show, say, id, app, unread, order } = await readGroup()
  // Taken before the next two messages, so its count of unread ones is out of date when the group
  // is opened with it.
  const group = (await listGroups(app.get(ChatApi))).value!.find((one) => one.id === id)!
  const own = { actor_id: app.session.getUserId() }
  // A notice about his own action is not unread to him. That is why the count below is 1 and
  // begins at 'Since then', although two entries are new.
  await order('notice', { group_id: id, key: 'cash_count_recorded', params: own })
  await say('Since then')
  const late = await show(group)
  await vi.waitFor(() => expect(late.state.unread.first).toMatchObject({ message: { body: 'Since then' }, count: 1 }))
  await vi.waitFor(async () => expect(await unread()).toBe(0))
  late.close()
  const { state, close } = await show()
  await vi.waitFor(() => expect(state.unread.isKnown).toBe(true))
  await say('Now')
  await vi.waitFor(() => expect(state.messages.at(-1)?.body).toBe('Now'))
  expect(state.unread.first).toBeUndefined()
  close()
})

test('what comes while another page lies over the group stays unread until that is closed', async () => {
  const { show, say, unread } = await readGroup()
  const cover = (door: object) => pageStack.add({ as: 'page', content: () => null, door: door as never })
  // The group gets a page of its own here, because `isOnTop` compares the top of the stack with
  // the page that was handed to GroupState.
  const page = cover(groupScreen) as StackEntry
  const { state, close } = await show(undefined, page)
  const info = cover(messageInfoScreen)
  await say('Covered')
  await vi.waitFor(() => expect(state.messages.at(-1)?.body).toBe('Covered'))
  // Each round moves the clock by a second, so the message has to stay unread for five seconds and
  // not just at the first look.
  for (let second = 0; second < 5; second++) expect(await unread()).toBe(1)
  // Now the group's page is on top again, and the reaction to `isOnTop` marks the messages as
  // read.
  pageStack.close(info)
  await vi.waitFor(async () => expect(await unread()).toBe(0))
  // A page left on the stack would cover the groups of later tests, and nothing there would be
  // marked as read.
  pageStack.close(page)
  close()
})

test('what this phone holds of the unread messages is enough to begin at the first of them', async () => {
  const { show, say, id, order, app } = await readGroup()
  const under = pageStack.add({ as: 'page', content: () => null, door: groupScreen as never }) as StackEntry
  const over = pageStack.add({ as: 'page', content: () => null, door: messageInfoScreen as never })
  // Opened beneath another page, the group receives the message without marking it as read. So the
  // phone holds it while the server still counts it as unread.
  const covered = await show(undefined, under)
  await vi.waitFor(() => expect(covered.state.chat.isLoaded).toBe(true))
  await say('Unseen')
  await vi.waitFor(() => expect(covered.state.messages.at(-1)?.body).toBe('Unseen'))
  covered.close()
  for (const page of [over, under]) pageStack.close(page as never)
  const group = (await listGroups(app.get(ChatApi))).value!.find((one) => one.id === id)!
  expect(group.unread).toBe(1)
  await order('fail', { path: `/api/chat/groups/${id}/messages`, status: 503, times: 9 })
  const { state, close } = await show(group)
  await vi.waitFor(() => expect(state.unread.first).toMatchObject({ message: { body: 'Unseen' }, count: 1 }))
  // The server has not delivered the messages, so the place found above came from what the phone
  // holds.
  expect(state.chat.isLoaded).toBe(false)
  close()
})

test('a message that is deleted while somebody answers it is no longer quoted to him', async () => {
  const { show, say, world, id } = await readGroup()
  const { state, close } = await show()
  await say('How many?')
  await vi.waitFor(() => expect(state.messages.at(-1)?.body).toBe('How many?'))
  // `answer` ignores a message that is hidden or not yet sent, so the test waits for it to arrive
  // first.
  state.answer(state.messages.at(-1)!)
  state.composer.write('12')
  const chats = world.get(Chats)
  const group = chats.groups.find((one) => one.id === id)!
  // Hides the last message, the one being answered, and tells the app. The reaction in `start`
  // then clears the reply but leaves the words already written.
  chats.tell(group, group.hide(group.last!))
  await vi.waitFor(() => expect(state.reply.messageId).toBeUndefined())
  expect(state.composer.text).toBe('12')
  close()
})

test('who was given another role has its rights once he opens a chat, and after a restart', async () => {
  const { show, world, app, open, order, id } = await readGroup()
  // The role changes on the backend alone; the app learns of it when the opened group asks for its
  // members.
  world.get(People).known('9000000003').role = 'salesman'
  const { state, close } = await show()
  await vi.waitFor(() => expect(state.role).toBe('salesman'))
  expect(app.get(AuthProvider).may('approveSales')).toBe(false)
  await vi.waitFor(() => expect(open().session.getUserRole()).toBe('salesman'))
  // Another chat has told of a newer one since, and this one can't be asked.
  followRole(app, 'manager')
  await order('fail', { path: `/api/chat/groups/${id}/info`, status: 400 })
  await state.people.load()
  // The failed request must not bring back 'salesman' from the group's earlier answer: the role
  // told last stays.
  expect(state.role).toBe('manager')
  close()
})
