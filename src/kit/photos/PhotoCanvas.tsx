import { autorun } from 'mobx'
import { type ReactNode, useEffect, useRef } from 'react'
import { endAll } from '#core/async/endAll.ts'
import type { PhotoDrawing } from '#core/photos/painting/painters.ts'
import styles from './PhotoCanvas.module.css'
import type { PhotoSight } from './PhotoSight.ts'
import { listenToFingers, type PhotoTouch } from './PhotoTouch.ts'

/** What is drawn over the photo. It is asked again whenever something observable that it reads has changed. */
export type DrawOnPhoto = () => PhotoDrawing

const NOTHING: readonly DrawOnPhoto[] = []
const inNextFrame = { scheduler: (run: () => void) => void requestAnimationFrame(run) }

interface PhotoCanvasProps {
  sight: PhotoSight
  /** Each has a canvas of its own, so that one changes without the others. Give the same list each time. */
  layers?: readonly DrawOnPhoto[]
  /** `new PanAndPinch(sight)`, or one's own. */
  touch?: PhotoTouch
  label?: string
  testId?: string
  children?: ReactNode
}

/** A photo to move and zoom, with drawings that follow it. It fills its place. */
export function PhotoCanvas({ sight, layers = NOTHING, touch, label, testId, children }: PhotoCanvasProps) {
  const area = useRef<HTMLDivElement>(null)
  const canvases = useRef<HTMLDivElement>(null)
  const latest = useRef(touch)
  latest.current = touch
  const isTouched = touch !== undefined

  useEffect(() => {
    const size = new ResizeObserver(([entry]) => entry && sight.resize(entry.contentRect))
    size.observe(area.current!)
    return () => size.disconnect()
  }, [sight])

  useEffect(() => {
    const { painter } = sight
    // A canvas is handed to the worker for good: each time there are new ones.
    const made = [undefined, ...layers].map(() => document.createElement('canvas'))
    canvases.current!.replaceChildren(...made)
    painter.tell(
      'open',
      made.map((canvas) => canvas.transferControlToOffscreen()),
    )
    return endAll([
      autorun(() => {
        const { area, place } = sight
        const ratio = devicePixelRatio
        const size = { width: Math.round(area.width * ratio), height: Math.round(area.height * ratio) }
        if (size.width > 0) painter.tell('look', { size, place, ratio })
      }),
      ...layers.map((draw, index) => autorun(() => painter.tell('draw', index + 1, draw()), inNextFrame)),
    ])
  }, [sight, layers])

  useEffect(() => (isTouched ? listenToFingers(area.current!, () => latest.current!) : undefined), [isTouched])

  return (
    <div ref={area} className={styles.area} {...(label && { role: 'img', 'aria-label': label })} data-testid={testId}>
      <div ref={canvases} className={styles.layers} />
      {children}
    </div>
  )
}
