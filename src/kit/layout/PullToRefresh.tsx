import { type ReactNode, type RefObject, useRef } from 'react'
import styles from './PullToRefresh.module.css'
import { usePull } from './usePull.tsx'

interface Props {
  /** The mark turns until its promise ends. */
  onRefresh: () => Promise<unknown>
  /** Filled with the element that scrolls. */
  place?: RefObject<HTMLDivElement | null>
  testId?: string
  children: ReactNode
}

/** Fills its place and scrolls. Pulled down at the top, it refreshes, also when it is empty. */
export function PullToRefresh({ onRefresh, place: given, testId, children }: Props) {
  const own = useRef<HTMLDivElement>(null)
  const place = given ?? own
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
