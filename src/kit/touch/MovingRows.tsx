import { type MouseEvent, type ReactNode, type Ref, useRef } from 'react'
import styles from './MovingRows.module.css'
import { DOUBLE_TAP_MS, useStill } from './useStill.ts'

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
  const isAimed = useStill(ids, AIMED_MS)
  const place = ids.join()
  const last = useRef({ x: Number.NaN, y: Number.NaN, time: 0, place })
  const keepFirst = (tap: MouseEvent) => {
    const [x, y, time, before] = [tap.clientX, tap.clientY, tap.timeStamp, last.current]
    // Whoever tries the same row again means it, and whoever waited for the server, too, however late the rows have moved.
    const isSoon = before.place !== place && time - before.time < DOUBLE_TAP_MS
    // Keys and screen readers click without a press, and all at one point.
    const isSecond = isSoon && tap.detail > 0 && Math.hypot(x - before.x, y - before.y) < NEAR_PX
    if (isSecond) tap.stopPropagation()
    else last.current = { x, y, time, place }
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
