import type { ReactNode } from 'react'
import { formatAge } from '#classic/core/time/elapsed.ts'
import { creatorOf } from '#classic/data/sales/sales/saleGroups.ts'
import type { DailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import { Tag } from '#kit/controls/Tag.tsx'
import { CancelledIcon, CheckCircleIcon, PersonIcon, SyncIcon } from '#kit/icons.ts'
import { IconBox } from '#kit/layout/IconBox.tsx'
import { Row } from '#kit/layout/Row.tsx'
import { useNow } from '#l10n/dates/useNow.ts'
import { Section } from './Section.tsx'
import styles from './saleDetails.module.css'

/** Who has done what to the sheet. */
export function SaleStory({ record }: { record: DailySalesRecord }) {
  const { status, approvedByName, approvedAt, rejectionReason, resubmitCount } = record
  const creator = creatorOf(record)
  return (
    <Section title="पर्चे की जानकारी">
      <div className={styles.card}>
        {creator && (
          <Event icon={<PersonIcon />} tone="var(--navy)" label="किसने भेजा" who={creator} at={record.createdAt} />
        )}
        {status === 'approved' && approvedByName && (
          <Event
            icon={<CheckCircleIcon />}
            tone="var(--green-deep)"
            label="मंज़ूर किया"
            who={approvedByName}
            at={approvedAt}
          />
        )}
        {status === 'rejected' && (
          <Event
            icon={<CancelledIcon />}
            tone="var(--red-deep)"
            label="वापस भेजा"
            who={record.rejectedByName || 'मैनेजर'}
            at={record.rejectedAt}
          />
        )}
        {status === 'rejected' && rejectionReason && (
          <p className={styles.reason} data-testid="sale-details-reason">
            <b>कारण</b> {rejectionReason}
          </p>
        )}
        {resubmitCount > 0 && (
          <Event
            icon={<SyncIcon />}
            tone="var(--amber-deep)"
            label="फिर भेजा"
            who={record.resubmittedByName || creator || 'पता नहीं'}
            at={record.resubmittedAt}
            badge={`कोशिश ${resubmitCount + 1}`}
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
  at: Date | undefined
  badge?: string
}

function Event({ icon, tone, label, who, at, badge }: EventProps) {
  const now = useNow()
  return (
    <Row
      inCard
      lead={<IconBox icon={icon} tone={tone} />}
      title={who}
      sub={label}
      side={
        <span className={styles.age}>
          {badge && <Tag tone="warn" label={badge} />}
          {at && formatAge(at, 'long', { now })}
        </span>
      }
    />
  )
}
