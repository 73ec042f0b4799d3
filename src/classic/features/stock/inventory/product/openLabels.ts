import type { LabelPhotos } from '#classic/data/stock/products/LabelPhotos.ts'
import type { LabelFace } from '#data/stock/stock/verifyProduct.ts'
import { openPhotos, photoKinds } from '#kit/photos/openPhotos.ts'

/** Both labels on the whole screen, from this one on. */
export function openLabels({ front, back }: LabelPhotos, face: LabelFace): Promise<void> {
  const seen = [
    [front.url, 'Front'],
    [back.url, 'M.R.P.'],
  ].filter(([url]) => url)
  return openPhotos({
    ...photoKinds.product,
    photos: seen.map(([url]) => url!),
    at: face === 'back' ? seen.length - 1 : 0,
    title: (at) => seen[at]?.[1] ?? '',
    hint: 'Pinch to zoom · swipe to change · drag down to close',
    dots: true,
  })
}
