import { when } from 'mobx'
import { ChatGroupController } from '#data/chat/chat/ChatGroupController.ts'
import { ChatHistory } from '#data/chat/chat/ChatHistory.ts'
import type { Fetch } from '#platform/fetch/Fetch.ts'
import { benchApp, longGroup } from './benchChat.ts'

/** Milliseconds from the tap on a group to its messages, which come from the disk alone. */
export default async function openGroup(): Promise<number> {
  const { app: before } = benchApp()
  const group = await longGroup(before)
  const first = new ChatGroupController(before, group)
  await first.start()
  await before.get(ChatHistory).flush()
  first.dispose()

  // The same databases, and nothing else that is remembered: as after a start, with the home open.
  const silent: Fetch = () => new Promise(() => {})
  const { app } = benchApp({ database: before.platform.database, fetch: silent })
  const start = performance.now()
  const chat = new ChatGroupController(app, group)
  void chat.start()
  await when(() => chat.visibleMessages.length > 0)
  const ms = performance.now() - start
  chat.dispose()
  return ms
}
