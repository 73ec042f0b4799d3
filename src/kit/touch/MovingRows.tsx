import { type MouseEvent, type ReactNode, type Ref, useRef } from 'react'
import styles from './MovingRows.module.css'
import { useStill } from './useStill.ts'

/** So soon after a move a finger was on its way already, to what stood there before. */
const AIMED_MS = 300
/** As far as the second tap of two may lie from the first. */
const NEAR_PX = 24

interface Props {
  /** Of the rows that can still be decided, in their order. */
  ids: readonly string[]
  ref?: Ref<HTMLDivElement>
  className?: string | undefined
  minHeight?: number | undefined
  testId?: string
  children: ReactNode
}

/**
 * A box of many rows that are decided with one tap each. A second tap mustn't decide the row that comes to stand under the
 * finger, but whoever goes on to the next one needn't wait for anything: there may be sixty.
 */
export function MovingRows({ ids, ref, className = '', minHeight, testId, children }: Props) {
  const isStill = useStill(ids)
  const isAimed = useStill(ids, AIMED_MS)
  const place = ids.join()
  const last = useRef({ x: Number.NaN, y: Number.NaN, place })
  const keepFirst = (tap: MouseEvent) => {
    const [x, y, before] = [tap.clientX, tap.clientY, last.current]
    // Whoever tries the same row again means it.
    const isSecond = before.place !== place && Math.hypot(x - before.x, y - before.y) < NEAR_PX
    if (isSecond && !isStill) tap.stopPropagation()
    else last.current = { x, y, place }
  }
  return (
    <div
      ref={ref}
      className={`${styles.rows} ${className}`}
      data-moved={!isAimed || undefined}
      data-testid={testId}
      style={{ minHeight }}
      onClickCapture={keepFirst}
    >
      {children}
    </div>
  )
}
