import type { App } from '#core/App.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { ShareIcon } from '../icons.ts'
import { snack } from '../stack/snack.ts'
import { openPhotos, photoKinds } from './openPhotos.ts'
import { photoTexts } from './texts/index.ts'

interface FullScreenImages {
  /** As the record keeps them. */
  readonly imageUrls: readonly string[]
  readonly initialIndex?: number
  readonly getFullImageUrl?: (stored: string) => string
}

/** The photos of a record. */
export function showFullScreenImages(app: App, { imageUrls, initialIndex = 0, ...rest }: FullScreenImages) {
  const { getFullImageUrl = (url) => url } = rest
  const t = app.get(Bhasha).of(photoTexts)
  return openPhotos({
    ...photoKinds.record,
    photos: imageUrls.map(getFullImageUrl),
    at: initialIndex,
    title: (at, count) => t.imageOf(at + 1, count),
    hint: imageUrls.length > 1 ? t.swipeHint : undefined,
    dots: true,
    actions: [{ label: t.share, icon: <ShareIcon />, onTap: () => snack(t.shareSoon, { ms: 1000 }) }],
  })
}
