/*
 * Writes a log text into a dated .txt file and hands it to the platform's share service.
 */
import type { App } from '#core/App.ts'
import { formatDate } from '#core/time/dateText.ts'
import { snack } from '#kit/stack/snack.ts'

/** As a file: many apps cut a long text. */
export async function shareLogs(app: App, title: string, textOf: () => Promise<string>): Promise<void> {
  const { share, clock } = app.platform
  const send = async () => {
    const name = `${title.toLowerCase().replaceAll(' ', '-')}-${formatDate(clock.now(), 'yyyy-MM-dd-HHmmss')}.txt`
    return share.share({ title, file: new File([await textOf()], name, { type: 'text/plain' }) })
  }
  // A rejection, also one from textOf, becomes the same 'failed' that the share may answer, so one
  // message covers both.
  const end = await send().catch(() => 'failed')
  if (end === 'failed') snack('The logs could not be shared', { tone: 'error' })
}
