import type { App } from '#core/App.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { confirm } from '../stack/confirm.tsx'
import { snack } from '../stack/snack.ts'
import { photoTexts } from './texts/index.ts'

/**
 * Photos that the phone has already, and PDFs when asked for; with `camera` one that its own camera app takes now. None:
 * he changed his mind.
 */
export async function choosePhotos(app: App, { many = false, pdfs = false, camera = false } = {}): Promise<File[]> {
  // A browser opens its picker right after a tap only, and otherwise does nothing at all.
  if (navigator.userActivation?.isActive === false) {
    const bhasha = app.get(Bhasha)
    const t = bhasha.of(photoTexts)
    const question = camera ? { title: t.takePhoto, yes: t.camera } : { title: t.chooseSaved, yes: t.gallery }
    if (!(await confirm(question))) return []
  }
  const chosen = await app.platform.camera.chooseFiles({ many, pdfs, camera })
  const areGood = await Promise.all(chosen.map(isWhatItSays))
  if (areGood.includes(false)) snack(app.get(Bhasha).of(photoTexts).notRead, { tone: 'error' })
  return chosen.filter((_, at) => areGood[at])
}

/**
 * A photo that still lies in the cloud may come without a byte, and a PDF be named as a photo. Told only when his sale or
 * bill is sent, nobody knows which of the photos it is, and each new try fails as well.
 */
async function isWhatItSays(file: File): Promise<boolean> {
  const begins = await file
    .slice(0, 4)
    .text()
    .catch(() => '')
  return begins !== '' && !(begins === '%PDF' && file.type.startsWith('image/'))
}
