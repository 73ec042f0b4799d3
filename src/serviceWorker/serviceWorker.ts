import { isJsonObject } from '#core/json/JsonFields.ts'
import { storedOwner } from '#core/session/sessionValues.ts'
import { pushBox } from '#data/push/pushBox.ts'
import { browserBoxes } from '#platform/boxes/browserBoxes.ts'
import type { PushMessage } from '#platform/push/Push.ts'
import { readPushMessage } from '#platform/push/readPushMessage.ts'
import { browserSecrets } from '#platform/secrets/browserSecrets.ts'
import { PhoneStore } from '#platform/storage/PhoneStore.ts'
import { type AppFile, AppFiles } from './AppFiles.ts'
import { PushNotices } from './PushNotices.ts'
import type { WorkerScope } from './workerScope.ts'

declare const self: WorkerScope & { readonly __WB_MANIFEST: readonly AppFile[] }

const files = new AppFiles(self.__WB_MANIFEST)
const store = new PhoneStore()
const notices = new PushNotices({
  worker: self,
  box: pushBox(browserBoxes(store)),
  owner: () => storedOwner(browserSecrets(store)),
  installedVersion: __APP_VERSION__,
})

self.addEventListener('install', (event) => event.waitUntil(files.keepAll()))
self.addEventListener('activate', (event) => event.waitUntil(Promise.all([self.clients.claim(), files.dropOld()])))
self.addEventListener('fetch', (event) => {
  const answer = files.answer(event.request)
  if (answer) event.respondWith(answer)
})
self.addEventListener('message', (event) => {
  const { data } = event
  // Nothing else ends the waiting: the page knows when a change does no harm.
  if (data === 'take over') event.waitUntil(self.skipWaiting())
  if (!isJsonObject(data)) return
  if ('push' in data) event.waitUntil(notices.arrived(readPushMessage(data.push)))
  if ('show' in data) event.waitUntil(notices.show(data.show as PushMessage))
})
self.addEventListener('push', (event) => event.waitUntil(notices.arrived(readPushMessage(event.data?.json()))))
self.addEventListener('notificationclick', (event) => event.waitUntil(notices.tapped(event.notification)))
