import type { App } from '#core/App.ts'
import { readShare } from '#data/chat/share-in/pendingShare.ts'

/** Opens what another app has shared with this one: now, and each time the app comes to the front again. */
export async function watchShares(app: App): Promise<void> {
  const isSameSession = app.session.sameAsNow()
  const look = async () => {
    if (!(await readShare(app.platform.boxes))) return
    const { openShared } = await import('#features/chat/share-in/openShared.ts')
    // The user may take his time with it, and nothing else may wait for that.
    if (isSameSession()) openShared(app).catch(console.error)
  }
  const stop = app.platform.lifecycle.onChange((state) => state === 'front' && void look().catch(console.error))
  const end = app.session.onChange(() => {
    stop()
    end()
  })
  await look()
}
