import type { App } from '#core/App.ts'
import { AppLogger } from '#core/logging/AppLogger.ts'
import { albumMessages } from '#data/chat/chat/albumMessages.ts'
import { ChatOutbox } from '#data/chat/chat/ChatOutbox.ts'
import { KeptTrays } from './KeptTrays.ts'
import type { TrayPanna } from './TrayPanna.ts'

interface Delivery {
  readonly groupId: string
  readonly replyToId?: string | undefined
  readonly pages: readonly TrayPanna[]
}

/**
 * Hands what left the tray to the outbox, as one album. It ends when all of it is on the phone's disk; when the page
 * dies before that, the group's next opening shows the tray again. Twice is once.
 */
export async function sendTrayPages(app: App, { groupId, replyToId, pages }: Delivery): Promise<void> {
  const caption = pages.map((page) => page.caption.trim()).find(Boolean) ?? ''
  await app.get(ChatOutbox).enqueue(albumMessages({ groupId, replyToId, caption, files: pages }))
  const paths = pages.map(({ path }) => path)
  // Their going is certain already, and the tray's next opening sees it. Told as a failure, they would be sent again.
  await app
    .get(KeptTrays)
    .sent(paths)
    .catch((error) => AppLogger.error('A tray could not be forgotten', error))
}
