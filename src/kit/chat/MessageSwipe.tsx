import { type PointerEvent, type ReactNode, useRef, useState } from 'react'
import { InfoIcon, ReplyIcon } from '#kit/icons.ts'
import { TREMBLE, useLongPress } from '#kit/touch/useLongPress.ts'
import { useApp } from '#l10n/useApp.ts'
import styles from './MessageSwipe.module.css'

const FARTHEST = 72
const COMMIT = 44
const FLING = 24
/** In pixels for each millisecond. */
const FLING_SPEED = 0.65
const STILL_MS = 100
const ICON_FROM = 8

interface Props {
  children: ReactNode
  /** A pull to the right. */
  onReply?: (() => void) | undefined
  /** A pull to the left. */
  onInfo?: (() => void) | undefined
  /** What shows behind it while it is pulled, in place of the signs for an answer and for who has read it. */
  marks?: { readonly right: ReactNode; readonly left: ReactNode }
  /** Held, or the right button of a mouse. It gets the bubble. */
  onMenu?: ((bubble: Element) => void) | undefined
  /** Lit up after a jump to it. */
  flash?: boolean
  testId?: string
}

interface Course {
  readonly id: number
  readonly startX: number
  x: number
  time: number
  speed: number
  isTaken: boolean
  wasFelt: boolean
}

/** A message that can be pulled aside to answer it or to see who has read it, and held for its menu. */
export function MessageSwipe({ children, onReply, onInfo, onMenu, marks, flash, testId }: Props) {
  const { haptics } = useApp().platform
  const bubble = useRef<HTMLDivElement>(null)
  const course = useRef<Course>(undefined)
  const wasPulled = useRef(false)
  const [pull, setPull] = useState(0)

  const actionOf = (x: number) => (x > 0 ? onReply : x < 0 ? onInfo : undefined)

  const start = (event: PointerEvent) => {
    wasPulled.current = false
    if (event.pointerType === 'mouse' || !event.isPrimary) return
    const { pointerId: id, clientX: startX, timeStamp: time } = event
    course.current = { id, startX, x: 0, time, speed: 0, isTaken: false, wasFelt: false }
  }
  const move = (event: PointerEvent) => {
    const now = course.current
    if (now?.id !== event.pointerId) return
    const x = Math.max(-FARTHEST, Math.min(FARTHEST, event.clientX - now.startX))
    if (!now.isTaken && Math.abs(x) < TREMBLE) return
    if (!actionOf(x)) return
    now.isTaken = true
    wasPulled.current = true
    if (event.timeStamp > now.time) now.speed = Math.abs(x - now.x) / (event.timeStamp - now.time)
    now.x = x
    now.time = event.timeStamp
    if (Math.abs(x) >= COMMIT && !now.wasFelt) {
      now.wasFelt = true
      haptics.selection()
    }
    setPull(x)
  }
  const end = (event: PointerEvent) => {
    const ended = course.current
    course.current = undefined
    setPull(0)
    if (!ended?.isTaken || event.type === 'pointercancel') return
    const distance = Math.abs(ended.x)
    // Held still before it was let go, it was no fling.
    const isFling = ended.speed > FLING_SPEED && event.timeStamp - ended.time <= STILL_MS
    if (distance >= COMMIT || (distance >= FLING && isFling)) actionOf(ended.x)?.()
  }
  const hold = useLongPress(
    onMenu &&
      (() => {
        course.current = undefined
        onMenu(bubble.current!.querySelector('article') ?? bubble.current!)
      }),
  )
  const Icon = pull > 0 ? ReplyIcon : InfoIcon
  return (
    <div
      ref={bubble}
      className={styles.swipe}
      data-pulled={pull !== 0 || undefined}
      data-testid={testId}
      onPointerDown={start}
      onPointerMove={move}
      onPointerUp={end}
      onPointerCancel={end}
      onClickCapture={(event) => {
        // The click that ends a pull would open the photo under the finger.
        if (wasPulled.current) event.stopPropagation()
        wasPulled.current = false
      }}
    >
      {Math.abs(pull) > ICON_FROM && (
        <span
          className={styles.icon}
          data-side={pull > 0 ? 'start' : 'end'}
          style={{ opacity: Math.min(1, Math.abs(pull) / COMMIT) }}
        >
          {marks ? marks[pull > 0 ? 'right' : 'left'] : <Icon width={22} />}
        </span>
      )}
      <div {...hold} className={styles.moved} style={pull ? { translate: `${pull}px 0` } : undefined}>
        {children}
      </div>
      {flash && <span className={styles.flash} />}
    </div>
  )
}
