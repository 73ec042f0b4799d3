/*
 * Lists the sheets of one shop and day under a head with the shop's name, and opens the details of
 * the one that is tapped. Rows keep the order of `records` and are numbered from 1. The number of
 * sales and their sum stand in the head only for a complete group; otherwise it shows the bare
 * label.
 */
import { formatRupees } from '#core/money/rupees.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { formatClock12h } from '#core/time/clockText.ts'
import { categoryTallies, countedOf, salesTotal, shopNameOf } from '#data/sales/periods/saleGroups.ts'
import type { DailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import { creatorOf } from '#data/sales/sales/sheetRules.ts'
import { Tag } from '#kit/controls/Tag.tsx'
import { Row } from '#kit/layout/Row.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { reportTexts } from '../texts/index.ts'
import styles from './history.module.css'
import { showRecordDetails } from './recordActions.tsx'
import { SaleStatus, Tallies } from './SaleStatus.tsx'
import { useTallyWords } from './useTallyWords.ts'

interface Props {
  /**
   * Needs at least one: the head takes the shop's name from the first.
   */
  records: readonly DailySalesRecord[]
  label: string
  /**
   * False while further sheets of that day may still come. The sum and the number of sales are
   * then left out, as they could be too low.
   */
  isWhole: boolean
  close: () => void
}

/** A shop's sheets of one day. */
export function GroupSheet({ records, label, isWhole, close }: Props) {
  // A row without a creator's name says so with a text from here, and one without a time shows the
  // present time of the server clock.
  const t = useTexts(reportTexts)
  const tallyWords = useTallyWords()
  const common = useTexts(commonTexts)
  const app = useApp()
  return (
    <>
      <SheetHead
        title={shopNameOf(records[0]!, common.shop)}
        beside={isWhole && <Tag label={formatRupees(salesTotal(records))} />}
      >
        <span className={styles.soft}>{isWhole ? t.salesOn(countedOf(records).length, label) : label}</span>
      </SheetHead>
      {records.map((record, at) => (
        <Row
          key={record.id}
          line
          lead={<span className={styles.number}>{at + 1}</span>}
          title={[creatorOf(record) || t.unnamed, formatClock12h(record.createdAt ?? app.get(ServerClock).now())].join(
            ' · ',
          )}
          sub={categoryTallies(record, tallyWords).length > 0 && <Tallies of={categoryTallies(record, tallyWords)} />}
          side={
            <span className={styles.side}>
              <strong>{formatRupees(record.totalSales)}</strong>
              <SaleStatus status={record.status} />
            </span>
          }
          chevron
          testId={`history-group-sale-${record.id}`}
          onTap={() => {
            // This sheet is closed first, then the details open in its place.
            close()
            return showRecordDetails(app, record)
          }}
        />
      ))}
    </>
  )
}
