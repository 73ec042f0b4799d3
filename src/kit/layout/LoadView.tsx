import { observer } from 'mobx-react-lite'
import { type ReactNode, useEffect, useRef, useState } from 'react'
import type { PagedLoad } from '#core/async/PagedLoad.ts'
import type { ApiResponse } from '#core/server/ApiResponse.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { momentWithinSentence } from '#l10n/dates/dayText.ts'
import { dateTexts } from '#l10n/dates/texts/index.ts'
import { useNow } from '#l10n/dates/useNow.ts'
import { failureText } from '#l10n/failures/failureText.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { Button } from '../controls/Button.tsx'
import { Ring } from '../controls/Ring.tsx'
import { Waiting } from '../stack/Waiting.tsx'
import styles from './LoadView.module.css'
import { StateView } from './StateView.tsx'
import { layoutTexts } from './texts/index.ts'
import { useOnceOnline } from './useOnceOnline.ts'

/** A `Load`, a `PagedLoad`, or a class that keeps more beside its value. */
export interface Loading<T> {
  readonly value: T | undefined
  readonly readAt?: Date | undefined
  readonly isLoading: boolean
  readonly hasFailed: boolean
  readonly failure?: ApiResponse | undefined
  readonly load: () => Promise<unknown>
  /** In place of `load` when nobody has asked: where that takes away what one reads, or loads the whole page. */
  readonly renew?: () => Promise<unknown>
}

interface Failure {
  /** What couldn't be loaded, as a sentence. */
  failed?: string | undefined
  /** What the button says; "Try again" unless given. With it alone, it says all. */
  retry?: string | undefined
  retryTestId?: string | undefined
  failedTestId?: string | undefined
  icon?: ReactNode
}

interface Props<T> extends Failure {
  of: Loading<T>
  /** The shape of what comes; rows unless given. */
  skeleton?: ReactNode
  /** The reason stands below `failed`, as on some older screens. */
  saysWhy?: boolean
  /** In place of an empty list. */
  empty?: ReactNode
  /** `empty` says that all is well: an old list can't. */
  isEmptyGood?: boolean
  children: (value: T) => ReactNode
}

function LoadViewOf<T>({ of, skeleton = <Waiting />, saysWhy, empty, isEmptyGood, children, ...failed }: Props<T>) {
  const { value, isLoading, hasFailed, load, renew } = of
  const bhasha = useApp().get(Bhasha)
  const isOld = hasFailed && value !== undefined
  const [wasOld, setWasOld] = useState(isOld)
  if (isOld && !wasOld) setWasOld(true)
  const isEmpty = Array.isArray(value) && value.length === 0
  if (value === undefined || (isOld && isEmpty && isEmptyGood)) {
    if (isLoading || !hasFailed) return skeleton
    const why = saysWhy && of.failure ? failureText(bhasha, of.failure) : undefined
    return <LoadFailed {...failed} why={why} onRetry={load} onOnline={renew} />
  }
  return (
    <>
      {isOld && <NotRefreshed {...failed} readAt={of.readAt} onRetry={load} onOnline={renew} />}
      {/* What came by itself would else move all rows under the finger. */}
      {wasOld && !isOld && <div className={styles.line} />}
      {isEmpty && empty ? typeof empty === 'string' ? <StateView text={empty} /> : empty : children(value)}
    </>
  )
}

/** What is loaded, on the screen: its shape while it comes, and what is known of it when it can't be had. */
// `observer` forgets what T is.
export const LoadView = observer(LoadViewOf) as typeof LoadViewOf

type FailureProps = Failure & { onRetry: () => unknown; onOnline?: (() => unknown) | undefined }

/** For what has no `LoadView`. */
export function LoadFailed({
  failed,
  retry,
  icon,
  why,
  onRetry,
  onOnline = onRetry,
  ...ids
}: FailureProps & { why?: string | undefined }) {
  const t = useTexts(commonTexts)
  useOnceOnline(onOnline)
  const what = failed ?? (retry ? undefined : t.couldNotLoad)
  return (
    <StateView
      kind="loadError"
      icon={icon}
      testId={ids.failedTestId}
      {...(why ? { title: what, text: why } : { text: what })}
      action2={{ label: retry ?? t.tryAgain, testId: ids.retryTestId, onTap: onRetry }}
    />
  )
}

/** Since when something hasn't been refreshed, in words, for what has no `LoadView`. */
export function useAge(readAt: Date | undefined): string | undefined {
  const clock = useApp().get(ServerClock)
  const now = useNow()
  const dates = useTexts(dateTexts)
  const { notRefreshed } = useTexts(layoutTexts)
  return readAt && notRefreshed(momentWithinSentence(dates, clock.at(readAt), now))
}

function NotRefreshed({ readAt, onRetry, onOnline = onRetry, ...ids }: FailureProps & { readAt: Date | undefined }) {
  const t = useTexts(commonTexts)
  const age = useAge(readAt)
  useOnceOnline(onOnline)
  return (
    <div className={styles.line} role="status" data-testid={ids.failedTestId}>
      <p>{age ?? t.couldNotLoad}</p>
      <Button kind="text" label={t.tryAgain} fontSize={14} testId={ids.retryTestId} onTap={onRetry} />
    </div>
  )
}

interface MoreProps {
  of: Pick<PagedLoad<unknown>, 'isLoading' | 'hasMore' | 'isLoadingMore' | 'hasMoreFailed' | 'loadMore'>
  label: string
  /** The next page comes before the end is reached. After a failure only a tap asks. */
  isEager?: boolean
  retry?: string
  testId?: string
  retryTestId?: string
}

/** Below a list that comes page by page. */
export const MoreButton = observer(function MoreButton({ of, label, isEager, retry, testId, retryTestId }: MoreProps) {
  const { tryAgain } = useTexts(commonTexts)
  if (!of.hasMore) return null
  const button = of.hasMoreFailed ? { label: retry ?? tryAgain, danger: true, testId: retryTestId } : { label, testId }
  return (
    <div className={styles.more}>
      {isEager && !of.isLoading && !of.isLoadingMore && !of.hasMoreFailed && <End onNear={of.loadMore} />}
      {of.isLoadingMore ? <Ring size={24} /> : <Button kind="text" fontSize={15} onTap={of.loadMore} {...button} />}
    </div>
  )
})

/** Stands there anew after each page, which may be too short to push the end out of sight. */
function End({ onNear }: { onNear: () => unknown }) {
  const place = useRef<HTMLSpanElement>(null)
  useEffect(() => {
    const watcher = new IntersectionObserver(([end]) => {
      if (end?.isIntersecting) onNear()
    })
    watcher.observe(place.current!)
    return () => watcher.disconnect()
  }, [onNear])
  return <span ref={place} className={styles.near} />
}
