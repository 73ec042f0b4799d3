/*
 * Tells the history of a sale sheet as a column of events: sent, approved or sent back, and sent
 * again. SaleStory decides from the record which events apply and who is named, and Event draws
 * each in the same row. The order on screen is fixed by the code and isn't sorted by time.
 */
import type { ReactNode } from 'react'
import { IconBox } from '#classic/kit/layout/IconBox.tsx'
import { Section } from '#classic/kit/layout/Section.tsx'
import type { DailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import { creatorOf } from '#data/sales/sales/sheetRules.ts'
import { Tag } from '#kit/controls/Tag.tsx'
import { CancelledIcon, CheckCircleIcon, PersonIcon, SyncIcon } from '#kit/icons.ts'
import { Row } from '#kit/layout/Row.tsx'
import { useDates } from '#l10n/dates/dates.ts'
import { useNow } from '#l10n/dates/useNow.ts'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './saleDetails.module.css'
import { saleDetailsTexts } from './texts/index.ts'

/** Who has done what to the sheet. */
export function SaleStory({ record }: { record: DailySalesRecord }) {
  const t = useTexts(saleDetailsTexts)
  // An approval is shown only when the approver's name is known, whereas a rejection is shown even
  // without one, under the word for manager. The reason depends on the status too, so one left on
  // a sheet that is no longer rejected stays hidden.
  const { status, approvedByName, approvedAt, rejectionReason, resubmitCount } = record
  // Without a creator the first event is left out. The name also stands in when a resubmitted
  // sheet doesn't say who sent it again, before the text for unknown is used.
  const creator = creatorOf(record)
  // The resubmission doesn't depend on the status. Its badge counts the first sending as well: a
  // resubmitCount of 1 reads as attempt 2.
  return (
    <Section title={t.aboutSheet}>
      <div className={styles.card}>
        {creator && (
          <Event icon={<PersonIcon />} tone="var(--navy)" label={t.sentBy} who={creator} at={record.createdAt} />
        )}
        {status === 'approved' && approvedByName && (
          <Event
            icon={<CheckCircleIcon />}
            tone="var(--green-deep)"
            label={t.approvedBy}
            who={approvedByName}
            at={approvedAt}
          />
        )}
        {status === 'rejected' && (
          <Event
            icon={<CancelledIcon />}
            tone="var(--red-deep)"
            label={t.sentBackBy}
            who={record.rejectedByName || t.manager}
            at={record.rejectedAt}
          />
        )}
        {status === 'rejected' && rejectionReason && (
          <p className={styles.reason} data-testid="sale-details-reason">
            <b>{t.reason}</b> {rejectionReason}
          </p>
        )}
        {resubmitCount > 0 && (
          <Event
            icon={<SyncIcon />}
            tone="var(--amber-deep)"
            label={t.sentAgainBy}
            who={record.resubmittedByName || creator || t.unknown}
            at={record.resubmittedAt}
            badge={t.attempt(resubmitCount + 1)}
          />
        )}
      </div>
    </Section>
  )
}

interface EventProps {
  icon: ReactNode
  tone: string
  label: string
  who: string
  /**
   * Has to be passed even when it is undefined, so a caller can't forget it. The row then simply
   * shows no age.
   */
  at: Date | undefined
  badge?: string
}

function Event({ icon, tone, label, who, at, badge }: EventProps) {
  // The age is measured against this moment, not against one that age would pick for itself.
  const now = useNow()
  const { age } = useDates()
  return (
    <Row
      inCard
      lead={<IconBox icon={icon} tone={tone} />}
      title={who}
      sub={label}
      side={
        <span className={styles.age}>
          {badge && <Tag tone="warn" label={badge} />}
          {at && age(at, 'long', { now })}
        </span>
      }
    />
  )
}
