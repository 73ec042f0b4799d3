import type { App } from '#core/App.ts'
import { KeptFiles } from '#core/files/KeptFiles.ts'
import { PhotoDiskCache } from '#core/photos/PhotoDiskCache.ts'
import { isEntryOf, type Person } from '#core/session/ownEntries.ts'
import { ChatHistory } from '#data/chat/chat/ChatHistory.ts'
import { dropWaitingOf } from './dropLeftBehind.ts'

/**
 * Deletes what lies on this phone under the id of somebody who never comes back. Others use the phone too: a payment of
 * theirs that is still under way would be booked twice if it went.
 */
export async function forgetPerson(app: App, person: Person): Promise<void> {
  const { boxes, secrets, preferences } = app.platform
  const owner = `${person.tenantId}/${person.userId}`
  const isOwn = isEntryOf(person)
  const keptFiles = app.get(KeptFiles)
  const steps = [
    ...dropWaitingOf(app, owner),
    () => app.get(ChatHistory).deleteAllOf(owner),
    async () => {
      for (const { path, by } of await keptFiles.keptBy('draft:')) {
        if (isOwn(by.replace(/^draft:[^:]*:/, ''))) await keptFiles.release(path, by)
      }
    },
    () => app.get(PhotoDiskCache).empty(),
    () => boxes.deleteAll(isOwn),
    async () => {
      for (const name of Object.keys(await secrets.readAll())) if (isOwn(name)) await secrets.delete(name)
    },
    async () => {
      for (const key of preferences.keys()) if (key.includes(person.userId)) preferences.remove(key)
    },
  ]
  // What can't be deleted now harms nobody: no one can sign in as him.
  for (const step of steps) await step().catch(console.error)
}
