/*
 * Opens the receipt photos of a purchase in the photo viewer, with title and messages in the
 * current language.
 */
import { boughtTexts } from '#classic/kit/goods/texts/index.ts'
import type { App } from '#core/App.ts'
import { openPhotos, photoKinds } from '#kit/photos/openPhotos.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { historyTexts } from './texts/index.ts'

/**
 * The texts are set after the `receiptPreview` preset is spread, so they win over anything it
 * brings under the same names.
 */
export function viewReceipt(app: App, photos: readonly string[]) {
  const bhasha = app.get(Bhasha)
  return openPhotos({
    photos,
    ...photoKinds.receiptPreview,
    title: bhasha.of(olderTexts).receipt,
    resetZoom: bhasha.of(historyTexts).resetZoom,
    fault: { photoNotLoaded: bhasha.of(boughtTexts).photoNotLoaded, back: bhasha.of(commonTexts).back },
  })
}
