/*
 * Puts four functions on the app's one PhotoScreens object, so that code which holds only that
 * object can open the kit's camera, cropping, picker and question.
 */
import type { App } from '#core/App.ts'
import { PhotoScreens } from '#core/photos/PhotoScreens.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { confirm } from '../stack/confirm.tsx'
import { open } from '../stack/open.tsx'
import { choosePhotos } from './choosePhotos.ts'
import { cropPage, photoCamera } from './doors.ts'
import { photoTexts } from './texts/index.ts'

/** Lends the screens for photos to the floors below. */
export function fillPhotoScreens(app: App): void {
  const screens = app.get(PhotoScreens)
  const bhasha = app.get(Bhasha)
  screens.take = () => open(photoCamera)
  // Options are spread last, so a title given there replaces this one.
  screens.crop = (photo, options) => open(cropPage, { photo, title: bhasha.of(photoTexts).cropDocument, ...options })
  // An empty choice gives undefined.
  screens.choose = async () => (await choosePhotos(app))[0]
  screens.noRoom = async () => {
    const { retry } = bhasha.of(commonTexts)
    // Anything but a plain yes counts as giving up.
    return (await confirm({ title: bhasha.of(photoTexts).noRoom, yes: retry })) === true
  }
}
