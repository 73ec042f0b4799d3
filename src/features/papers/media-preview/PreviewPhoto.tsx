/*
 * Draws one photo of the preview in a reduced size. Until that is made, the seen photo appears
 * from its original and a neighbour shows a ring. If it fails, a text stands there and the path is
 * reported.
 */
import { useEffect } from 'react'
import type { App } from '#core/App.ts'
import { PhotoWorker } from '#core/photos/PhotoWorker.ts'
import { reducePhoto } from '#core/photos/reducePhoto.ts'
import { Ring } from '#kit/controls/Ring.tsx'
import { photoTexts } from '#kit/photos/texts/index.ts'
import { useOriginal, usePicture } from '#kit/photos/usePicture.ts'
import { useTexts } from '#l10n/useTexts.ts'

/** Sharp when drawn twice as large; a camera's own photo would take fifty megabytes of memory. */
const SIDE = 2000

const forScreen = (app: App, photo: Blob) => reducePhoto(app.get(PhotoWorker), photo, { width: SIDE, height: SIDE })

interface Props {
  path: string
  /** Not just beside the one that is seen. */
  isSeen: boolean
  onUnreadable: (path: string) => void
}

export function PreviewPhoto({ path, isSeen, onUnreadable }: Props) {
  const { photoNotLoaded } = useTexts(photoTexts)
  const shown = usePicture(path, forScreen)
  // Neighbours pass undefined, so their large originals aren't asked for as well.
  const original = useOriginal(isSeen && shown === 'waiting' ? path : undefined)
  const hasFailed = shown === 'failed'
  // Reported from an effect, as it writes to the preview's state, which must not happen while
  // drawing.
  useEffect(() => {
    if (hasFailed) onUnreadable(path)
  }, [hasFailed, onUnreadable, path])
  if (shown === 'failed') return <p>{photoNotLoaded}</p>
  const address = shown === 'waiting' ? original : shown.address
  return address ? <img src={address} alt="" /> : <Ring size={24} />
}
