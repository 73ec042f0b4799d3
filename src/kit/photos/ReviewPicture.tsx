import { observer } from 'mobx-react-lite'
import { useEffect, useRef, useState } from 'react'
import { PhotoWorker } from '#core/photos/PhotoWorker.ts'
import { fitScale, withoutGaps } from '#core/photos/photoPlace.ts'
import { useApp } from '#l10n/useApp.ts'
import { Ring } from '../controls/Ring.tsx'
import { PanAndPinch } from './PanAndPinch.ts'
import { PhotoCanvas } from './PhotoCanvas.tsx'
import { PhotoSight } from './PhotoSight.ts'
import styles from './ReviewPicture.module.css'

const MOST_ZOOM = 6
/** A figure on a page is still read at the largest zoom. */
const LONGEST_SIDE = 2400
/** Of the picture, before it counts as seen: a low screen never shows all of it. */
const SEEN_SHARE = 0.3

interface Props {
  picture: Blob
  label: string
  /** In place of a picture that can't be shown. */
  broken: string
  testId: string
  /** It has been painted, and a good part of it was on the screen. Whoever confirms by a picture waits for this. */
  onSeen?: (picture: Blob) => void
  onBroken?: (picture: Blob) => void
}

/** A picture by which somebody decides: whole at first, to be zoomed and moved. Another one takes another `key`. */
export const ReviewPicture = observer(function ReviewPicture({
  picture,
  label,
  broken,
  testId,
  onSeen,
  onBroken,
}: Props) {
  const app = useApp()
  const box = useRef<HTMLDivElement>(null)
  const [sight] = useState(() => new PhotoSight())
  const [touch] = useState(() => zoomOf(sight))
  const [isBroken, setIsBroken] = useState(false)
  const [isInView, setIsInView] = useState(false)
  const told = useRef({ onSeen, onBroken })
  told.current = { onSeen, onBroken }

  useEffect(() => {
    let isWanted = true
    const show = async () => {
      const decoded = await app.get(PhotoWorker).run('openForScreen', picture, LONGEST_SIDE)
      if (!isWanted) decoded?.close()
      return isWanted && decoded !== undefined && (await sight.show(decoded))
    }
    const end = (isShown: boolean) => {
      if (isShown || !isWanted) return
      setIsBroken(true)
      told.current.onBroken?.(picture)
    }
    show().then(end, () => end(false))
    return () => {
      isWanted = false
      sight.end()
    }
  }, [app, sight, picture])

  useEffect(() => {
    const watcher = new IntersectionObserver(([entry]) => setIsInView(entry?.isIntersecting ?? false), {
      threshold: SEEN_SHARE,
    })
    watcher.observe(box.current!)
    return () => watcher.disconnect()
  }, [])

  const isSeen = sight.isPainted && isInView
  useEffect(() => {
    if (isSeen) told.current.onSeen?.(picture)
  }, [isSeen, picture])

  return (
    <div ref={box} className={styles.picture} data-whole={isWhole(sight) || undefined}>
      {isBroken ? (
        <p data-testid={testId}>{broken}</p>
      ) : (
        <PhotoCanvas sight={sight} touch={touch} label={label} testId={testId}>
          {!sight.isPainted && (
            <span className={styles.waiting}>
              <Ring size={24} />
            </span>
          )}
        </PhotoCanvas>
      )}
    </div>
  )
})

const isWhole = ({ photo, area, place }: PhotoSight) => !photo || place.scale <= fitScale(photo, area)

function zoomOf(sight: PhotoSight): PanAndPinch {
  const least = () => (sight.photo ? fitScale(sight.photo, sight.area) : 1)
  return new PanAndPinch(sight, {
    limit: (scale) => Math.min(Math.max(scale, least()), least() * MOST_ZOOM),
    hold: (place) => (sight.photo ? withoutGaps(place, sight.photo, sight.area) : place),
    // Two of them fill a phone's screen: a finger on a whole picture must still move the page.
    movesPage: () => isWhole(sight),
  })
}
