import { type ReactNode, useRef } from 'react'
import styles from './PullToRefresh.module.css'
import { usePull } from './usePull.tsx'

interface Props {
  /** The mark turns until its promise ends. */
  onRefresh: () => Promise<unknown>
  testId?: string
  children: ReactNode
}

/** Fills its place and scrolls. Pulled down at the top, it refreshes, also when it is empty. */
export function PullToRefresh({ onRefresh, testId, children }: Props) {
  const place = useRef<HTMLDivElement>(null)
  const { isRunning, mark } = usePull(place, onRefresh)
  return (
    <div className={styles.frame} data-running={isRunning || undefined}>
      <div ref={place} className={styles.scroll} data-testid={testId}>
        {mark}
        {children}
      </div>
    </div>
  )
}
