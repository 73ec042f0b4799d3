import { type CSSProperties, type ReactNode, useLayoutEffect, useRef, useState } from 'react'
import { useTexts } from '#l10n/useTexts.ts'
import { listenForDrag } from '../touch/listenForDrag.ts'
import { dropSheet } from './dropSheet.ts'
import styles from './SheetPanel.module.css'
import type { SheetShape } from './SheetShape.ts'
import { stackTexts } from './texts/index.ts'

interface Props {
  shape: SheetShape | undefined
  onClose: () => void
  children: ReactNode
}

/** What a sheet stands on: a handle to drag it by, and the content in a scroller of its own. */
export function SheetPanel({ shape = {}, onClose, children }: Props) {
  const { heights, start = 0, padding, radius, testId } = shape
  const [step, setStep] = useState(start)
  const t = useTexts(stackTexts)
  const place = useRef<HTMLDivElement>(null)
  const handle = useRef<HTMLButtonElement & HTMLDivElement>(null)

  useLayoutEffect(() => {
    const panel = place.current
    if (!panel) return
    const show = (distance: number | undefined) => {
      panel.toggleAttribute('data-dragged', distance !== undefined)
      panel.style.setProperty('--dragged', `${distance ?? 0}px`)
    }
    return listenForDrag(panel, {
      begin: (target) => (handle.current?.contains(target) ? 'both' : 'down'),
      move: (distance) => show(heights ? distance : Math.max(0, distance)),
      end: (distance, speed) => {
        const next = dropSheet({ heights, step, distance, speed, height: panel.offsetHeight, screen: innerHeight })
        show(undefined)
        if (next === 'closed') onClose()
        else setStep(next)
      },
    })
  }, [heights, step, onClose])

  const share = heights?.[step]
  const style = {
    '--share': share,
    '--padding': padding,
    '--radius': radius && `${radius}px`,
  } as CSSProperties
  return (
    <div ref={place} className={styles.panel} style={style} data-sized={share ? '' : undefined} data-testid={testId}>
      {heights ? (
        <button
          ref={handle}
          type="button"
          className={styles.handle}
          aria-label={t.resizeSheet}
          onClick={() => setStep((step + 1) % heights.length)}
        />
      ) : (
        <div ref={handle} className={styles.handle} />
      )}
      <div className={styles.content}>{children}</div>
    </div>
  )
}
