import type { App } from '#core/App.ts'
import type { LabelFace } from '#data/stock/products/verifyProduct.ts'
import { stockTexts } from '#data/stock/stock/texts/index.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { pickImage } from './pickImage.tsx'

const SIDE = 1600

/** A photo of a bottle's label. undefined: he changed his mind, or knows what went wrong. */
export async function pickLabelPhoto(app: App, face: LabelFace): Promise<Blob | undefined> {
  const t = app.get(Bhasha).of(stockTexts)
  const [title, text] = face === 'front' ? [t.captureFront, t.showBrandName] : [t.captureBack, t.showMrp]
  const picked = await pickImage(app, { title, text, maxWidth: SIDE, maxHeight: SIDE, quality: 80 })
  return picked?.photo
}
