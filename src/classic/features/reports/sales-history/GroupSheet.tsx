import { categoryTallies, creatorOf, type SaleGroup, totalOf } from '#classic/data/sales/sales/saleGroups.ts'
import { olderTexts } from '#classic/l10n/texts/index.ts'
import { formatRupees } from '#core/money/rupees.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { formatDate } from '#core/time/dateText.ts'
import { Tag } from '#kit/controls/Tag.tsx'
import { Row } from '#kit/layout/Row.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { reportTexts } from '../texts/index.ts'
import styles from './history.module.css'
import { showRecordDetails } from './recordActions.tsx'
import { SaleStatus, Tallies } from './SaleStatus.tsx'

interface Props {
  group: SaleGroup
  label: string
  close: () => void
}

/** A shop's sheets of one day. */
export function GroupSheet({ group: { shopName, records }, label, close }: Props) {
  const t = useTexts(reportTexts)
  const older = useTexts(olderTexts)
  const app = useApp()
  return (
    <>
      <SheetHead title={shopName} beside={<Tag label={formatRupees(totalOf(records))} />}>
        <span className={styles.soft}>{t.salesOn(records.length, label)}</span>
      </SheetHead>
      {records.map((record, at) => (
        <Row
          key={record.id}
          line
          lead={<span className={styles.number}>{at + 1}</span>}
          title={[
            creatorOf(record) || older.unknown,
            formatDate(record.createdAt ?? app.get(ServerClock).now(), 'h:mm a'),
          ].join(' · ')}
          sub={categoryTallies(record).length > 0 && <Tallies of={categoryTallies(record)} />}
          side={
            <span className={styles.side}>
              <strong>{formatRupees(record.totalSales)}</strong>
              <SaleStatus status={record.status} />
            </span>
          }
          chevron
          testId={`history-group-sale-${record.id}`}
          onTap={() => {
            close()
            return showRecordDetails(app, record)
          }}
        />
      ))}
    </>
  )
}
