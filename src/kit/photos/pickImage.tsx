import type { App } from '#core/App.ts'
import { AppLogger } from '#core/logging/AppLogger.ts'
import { PhotoFiles } from '#core/photos/PhotoFiles.ts'
import { PhotoWorker } from '#core/photos/PhotoWorker.ts'
import { PICKED_SIDE, reducePhoto } from '#core/photos/reducePhoto.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { CameraIcon, GalleryIcon } from '../icons.ts'
import { choose } from '../stack/choose.tsx'
import { open } from '../stack/open.tsx'
import { snack } from '../stack/snack.ts'
import { choosePhotos } from './choosePhotos.ts'
import { cropPage, photoCamera } from './doors.ts'
import { photoTexts } from './texts/index.ts'

/** On the phone's disk already. Who needs it for longer keeps its path through `KeptFiles`. */
export interface PickedPhoto {
  readonly path: string
  readonly photo: Blob
}

interface PickOptions {
  readonly from?: 'camera' | 'gallery'
  /** Lets him cut something out; `square` begins with a square. */
  readonly crop?: boolean | 'square'
  /** In pixels: 3000 unless given. */
  readonly maxWidth?: number
  readonly maxHeight?: number
  /** Of the JPEG, in percent, when it has to be made smaller. */
  readonly quality?: number
  /** What is to be photographed, when he is asked from where. */
  readonly title?: string
  readonly text?: string
}

/** One photo, from the camera or from the phone's pictures. undefined: he changed his mind, or knows what went wrong. */
export async function pickImage(app: App, options: PickOptions = {}): Promise<PickedPhoto | undefined> {
  const t = app.get(Bhasha).of(photoTexts)
  const { crop = false, maxWidth: width = PICKED_SIDE, maxHeight: height = PICKED_SIDE, quality } = options
  const from = options.from ?? (await askSource(app, options))
  if (!from) return undefined
  const taken = from === 'camera' ? await open(photoCamera) : (await choosePhotos(app))[0]
  if (!taken || taken === 'refused') return undefined

  const files = app.get(PhotoFiles)
  const path = `picked/${crypto.randomUUID()}.jpg`
  /** false: the phone is full, and he has given up. */
  const isKept = (photo: Blob) =>
    files.write(path, photo).then(
      () => true,
      () => false,
    )
  // A picked file can't be read any more after a restart.
  if (!(await isKept(taken))) return undefined
  try {
    const wanted = crop ? await open(cropPage, { photo: taken, square: crop === 'square', quality: 90 }) : taken
    const photo = wanted && (await reducePhoto(app.get(PhotoWorker), wanted, { width, height, quality }))
    if (photo && (photo === taken || (await isKept(photo)))) return { path, photo }
  } catch (error) {
    AppLogger.logException('Pick Image', error)
    snack(t.notRead, { tone: 'error' })
  }
  await files.delete(path)
  return undefined
}

function askSource(app: App, { title, text }: PickOptions): Promise<'camera' | 'gallery' | undefined> {
  const t = app.get(Bhasha).of(photoTexts)
  return choose({
    title: title ?? t.selectSource,
    text,
    options: [
      { value: 'camera', label: t.camera, icon: <CameraIcon />, testId: 'pick-camera' },
      { value: 'gallery', label: t.gallery, icon: <GalleryIcon />, testId: 'pick-gallery' },
    ],
  })
}
