import type { App } from '#core/App.ts'
import { RingLog } from '#core/logging/RingLog.ts'
import { snack } from '#kit/stack/snack.ts'
import { Bhasha } from '#l10n/Bhasha.ts'

/** Hands the log to whichever app the user sends it with. That he changes his mind is no failure. */
export async function sendLogs(app: App): Promise<void> {
  const share = async () => {
    const file = await app.get(RingLog).exportFile()
    return app.platform.share.share({ title: 'Brevanto log', file })
  }
  const result = await share().catch(() => 'failed')
  if (result === 'failed') snack(app.get(Bhasha).configText('settings.log_galti'), { tone: 'error' })
}
