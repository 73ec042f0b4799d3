import { countOf } from '#classic/core/text/countOf.ts'
import { formatAge } from '#classic/core/time/elapsed.ts'
import type { StockSetupRecord } from '#classic/data/stock/stock/StockSetupRecord.ts'
import { formatWholeRupees } from '#core/money/rupees.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { Tag } from '#kit/controls/Tag.tsx'
import { ClockIcon, HourglassIcon } from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { Row } from '#kit/layout/Row.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { showSheet } from '#kit/stack/showSheet.ts'
import { useNow } from '#l10n/dates/useNow.ts'
import styles from './steps.module.css'

const titleOf = ({ categoryName, size }: StockSetupRecord) =>
  [categoryName || 'Stock', size].filter(Boolean).join(' · ')
const ageOf = ({ createdAt }: StockSetupRecord, now: Date) =>
  createdAt ? formatAge(createdAt, 'short', { now, justNow: 'just now', older: 'weeks' }) : ''

interface Props {
  records: readonly StockSetupRecord[]
  /** That one stands out. */
  highlightSize?: string
}

/** What was sent before, and waits for a manager. */
export function PendingSubmissions({ records, highlightSize }: Props) {
  const now = useNow()
  if (records.length === 0) return null
  return (
    <section className={styles.pending} data-testid="ai-stock-pending">
      <h2>
        <HourglassIcon width={18} height={18} aria-hidden="true" />
        {records.length === 1 ? 'Your pending submission' : `Your pending submissions (${records.length})`}
      </h2>
      <ul data-many={records.length > 1 || undefined}>
        {records.map((record) => {
          const { id, totalItems, totalQuantity, totalValue, createdByName, size } = record
          const value = totalValue > 0 ? ` · ${formatWholeRupees(totalValue)}` : ''
          return (
            <li key={id}>
              <Card
                look="older"
                pad={12}
                line={highlightSize && size === highlightSize ? 'var(--orange)' : undefined}
                testId="ai-stock-pending-record"
                onTap={() => showDetails(record, now)}
              >
                <Row
                  inCard
                  chevron
                  title={titleOf(record)}
                  side={<Tag tone="warn" icon={<ClockIcon aria-hidden="true" />} label="Pending" />}
                  sub={[
                    `${countOf(totalItems, 'item')} · ${totalQuantity} btl${value}`,
                    `Submitted ${ageOf(record, now)} by ${createdByName || 'you'} · awaiting approval`,
                  ]}
                />
              </Card>
            </li>
          )
        })}
      </ul>
    </section>
  )
}

const showDetails = (record: StockSetupRecord, now: Date) =>
  showSheet(
    (close) => {
      const { totalItems, totalQuantity, totalValue, createdByName } = record
      return (
        <div className={styles.step}>
          <SheetHead title={titleOf(record)} />
          <p>
            {countOf(totalItems, 'item')} · {totalQuantity} bottles
          </p>
          {totalValue > 0 && <p>{formatWholeRupees(totalValue)} total value</p>}
          <p>
            Submitted {ageOf(record, now)}
            {createdByName && ` by ${createdByName}`}
          </p>
          <b>Awaiting manager approval</b>
          <p className={styles.soft}>
            A manager or admin needs to review and approve this submission before the stock opens.
          </p>
          <CustomButton label="Got it" onTap={() => close()} />
        </div>
      )
    },
    { look: 'older' },
  )
