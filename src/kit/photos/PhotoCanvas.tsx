import { autorun } from 'mobx'
import { type ReactNode, useEffect, useRef } from 'react'
import styles from './PhotoCanvas.module.css'
import type { PhotoSight } from './PhotoSight.ts'
import { listenToFingers, type PhotoTouch } from './PhotoTouch.ts'

/**
 * Draws over the photo in its own pixels, and again whenever something observable that it reads has changed. `scale`:
 * how large a pixel of the photo is seen, for lines that keep their width.
 */
export type PaintOnPhoto = (context: CanvasRenderingContext2D, scale: number) => void

export interface PhotoCanvasProps {
  sight: PhotoSight
  /** Each has a canvas of its own, so that one changes without the others. Give the same functions each time. */
  layers?: readonly PaintOnPhoto[]
  /** `new PanAndPinch(sight)`, or one's own. */
  touch?: PhotoTouch
  label?: string
  testId?: string
  children?: ReactNode
}

/** A photo to move and zoom, with drawings that follow it. It fills its place. */
export function PhotoCanvas({ sight, layers = [], touch, label, testId, children }: PhotoCanvasProps) {
  const area = useRef<HTMLDivElement>(null)
  const latest = useRef(touch)
  latest.current = touch
  const isTouched = touch !== undefined

  useEffect(() => {
    const size = new ResizeObserver(([entry]) => entry && sight.resize(entry.contentRect))
    size.observe(area.current!)
    return () => size.disconnect()
  }, [sight])

  useEffect(() => (isTouched ? listenToFingers(area.current!, () => latest.current!) : undefined), [isTouched])

  return (
    <div ref={area} className={styles.area} role="img" aria-label={label} data-testid={testId}>
      <Layer sight={sight} paint={paintPhoto} />
      {layers.map((paint, place) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: a layer is known by its place only
        <Layer key={place} sight={sight} paint={paint} />
      ))}
      {children}
    </div>
  )
}

type Paint = (context: CanvasRenderingContext2D, scale: number, photo: ImageBitmap) => void

const paintPhoto: Paint = (context, _scale, photo) => {
  context.imageSmoothingQuality = 'medium'
  context.drawImage(photo, 0, 0)
}

function Layer({ sight, paint }: { sight: PhotoSight; paint: Paint }) {
  const canvas = useRef<HTMLCanvasElement>(null)
  useEffect(
    () =>
      autorun(
        () => {
          const { photo, area, place } = sight
          const element = canvas.current
          const context = element?.getContext('2d')
          if (!element || !context) return
          const [width, height] = [area.width * devicePixelRatio, area.height * devicePixelRatio].map(Math.round)
          if (element.width !== width) element.width = width!
          if (element.height !== height) element.height = height!
          context.resetTransform()
          context.clearRect(0, 0, element.width, element.height)
          if (!photo) return
          context.scale(devicePixelRatio, devicePixelRatio)
          context.translate(place.x, place.y)
          context.scale(place.scale, place.scale)
          context.save()
          paint(context, place.scale, photo)
          context.restore()
        },
        { scheduler: (run) => requestAnimationFrame(run) },
      ),
    [sight, paint],
  )
  return <canvas ref={canvas} className={styles.layer} />
}
