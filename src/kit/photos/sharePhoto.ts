import type { App } from '#core/App.ts'
import { photoShareFileName, type SharedPhoto } from '#core/photos/photoShareFileName.ts'
import { handOnFile } from './handOnFile.ts'

/** Hands a photo to another app, under a name that says something. `time`: when it was sent. */
export function sharePhoto(app: App, photo: SharedPhoto & { readonly url: string }, time: Date): Promise<void> {
  const type = photo.mime || 'image/jpeg'
  const name = photoShareFileName({ ...photo, kind: 'image', mime: type }, time)
  const { share } = app.platform
  return handOnFile(app, { url: photo.url, name, type }, (file) => share.share({ file }))
}
