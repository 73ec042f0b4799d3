import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import type { App } from '#core/App.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { copyText } from '#platform/copyText.ts'
import { supportTexts } from '../texts/index.ts'

const PATIENCE_MS = 1000

/** A browser doesn't say whether a mail program has opened: if we are still in front, none has. */
export async function writeMail(app: App, isShown: () => boolean): Promise<void> {
  const { links, clock, lifecycle } = app.platform
  const t = app.get(Bhasha).of(supportTexts)
  const isOpened = links.open(`mailto:${__SUPPORT_MAIL__}`)
  if (isOpened) await clock.wait(PATIENCE_MS)
  if (!isShown() || (isOpened && (lifecycle.state !== 'front' || !document.hasFocus()))) return
  if (await copyText(__SUPPORT_MAIL__)) SnackbarHelper.showSuccess(t.addressCopied)
  else SnackbarHelper.showInfo(t.writeTo(__SUPPORT_MAIL__), 8000)
}
