import { when } from 'mobx'
import { ChatOutbox } from '#data/chat/chat/ChatOutbox.ts'
import { benchApp, longGroup } from './benchChat.ts'

/** Milliseconds from the return of the network until no more than so many texts wait. */
export async function deliver(left: number): Promise<number> {
  const { app, connectivity } = benchApp()
  const { id } = await longGroup(app)
  const outbox = app.get(ChatOutbox)
  await outbox.open()
  const start = performance.now()
  connectivity.become('wifi')
  await when(() => outbox.waiting(id).length <= left)
  return performance.now() - start
}
