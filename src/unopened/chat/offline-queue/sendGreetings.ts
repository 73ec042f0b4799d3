import type { App } from '#core/App.ts'
import { OfflineQueueService } from '#data/chat/offline-queue/OfflineQueueService.ts'
import { profileCalls } from '#data/people/account/profileCalls.ts'
import { TagLineProvider } from '#unopened/kit/home/TagLineProvider.ts'

/** From now on the server learns which greeting somebody chooses: without a network, as soon as there is one again. */
export function sendGreetings(app: App) {
  const queue = app.get(OfflineQueueService)
  app.get(TagLineProvider).send = (tagLine) => queue.sendOrKeep('tag_line', profileCalls.greeting(tagLine))
}
