/*
 * Builds the worker's services over one `PhoneStore` and hands the browser's events to them.
 * Requests go to the share inbox first and then to the app's files; pushes, taps and page messages
 * go to the notices. Secrets and boxes share that store, so the owner who is checked for a share
 * or a push comes from the same place. Work that outlasts its event is passed to `waitUntil`, or
 * the browser could stop the worker halfway.
 */
import { isJsonObject } from '#core/json/JsonFields.ts'
import { storedOwner, storedStamp, TOKEN } from '#core/session/sessionValues.ts'
import { pushBox } from '#data/chat/push/pushBox.ts'
import { browserBoxes } from '#platform/boxes/browserBoxes.ts'
import { browserClock } from '#platform/clock/browserClock.ts'
import { DEVICE_ID } from '#platform/device/browserDevice.ts'
import { browserFiles } from '#platform/files/browserFiles.ts'
import '#platform/olderBrowser.ts'
import type { PushMessage } from '#platform/push/Push.ts'
import { readPushMessage } from '#platform/push/readPushMessage.ts'
import { browserSecrets } from '#platform/secrets/browserSecrets.ts'
import { browserSockets } from '#platform/sockets/browserSockets.ts'
import { PhoneStore } from '#platform/storage/PhoneStore.ts'
import { type AppFile, AppFiles } from './AppFiles.ts'
import { CallNotices } from './CallNotices.ts'
import { PushNotices } from './PushNotices.ts'
import { ShareInbox } from './ShareInbox.ts'
import type { WorkerScope } from './workerScope.ts'

declare const self: WorkerScope & { readonly __WB_MANIFEST: readonly AppFile[] }

const serverUrl = (__SERVER_URL__ || location.origin).replace(/\/+$/, '')
const files = new AppFiles(self.__WB_MANIFEST)
const store = new PhoneStore()
const secrets = browserSecrets(store)
const boxes = browserBoxes(store)
const box = pushBox(boxes)
const clock = browserClock()
/**
 * Read afresh at each call, because the session can change while the worker lives.
 */
const owner = () => storedOwner(secrets)
const shares = new ShareInbox({ boxes, files: browserFiles(), owner })
const notices = new PushNotices({
  worker: self,
  box,
  clock,
  owner,
  calls: new CallNotices({
    worker: self,
    box,
    sockets: browserSockets,
    clock,
    serverUrl,
    // Also read when asked for; a missing value becomes an empty string.
    credentials: async () => ({
      token: (await secrets.read(TOKEN)) ?? '',
      deviceId: (await secrets.read(DEVICE_ID)) ?? '',
    }),
    stamp: () => storedStamp(secrets),
  }),
  installedVersion: __APP_VERSION__,
})

self.addEventListener('install', (event) => {
  // Each call of the server would else pass through here, and wait on a slow phone until the worker is awake.
  const isLetBy = event.addRoutes?.({ condition: { urlPattern: `${serverUrl}/api/*` }, source: 'network' })
  // A browser that refuses it must still get the app, and its next version.
  event.waitUntil(Promise.all([isLetBy?.catch(() => {}), files.keepAll()]))
})
// Claiming lets this worker serve windows that are already open, without a reload.
self.addEventListener('activate', (event) => event.waitUntil(Promise.all([self.clients.claim(), files.dropOld()])))
self.addEventListener('fetch', (event) => {
  // Both answer at once with a promise or undefined, because `respondWith` must be called while
  // the event is being handled. With undefined the browser fetches as usual.
  const answer = shares.answer(event.request) ?? files.answer(event.request)
  if (answer) event.respondWith(answer)
})
self.addEventListener('message', (event) => {
  const { data } = event
  // Nothing else ends the waiting: the page knows when a change does no harm.
  if (data === 'take over') event.waitUntil(self.skipWaiting())
  if (!isJsonObject(data)) return
  if ('push' in data) event.waitUntil(notices.arrived(readPushMessage(data.push)))
  // This skips the question to the windows that `arrived` asks, and goes straight to the queue of
  // notifications.
  if ('show' in data) event.waitUntil(notices.show(data.show as PushMessage))
})
// A push may come without data, and then undefined is what gets read.
self.addEventListener('push', (event) => event.waitUntil(notices.arrived(readPushMessage(event.data?.json()))))
self.addEventListener('notificationclick', (event) => event.waitUntil(notices.tapped(event.notification, event.action)))
