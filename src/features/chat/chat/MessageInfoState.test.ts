/*
 * Runs MessageInfoState against the test app and follows one message through a fault, a refusal, a
 * recovery and a sign-out. The steps build on each other: the count taken after the first load is
 * what later results are compared with.
 */
import { expect, test, vi } from 'vitest'
import { signIn, testApp } from '#core/testApp.ts'
import { ChatGroupController } from '#data/chat/chat/ChatGroupController.ts'
import { salesGroup } from '#data/chat/chat/testShop.ts'
import { MessageInfoState } from './MessageInfoState.ts'

const MANAGER = '9000000003'

test('a fault keeps the lists, a refusal takes them away, and so does another person', async () => {
  const tools = testApp()
  const { app, order } = tools
  await signIn(tools, MANAGER)
  const group = await salesGroup(app)
  const chat = new ChatGroupController(app, group)
  // Not awaited; the wait for a sequence number above 0 shows that messages have arrived.
  void chat.start()
  await vi.waitFor(() => expect(chat.highestSeq).toBeGreaterThan(0))
  const own = chat.visibleMessages.findLast(({ senderId }) => senderId === chat.me)!
  const info = new MessageInfoState(app, own, () => chat.statusOf(own.id))
  const stop = info.start()
  await vi.waitFor(() => expect(info.value?.recipients.length).toBeGreaterThan(2))
  const everybody = info.value!.recipients.length

  const path = `/api/chat/groups/${group.id}/message-info`
  await order('fail', { path, status: 500 })
  await info.load()
  // Nobody has received the message yet, so the pending list must still hold all recipients after
  // the fault.
  expect([info.hasFailed, info.sections.pending.length]).toEqual([true, everybody])
  await order('fail', { path, status: 404 })
  await info.load()
  expect([info.hasFailed, info.value]).toEqual([true, undefined])
  // No order is taken back before this load, yet it must succeed: an ordered failure covers one
  // request.
  await info.load()
  expect([info.hasFailed, info.value?.recipients.length]).toEqual([false, everybody])

  await app.session.clearSession()
  expect(info.value).toBeUndefined()
  stop()
  chat.dispose()
})
