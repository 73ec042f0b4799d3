const READY_WITHIN_MS = 30_000

/** Right after the first start the service worker is still fetching the app. */
export function workerReady(): Promise<ServiceWorkerRegistration> {
  return Promise.race([
    navigator.serviceWorker.ready,
    new Promise<never>((_, late) => setTimeout(late, READY_WITHIN_MS, new Error('The service worker isn’t ready'))),
  ])
}
