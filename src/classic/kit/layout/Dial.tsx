import type { CSSProperties, ReactNode } from 'react'
import styles from './Dial.module.css'

interface Props {
  /** Of the whole ring, from 0 to 1. */
  share: number
  /** Read aloud. */
  label: string
  /** In pixels, as is its stroke. */
  size: number
  stroke: number
  tone: string
  track?: string
  testId?: string
  /** The figure in it. */
  children: ReactNode
}

/** A ring that is filled so far. */
export function Dial({ share, label, size, stroke, tone, track = 'var(--divider)', testId, children }: Props) {
  const part = Math.min(Math.max(share, 0), 1)
  const ring = { cx: size / 2, cy: size / 2, r: (size - stroke) / 2, strokeWidth: stroke, fill: 'none' }
  return (
    <div
      className={styles.dial}
      role="progressbar"
      aria-label={label}
      aria-valuenow={Math.round(part * 100)}
      style={{ '--size': `${size}px` } as CSSProperties}
      data-testid={testId}
    >
      <svg viewBox={`0 0 ${size} ${size}`} aria-hidden="true">
        <circle {...ring} stroke={track} />
        {/* A round end would leave a dot of nothing. */}
        {part > 0 && (
          <circle {...ring} stroke={tone} strokeLinecap="round" pathLength={1} strokeDasharray={`${part} 1`} />
        )}
      </svg>
      <div className={styles.inside}>{children}</div>
    </div>
  )
}
