import type { App } from '#core/App.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { confirm } from '../stack/confirm.tsx'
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
    if (!(await confirm({ ...question, no: bhasha.of(commonTexts).cancel }))) return []
  }
  return app.platform.camera.chooseFiles({ many, pdfs, camera })
}
