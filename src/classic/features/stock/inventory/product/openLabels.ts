/*
 * Opens the photo viewer on a product's front and back labels, leaving out a face that has no
 * photo.
 */
import type { App } from '#core/App.ts'
import type { LabelPhotos } from '#data/stock/products/LabelPhotos.ts'
import type { LabelFace } from '#data/stock/products/verifyProduct.ts'
import { openPhotos, photoKinds } from '#kit/photos/openPhotos.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { inventoryTexts } from '../texts/index.ts'

/** Both labels on the whole screen, from this one on. */
export function openLabels(app: App, { front, back }: LabelPhotos, face: LabelFace): Promise<void> {
  const t = app.get(Bhasha).of(inventoryTexts)
  const seen = [
    [front.url, t.front],
    [back.url, t.printedPrice],
  ].filter(([url]) => url)
  return openPhotos({
    ...photoKinds.product,
    photos: seen.map(([url]) => url!),
    at: face === 'back' ? seen.length - 1 : 0,
    // Titles come from the filtered pairs, so they still fit when the front is missing: index 0 is
    // then the back.
    title: (at) => seen[at]?.[1] ?? '',
    hint: t.zoomHint,
    dots: true,
  })
}
