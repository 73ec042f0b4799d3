import { type CSSProperties, type ReactNode, useCallback, useLayoutEffect, useMemo, useRef, useState } from 'react'
import { listenForDrag } from '../touch/listenForDrag.ts'
import { dropSheet } from './dropSheet.ts'
import { SheetContext } from './SheetContext.ts'
import styles from './SheetPanel.module.css'
import type { SheetShape } from './SheetShape.ts'

interface Props {
  shape: SheetShape | undefined
  onClose: () => void
  children: ReactNode
}

/** What a sheet stands on: a handle to drag it by, and the content in a scroller of its own. */
export function SheetPanel({ shape = {}, onClose, children }: Props) {
  const { heights, start = 0, maxHeight, maxWidth, padding, dismissable = true, look, testId } = shape
  const [step, setStep] = useState(start)
  // Made before the content, which fills it at once: a screen reader looks for the title as soon as the sheet is open.
  const [head] = useState(() => document.createElement('div'))
  const place = useRef<HTMLDivElement>(null)
  const handle = useRef<HTMLDivElement>(null)

  useLayoutEffect(() => {
    const panel = place.current
    if (!panel) return
    const show = (distance: number | undefined) => {
      panel.toggleAttribute('data-dragged', distance !== undefined)
      panel.style.setProperty('--dragged', `${distance ?? 0}px`)
    }
    return listenForDrag(panel, {
      begin: (target) => {
        // A button would never hear of a mouse that the drag has taken.
        const isTitle = head.contains(target) && !target.closest('button, label, input')
        return isTitle || handle.current?.contains(target) ? 'both' : 'down'
      },
      move: (distance) => show(heights ? distance : Math.max(0, distance)),
      end: (distance, speed) => {
        const next = dropSheet({ heights, step, distance, speed, height: panel.offsetHeight, screen: innerHeight })
        show(undefined)
        if (next === 'closed') onClose()
        else setStep(next)
      },
    })
  }, [heights, step, onClose, head])

  const takeHead = useCallback((place: HTMLElement | null) => place?.append(head), [head])
  const sheet = useMemo(() => ({ place: head, close: dismissable ? onClose : undefined }), [head, dismissable, onClose])

  const share = heights?.[step]
  const style = {
    '--share': share,
    '--most-high': maxHeight && `${maxHeight * 100}%`,
    '--most-wide': maxWidth && `${maxWidth}px`,
    '--padding': padding,
  } as CSSProperties
  return (
    <div
      ref={place}
      className={styles.panel}
      style={style}
      data-look={look}
      data-sized={share ? '' : undefined}
      data-testid={testId}
    >
      {/* biome-ignore lint/a11y/noStaticElementInteractions: only a finger needs it; the content scrolls at every height */}
      {/* biome-ignore lint/a11y/useKeyWithClickEvents: as above */}
      <div ref={handle} className={styles.handle} onClick={heights && (() => setStep((step + 1) % heights.length))} />
      <div ref={takeHead} className={styles.head} />
      <div className={styles.content}>
        <SheetContext value={sheet}>{children}</SheetContext>
      </div>
    </div>
  )
}
