import type { App } from '#core/App.ts'

/** What an earlier start has left goes by itself. On most phones nothing ever waits, and nothing of it loads. */
export function sendWaiting(app: App): () => void {
  const start = async () => {
    if (!(await app.platform.boxes.open('offline_queue').keys()).length) return
    const { OfflineQueueService } = await import('#data/chat/offline-queue/OfflineQueueService.ts')
    await app.get(OfflineQueueService).recount()
  }
  start().catch(() => {})
  return () => {}
}
