/*
 * Plays a user who searches and chooses a message that isn't loaded yet. The group state is
 * started for real, and closing the top page with a message stands for the tap on a hit. The order
 * matters: the search opens before the list's own loading begins, so the two overlap.
 */
import { expect, test, vi } from 'vitest'
import { demoId } from '#backend/demo.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { ChatApi } from '#data/chat/chat/ChatApi.ts'
import { listGroups } from '#data/chat/chat/groupCalls.ts'
import { messagesBefore } from '#data/chat/chat/messageCalls.ts'
import { GroupState } from '#features/chat/chat/GroupState.ts'
import { pageStack } from '#kit/stack/PageStack.ts'
import { findInGroup } from './findInGroup.ts'

test('what was found further up is reached, also while the list itself asks for older messages', async () => {
  const tools = testApp()
  const { app } = tools
  await signIn(tools, '9000000003')
  const api = app.get(ChatApi)
  const id = demoId(`sales group of ${demoId('Balaji Wines Station Road')}`)
  const group = (await listGroups(api)).value!.find((group) => group.id === id)!
  const state = new GroupState(app, { group, hisaabWala: false })
  const end = state.start()
  const { chat } = state
  await vi.waitFor(() => expect(chat.isLoaded).toBe(true))
  // Starts sixty numbers before the oldest visible message, to land outside what the chat holds.
  const { value } = await messagesBefore(api, id, chat.visibleMessages[0]!.seq - 60)
  const wanted = value!.messages.at(-1)!
  const finding = findInGroup(state, '')
  // Not awaited, so that findInGroup meets a load already under way.
  void chat.loadOlder()
  pageStack.close(pageStack.open.at(-1)!, wanted)
  await vi.waitFor(() => expect(chat.messageWithId(wanted.id)).toBeDefined())
  // Ended before `finding` is awaited: findInGroup gives up its waiting once the group is not
  // current.
  end()
  await finding
})
