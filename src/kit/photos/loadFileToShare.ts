import type { App } from '#core/App.ts'
import { loadMediaBytes } from '#core/photos/ReviewPhotoLoader.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { snack, snacks } from '../stack/snack.ts'

const NOTICE = 'file-on-its-way'
const SOON_MS = 600

/** Loads a file that is about to leave the app, and says so on a slow line: nothing else shows that a tap was heard. */
export async function loadFileToShare(app: App, url: string): Promise<Blob> {
  const say = () => snack(app.get(Bhasha).of(commonTexts).processing, { stays: true, testId: NOTICE })
  const cancel = app.platform.clock.after(SOON_MS, say)
  const end = () => {
    cancel()
    if (snacks.shown?.testId === NOTICE) snacks.hide()
  }
  const forget = app.session.onChange(end)
  try {
    return await loadMediaBytes(app, url)
  } finally {
    forget()
    end()
  }
}
