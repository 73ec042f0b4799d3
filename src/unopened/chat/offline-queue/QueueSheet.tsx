/*
 * Lists the waiting requests it is given, each with its age, its retries and a tag for its
 * importance. The list and the time come in from outside: the caller passes the requests, and the
 * platform's clock gives the moment the ages are measured from.
 */
import { fillOf, inkOf } from '#classic/kit/theme/tones.ts'
import { DAY_MS } from '#core/time/businessDay.ts'
import { formatAge } from '#core/time/elapsed.ts'
import type { QueuedRequest, RequestType } from '#data/chat/offline-queue/QueuedRequest.ts'
import { Tag } from '#kit/controls/Tag.tsx'
import { EmptyCircleIcon, ErrorMarkIcon, RefreshIcon, StarIcon, WaitingIcon } from '#kit/icons.ts'
import { Row } from '#kit/layout/Row.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import shared from '#kit/theme/shared.module.css'
import { useApp } from '#l10n/useApp.ts'
import { countOf } from '#unopened/kit/countOf.ts'
import styles from './offlineQueue.module.css'

/**
 * Label, colour and icon by type. "other" has no icon, so whoever reads the third entry must allow
 * for undefined. The record covers `RequestType` in full: a new type there won't compile until it
 * has a look here.
 */
const LOOKS: Readonly<Record<RequestType, readonly [label: string, tone: string, icon?: typeof StarIcon]>> = {
  critical: ['Critical', 'var(--red-live)', ErrorMarkIcon],
  important: ['Important', 'var(--orange)', StarIcon],
  normal: ['Normal', 'var(--blue)', EmptyCircleIcon],
  other: ['Other', 'var(--ink-soft)'],
}

/** What waits for the network, as it was when the sheet was opened. */
export function QueueSheet({ requests }: { requests: readonly QueuedRequest[] }) {
  // Taken once per drawing, so that all rows are measured against the same moment.
  const now = useApp().platform.clock.now()
  const ageOf = (since: Date) => {
    // Whole days, rounded down: 50 hours give 2 and read "2d ago", 23 hours give 0 and go to
    // `formatAge`. A date slightly ahead of the clock gives -1 and goes there as well, so no
    // negative days are shown.
    const days = Math.floor((now.getTime() - since.getTime()) / DAY_MS)
    return days > 0 ? `${days}d ago` : formatAge(since, 'short', { now })
  }
  return (
    <>
      <SheetHead
        title={
          <span className={styles.title}>
            <WaitingIcon /> Pending Sync Queue
          </span>
        }
        beside={<span className={shared.soft14}>{countOf(requests.length, 'item')}</span>}
      />
      {requests.map(({ id, method, endpoint, createdAt, retryCount, type }) => {
        const [label, tone, Icon] = LOOKS[type]
        const tag = <Tag label={label} ink={inkOf(tone)} fill={fillOf(tone)} icon={Icon && <Icon />} />
        // A request that hasn't been retried gives false here, not "Retry 0/5". The 5 is fixed
        // text and isn't read from the request.
        const retries = retryCount > 0 && (
          <span className={styles.retry}>
            <RefreshIcon /> Retry {retryCount}/5
          </span>
        )
        return (
          <Row
            key={id}
            line
            title={<span className={styles.endpoint} data-lines="2">{`${method} ${endpoint}`}</span>}
            sub={[ageOf(createdAt), retries]}
            side={tag}
            testId={`queued-${id}`}
          />
        )
      })}
    </>
  )
}
