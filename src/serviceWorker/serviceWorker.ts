import { type AppFile, AppFiles } from './AppFiles.ts'
import type { WorkerScope } from './workerScope.ts'

declare const self: WorkerScope & { readonly __WB_MANIFEST: readonly AppFile[] }

const files = new AppFiles(self.__WB_MANIFEST)

self.addEventListener('install', (event) => event.waitUntil(files.keepAll()))
self.addEventListener('activate', (event) => event.waitUntil(Promise.all([self.clients.claim(), files.dropOld()])))
self.addEventListener('fetch', (event) => {
  const answer = files.answer(event.request)
  if (answer) event.respondWith(answer)
})
// Nothing else ends the waiting: the page knows when a change does no harm.
self.addEventListener('message', (event) => {
  if (event.data === 'take over') event.waitUntil(self.skipWaiting())
})
