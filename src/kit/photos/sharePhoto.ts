import type { App } from '#core/App.ts'
import { safeMediaFileName } from '#core/files/safeMediaFileName.ts'
import { photoShareFileName, type SharedPhoto } from '#core/photos/photoShareFileName.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { snack } from '../stack/snack.ts'
import { loadFileToShare } from './loadFileToShare.ts'
import { photoTexts } from './texts/index.ts'

/** Hands a photo to another app, under a name that says something. `time`: when it was sent. */
export async function sharePhoto(app: App, photo: SharedPhoto & { readonly url: string }, time: Date): Promise<void> {
  const isSameSession = app.session.sameAsNow()
  const type = photo.mime || 'image/jpeg'
  try {
    const name = photoShareFileName({ ...photo, kind: 'image', mime: type }, time)
    const bytes = await loadFileToShare(app, photo.url)
    if (!isSameSession()) return
    const file = new File([bytes], safeMediaFileName(name, type), { type })
    if ((await app.platform.share.share({ file })) !== 'failed') return
  } catch {}
  if (isSameSession()) snack(app.get(Bhasha).of(photoTexts).fileNotLoaded, { tone: 'error' })
}
