import { observer } from 'mobx-react-lite'
import { type CSSProperties, type ReactNode, useEffect, useRef, useState } from 'react'
import { PhotoWorker } from '#core/photos/PhotoWorker.ts'
import { fitScale, type Point, pixelAt, withoutGaps } from '#core/photos/photoPlace.ts'
import { useApp } from '#l10n/useApp.ts'
import { Ring } from '../controls/Ring.tsx'
import { PanAndPinch } from './PanAndPinch.ts'
import { PhotoCanvas } from './PhotoCanvas.tsx'
import { PhotoSight } from './PhotoSight.ts'
import styles from './ReviewPicture.module.css'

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
  /** Of the picture, width by height: then it is as wide as its place, not whole in a frame of one height. */
  ratio?: number | undefined
  /** How often as large as when it is whole. */
  mostZoom?: number
  /** What lies over it and follows it, such as frames. */
  over?: (sight: PhotoSight) => ReactNode
  /** In shares of the picture. */
  onTap?: (at: Point) => void
}

/** A picture by which somebody decides: whole at first, to be zoomed and moved. Another one takes another `key`. */
export const ReviewPicture = observer(function ReviewPicture({
  picture,
  label,
  broken,
  testId,
  onSeen,
  onBroken,
  ratio,
  mostZoom = 6,
  over,
  onTap,
}: Props) {
  const app = useApp()
  const box = useRef<HTMLDivElement>(null)
  const [sight] = useState(() => new PhotoSight())
  const [touch] = useState(() => zoomOf(sight, mostZoom, (at) => told.current.onTap?.(at)))
  const [isBroken, setIsBroken] = useState(false)
  const [isInView, setIsInView] = useState(false)
  const told = useRef({ onSeen, onBroken, onTap })
  told.current = { onSeen, onBroken, onTap }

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
    <div
      ref={box}
      className={styles.picture}
      style={{ '--ratio': ratio } as CSSProperties}
      data-wide={ratio ? '' : undefined}
      data-whole={isWhole(sight) || undefined}
    >
      {isBroken ? (
        <p data-testid={testId}>{broken}</p>
      ) : (
        <PhotoCanvas sight={sight} touch={touch} label={label} testId={testId}>
          {sight.isPainted && over?.(sight)}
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

function zoomOf(sight: PhotoSight, mostZoom: number, onTap: (at: Point) => void): PanAndPinch {
  const least = () => (sight.photo ? fitScale(sight.photo, sight.area) : 1)
  return new PanAndPinch(sight, {
    onTap: (seen) => {
      if (!sight.photo) return
      const { x, y } = pixelAt(sight.place, seen)
      onTap({ x: x / sight.photo.width, y: y / sight.photo.height })
    },
    limit: (scale) => Math.min(Math.max(scale, least()), least() * mostZoom),
    hold: (place) => (sight.photo ? withoutGaps(place, sight.photo, sight.area) : place),
    // Two of them fill a phone's screen: a finger on a whole picture must still move the page.
    movesPage: () => isWhole(sight),
  })
}
