/*
 * Checks when the list of groups is asked for again, what a failed load leaves standing, and what
 * passes to the next user or the next start. The tests count the requests for the list and move
 * the clock by hand, so the limit of 20 seconds can be met to the millisecond.
 */
import { expect, test } from 'vitest'
import { signIn, testApp } from '#core/testApp.ts'
import { ChatGroupsController } from './ChatGroupsController.ts'

const LIST = 'GET /api/chat/groups'

async function owner() {
  const tools = testApp()
  await signIn(tools, '9000000001')
  const asked = () => tools.sent.filter((call) => call === LIST).length
  return { ...tools, asked, list: tools.app.get(ChatGroupsController) }
}

test('a young list is enough, unless it is forced or the last load has failed', async () => {
  const { list, asked, clock, order } = await owner()
  // Both calls run under the same session generation and so share one flight: one request, even
  // though the second is forced.
  await Promise.all([list.refresh(), list.refresh({ force: true })])
  expect([asked(), list.loading, list.hasFailed]).toEqual([1, false, false])
  // One millisecond short of `FRESH_MS`, so nothing is asked. The next one makes it 20,000: the
  // plain refresh is request 2, the forced one request 3.
  await clock.move(19_999)
  await list.refresh()
  expect(asked()).toBe(1)
  await clock.move(1)
  await list.refresh()
  await list.refresh({ force: true })
  expect(asked()).toBe(3)

  const { groups } = list
  await order('fail', { path: '/api/chat/groups', status: 404 })
  await list.refresh({ force: true })
  expect([list.groups, list.hasFailed, list.loading]).toEqual([groups, true, false])
  // The clock has stood still since request 4, but that one failed, so the list doesn't count as
  // fresh and request 5 goes out.
  await list.refresh()
  expect([asked(), list.hasFailed]).toEqual([5, false])
})

test('the next user finds nothing of the last one, however late an answer comes', async () => {
  const { list, order, app, world, clock } = await owner()
  await list.refresh()
  await order('delay', { path: '/api/chat/groups', ms: 5000 })
  const late = list.refresh({ force: true })
  await clock.move(10)
  await signIn({ app, world }, '9000000006')
  expect([list.groups, list.loading]).toEqual([[], true])
  await list.refresh()
  const own = list.groups
  expect(own.length).toBeLessThan(5)
  await clock.move(10_000)
  await late
  // The same array, not just an equal one: the late answer hasn't touched the list.
  expect(list.groups).toBe(own)
})

test('the next start has the list at once, without a network; a sign-out leaves nothing of it', async () => {
  const { app, open, order, asked, list, world, platform } = await owner()
  await list.refresh()
  const [first] = list.groups
  const withoutClock = (groups: typeof list.groups) =>
    groups.map((group) => ({ ...group, pdfControls: { ...group.pdfControls, serverNow: undefined } }))
  await order('fail', { path: '/api/chat/groups', times: 9, cut: true })
  const next = open().get(ChatGroupsController)
  expect(next.loading).toBe(true)
  expect(next.groups).toEqual(withoutClock(list.groups))
  const before = asked()
  await next.refresh()
  expect([asked() > before, next.groups.length, next.hasFailed]).toEqual([true, list.groups.length, true])
  // The change runs through the reaction that writes the list to memory, which is why yet another
  // start reads 0.
  next.noteRead(first!.id, first!.lastSeq)
  expect(open().get(ChatGroupsController).groups[0]!.unread).toBe(0)

  await signIn({ app, world }, '9000000006')
  expect(platform.preferences.keys().filter((key) => key.startsWith('own/'))).toEqual([])
  expect(open().get(ChatGroupsController).groups).toEqual([])
})
