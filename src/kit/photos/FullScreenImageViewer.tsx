import type { App } from '#core/App.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { openPhotos, photoKinds } from './openPhotos.ts'
import { photoTexts } from './texts/index.ts'

/** The photos of a record, from the one that was tapped. */
export function showFullScreenImages(app: App, photos: readonly string[], at = 0): Promise<void> {
  const t = app.get(Bhasha).of(photoTexts)
  return openPhotos({
    ...photoKinds.record,
    photos,
    at,
    title: (at, count) => t.imageOf(at + 1, count),
    hint: photos.length > 1 ? t.swipeHint : undefined,
    dots: true,
  })
}
