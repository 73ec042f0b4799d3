import { type ReactNode, type RefObject, useEffect, useEffectEvent, useRef } from 'react'
import { endAll } from '#core/async/endAll.ts'
import { hasPassed, LONG_AWAY_MS } from '#core/time/hasPassed.ts'
import { useApp } from '#l10n/useApp.ts'
import styles from './PullToRefresh.module.css'
import { usePull } from './usePull.tsx'

interface Props {
  /** The mark turns until its promise ends. */
  onRefresh: () => Promise<unknown>
  /** After a long absence; the same unless given. */
  onReturn?: () => Promise<unknown>
  /** Filled with the element that scrolls. */
  place?: RefObject<HTMLDivElement | null>
  testId?: string
  children: ReactNode
}

/**
 * Fills its place and scrolls. Pulled down at the top, it refreshes, also when it is empty. It does so by itself after
 * a long absence: a phone that has slept since yesterday would show yesterday's money and bottles as those of now.
 */
export function PullToRefresh({ onRefresh, onReturn = onRefresh, place: given, testId, children }: Props) {
  const own = useRef<HTMLDivElement>(null)
  const place = given ?? own
  const { isRunning, mark } = usePull(place, onRefresh)
  const { clock, lifecycle, connectivity } = useApp().platform
  const refresh = useEffectEvent(onReturn)
  useEffect(() => {
    let left = clock.now()
    // Many a phone wakes up before its network does.
    let isMissed = false
    const look = () => {
      isMissed = connectivity.kind === 'none'
      void refresh()
    }
    return endAll([
      lifecycle.onChange((state) => {
        if (state === 'hidden') left = clock.now()
        else if (hasPassed(LONG_AWAY_MS, left, clock.now())) look()
      }),
      connectivity.onChange(() => isMissed && look()),
    ])
  }, [clock, lifecycle, connectivity])
  return (
    <div className={styles.frame} data-running={isRunning || undefined}>
      <div ref={place} className={styles.scroll} data-testid={testId}>
        {mark}
        {children}
      </div>
    </div>
  )
}
