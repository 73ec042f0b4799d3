import type { App } from '#core/App.ts'
import { DocumentIcon, GalleryIcon } from '#kit/icons.ts'
import { pickImage } from '#kit/photos/pickImage.tsx'
import { choose } from '#kit/stack/choose.tsx'

export const ATTACH = 'Attach photo or file'
export const NOT_UPLOADED = "Couldn't upload that file — please try again"

/** undefined: he changed his mind. */
export async function pickSupportFile(app: App): Promise<File | undefined> {
  const kind = await choose({
    as: 'sheet',
    title: ATTACH,
    options: [
      { value: 'photo', label: 'Photo', icon: <GalleryIcon />, testId: 'support-attach-photo' },
      { value: 'file', label: 'File', icon: <DocumentIcon />, testId: 'support-attach-file' },
    ],
  })
  if (kind === 'file') return (await app.platform.camera.chooseFiles({ any: true }))[0]
  const picked = kind && (await pickImage(app, { from: 'gallery', quality: 85 }))
  return picked ? new File([picked.photo], 'photo.jpg', { type: picked.photo.type || 'image/jpeg' }) : undefined
}
