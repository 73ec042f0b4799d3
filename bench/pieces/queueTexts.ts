/*
 * Puts texts for one group into the chat's outbox, one at a time: each is awaited before the next
 * is queued.
 */
import { ChatOutbox } from '#data/chat/chat/ChatOutbox.ts'
import { benchApp, longGroup } from './benchChat.ts'

/** Writes a hundred texts without a network. */
export default async function queueTexts(): Promise<void> {
  const { app } = benchApp()
  const { id: groupId } = await longGroup(app)
  for (let index = 0; index < 100; index++) await app.get(ChatOutbox).enqueue({ groupId, body: `Queued ${index}` })
}
