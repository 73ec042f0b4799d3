/*
 * Draws a photo on a canvas that can be panned and pinched, and lays its clean copy over it as an
 * ordinary image. The worker decodes the blob, the PhotoSight takes the result and holds its
 * place, and PanAndPinch changes that place within the limits of zoomOf. Canvas and copy both
 * follow this one sight, which keeps them aligned. The copy is mounted only once the sight is
 * painted, and a photo that can't be shown leaves just an icon.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { PhotoAddresses } from '#core/photos/PhotoAddresses.ts'
import { PhotoWorker } from '#core/photos/PhotoWorker.ts'
import { fitScale, withoutGaps } from '#core/photos/photoPlace.ts'
import { BrokenPictureIcon } from '#kit/icons.ts'
import { PanAndPinch } from '#kit/photos/PanAndPinch.ts'
import { PhotoCanvas } from '#kit/photos/PhotoCanvas.tsx'
import { PhotoSight } from '#kit/photos/PhotoSight.ts'
import { useApp } from '#l10n/useApp.ts'
import styles from './preview.module.css'

/** As long as the clean copy at most, which lies exactly over it. */
const LONGEST_SIDE = 1800
const [LEAST_ZOOM, MOST_ZOOM] = [0.5, 4]

interface Props {
  photo: Blob
  enhanced: Blob | undefined
}

/** The photo, and over it its clean copy as soon as there is one. Both move and grow together. */
export const PreviewPicture = observer(function PreviewPicture({ photo, enhanced }: Props) {
  const app = useApp()
  const [sight] = useState(() => new PhotoSight())
  const [touch] = useState(() => zoomOf(sight))
  const [isBroken, setIsBroken] = useState(false)
  useEffect(() => {
    let isWanted = true
    const show = async () => {
      const decoded = await app.get(PhotoWorker).run('openForScreen', photo, LONGEST_SIDE)
      // The page may have closed, or the photo changed, while the worker was decoding. The sight
      // then no longer takes the picture, so it is closed here.
      if (!isWanted) return decoded?.close()
      if (!decoded || !(await sight.show(decoded))) setIsBroken(true)
    }
    show().catch(() => isWanted && setIsBroken(true))
    return () => {
      isWanted = false
      sight.end()
    }
  }, [app, sight, photo])
  if (isBroken) return <BrokenPictureIcon className={styles.broken} aria-label="This photo can’t be shown" />
  return (
    <PhotoCanvas sight={sight} touch={touch} label="The photographed paper" testId="preview-photo">
      {enhanced && sight.isPainted && <Copy photo={enhanced} sight={sight} />}
    </PhotoCanvas>
  )
})

const Copy = observer(function Copy({ photo, sight }: { photo: Blob; sight: PhotoSight }) {
  const addresses = useApp().get(PhotoAddresses)
  const [address, setAddress] = useState<string>()
  const [isReady, setIsReady] = useState(false)
  useEffect(() => {
    const taken = addresses.take(photo)
    setAddress(taken.address)
    return taken.release
  }, [addresses, photo])
  // Read from the sight while rendering, so the observer draws the copy again whenever the place
  // changes.
  const { scale, x, y } = sight.place
  return (
    <img
      className={styles.copy}
      src={address}
      alt=""
      decoding="async"
      data-ready={isReady || undefined}
      data-testid="preview-copy"
      style={{ width: sight.photo?.width, transform: `translate(${x}px, ${y}px) scale(${scale})` }}
      onLoad={() => setIsReady(true)}
    />
  )
})

function zoomOf(sight: PhotoSight): PanAndPinch {
  // Zoom limits are relative to the scale at which the whole photo fits: if that is 0.2, scales
  // from 0.1 to 0.8 are let through. Before there is a photo, 1 stands in for it.
  const whole = () => (sight.photo ? fitScale(sight.photo, sight.area) : 1)
  return new PanAndPinch(sight, {
    limit: (scale) => Math.min(Math.max(scale, whole() * LEAST_ZOOM), whole() * MOST_ZOOM),
    hold: (place) => (sight.photo ? withoutGaps(place, sight.photo, sight.area) : place),
  })
}
