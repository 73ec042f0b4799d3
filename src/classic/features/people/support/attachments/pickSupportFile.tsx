/*
 * Lets the user attach one thing to a support message: a sheet asks for photo or file, and either
 * way the caller gets a File or undefined.
 */
import type { App } from '#core/App.ts'
import { DocumentIcon, GalleryIcon } from '#kit/icons.ts'
import { pickImage } from '#kit/photos/pickImage.tsx'
import { choose } from '#kit/stack/choose.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { supportTexts } from '../texts/index.ts'

/** undefined: he changed his mind. */
export async function pickSupportFile(app: App): Promise<File | undefined> {
  const t = app.get(Bhasha).of(supportTexts)
  const kind = await choose({
    as: 'sheet',
    title: t.attach,
    options: [
      { value: 'photo', label: t.photo, icon: <GalleryIcon />, testId: 'support-attach-photo' },
      { value: 'file', label: t.file, icon: <DocumentIcon />, testId: 'support-attach-file' },
    ],
  })
  // An empty choice gives undefined here, since [0] of an empty list is undefined.
  if (kind === 'file') return (await app.platform.camera.chooseFiles({ any: true }))[0]
  const picked = kind && (await pickImage(app, { from: 'gallery', quality: 85 }))
  // The picked photo is wrapped to give it a name, and one without a type of its own counts as
  // JPEG.
  return picked ? new File([picked.photo], 'photo.jpg', { type: picked.photo.type || 'image/jpeg' }) : undefined
}
