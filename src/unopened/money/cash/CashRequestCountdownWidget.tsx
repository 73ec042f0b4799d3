/*
 * Counts a request down and reports when its time is up. useSecondsLeft turns the expiry date into
 * a flag and whole seconds: the flag triggers onExpired, the seconds choose what is drawn. Without
 * a date the flag stays false, so EXPIRED appears but nobody is called.
 */
import { type CSSProperties, useEffect } from 'react'
import type { CashRequest } from '#data/money/cash/CashRequest.ts'
import { ClockIcon, WaitingIcon, WarningIcon } from '#kit/icons.ts'
import styles from './cash.module.css'
import { useServerNow } from './useReload.ts'

interface Props {
  request: Pick<CashRequest, 'expiresAt'>
  /** Once, as soon as its time is up. */
  onExpired: () => unknown
}

/** How long a request can still be answered. */
export function CashRequestCountdownWidget({ request: { expiresAt }, onExpired }: Props) {
  const [isOver, seconds] = useSecondsLeft(expiresAt)
  // biome-ignore lint/correctness/useExhaustiveDependencies: once, whatever is drawn meanwhile
  useEffect(() => {
    if (isOver) onExpired()
  }, [isOver])
  if (seconds === undefined) {
    return (
      <p className={styles.countdown}>
        <ClockIcon width={16} />
        EXPIRED
      </p>
    )
  }
  // 179 seconds read "2m 59s" in the warning colour with the extra icon; 59 seconds give 0 minutes
  // and turn red.
  const minutes = Math.floor(seconds / 60)
  const tone = minutes < 1 ? 'var(--red-live)' : minutes < 3 ? 'var(--warn)' : 'var(--blue)'
  return (
    <p className={styles.countdown} style={{ '--tone': tone } as CSSProperties} data-testid="countdown">
      <WaitingIcon width={16} />
      <span>{`Expires in: ${minutes}m ${seconds % 60}s`}</span>
      {minutes < 3 && <WarningIcon width={16} />}
    </p>
  )
}

function useSecondsLeft(expiresAt: Date | undefined): [isOver: boolean, seconds: number | undefined] {
  const now = useServerNow(!expiresAt)
  const left = expiresAt && expiresAt.getTime() - now.getTime()
  // With 500 ms left it isn't over and shows 0 seconds; at exactly 0 ms it is.
  const isOver = left !== undefined && left <= 0
  return [isOver, left === undefined || isOver ? undefined : Math.floor(left / 1000)]
}
