import type { CSSProperties } from 'react'
import styles from './ProgressBar.module.css'

interface Props {
  /** undefined: nobody knows yet, and the bar only moves. */
  done: number | undefined
  total: number
  /** Read aloud. */
  label: string
  height?: number
  color?: string
  track?: string
  testId?: string
}

/** How much of the whole is done. With nothing to do it is full. */
export function ProgressBar({ done, total, label, height = 4, color, track, testId }: Props) {
  const share = done === undefined ? 0.3 : total > 0 ? Math.min(Math.max(done / total, 0), 1) : 1
  return (
    <div
      className={styles.track}
      role="progressbar"
      aria-label={label}
      aria-valuenow={done === undefined ? undefined : Math.round(share * 100)}
      data-unknown={done === undefined || undefined}
      style={{ '--share': share, height, color, backgroundColor: track } as CSSProperties}
      data-testid={testId}
    />
  )
}

/** The newer screens' bar. */
export const V2Progress = (props: Pick<Props, 'done' | 'total' | 'label' | 'testId'>) => (
  <ProgressBar {...props} height={6} track="var(--warn-fill)" />
)
