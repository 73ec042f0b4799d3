/*
 * Lists the first sheets of a report as rows with status, date, amount and a pin where a place is
 * known. RecentSales cuts the list and gives each row its tap, which passes the listed record to
 * openSaleRecord; RecordRow only draws.
 */
import { IconBox } from '#classic/kit/layout/IconBox.tsx'
import { saleStatusLabel } from '#classic/kit/sales/saleStatusLabel.ts'
import { kitTexts } from '#classic/kit/texts/index.ts'
import { formatRupees } from '#core/money/rupees.ts'
import type { DailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import { Tag } from '#kit/controls/Tag.tsx'
import { LocationIcon, TickedLinesIcon } from '#kit/icons.ts'
import { Amount } from '#kit/layout/Amount.tsx'
import { Row } from '#kit/layout/Row.tsx'
import { statusLook } from '#kit/theme/statusLook.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { useDates } from '#l10n/dates/dates.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { reportTexts } from '../texts/index.ts'
import { ReportSection } from './ReportSection.tsx'
import { openSaleRecord } from './SaleRecordSheet.tsx'
import styles from './salesReport.module.css'

/**
 * The list is cut, not sorted, so the records must arrive newest first. Of 14 records, the first
 * 10 show.
 */
const SHOWN = 10

interface Props {
  records: readonly DailySalesRecord[]
  /** Whether each says of which shop it is. */
  hasShop: boolean
}

/** The newest sheets, whether they count or not. */
export function RecentSales({ records, hasShop }: Props) {
  const t = useTexts(reportTexts)
  const app = useApp()
  // A record with an empty id takes its position as its key, since several empty ids would clash.
  return (
    <ReportSection icon={<TickedLinesIcon />} title={t.recentSheets}>
      {records.slice(0, SHOWN).map((record, at) => (
        <RecordRow key={record.id || at} record={record} hasShop={hasShop} onTap={() => openSaleRecord(app, record)} />
      ))}
    </ReportSection>
  )
}

interface RecordRowProps {
  record: DailySalesRecord
  hasShop: boolean
  onTap: () => unknown
}

/**
 * The title counts totalItems, or the item lines when that is 0. Under it, date and shop are
 * joined after empty parts are dropped, so a record without a shop name leaves no dangling dot.
 */
function RecordRow({ record, hasShop, onTap }: RecordRowProps) {
  const t = useTexts(reportTexts)
  const older = useTexts(olderTexts)
  const kit = useTexts(kitTexts)
  const { status, totalItems, items, recordDate, shopName, latitude, longitude } = record
  const { date } = useDates()
  // The colours and the icon come from status, while the label on the tag comes from statusText.
  const { ink, fill, icon: Icon } = statusLook('reports', status)
  // Compared with undefined because 0 is a valid latitude or longitude, and a plain truth test
  // would hide the pin there.
  const hasPlace = latitude !== undefined && longitude !== undefined
  return (
    <Row
      line
      lead={<IconBox icon={<Icon width={20} />} tone={ink} fill={fill} />}
      title={older.items(totalItems || items.length)}
      sub={
        <>
          {[date(recordDate, 'dd MMM yyyy'), hasShop && shopName].filter(Boolean).join(' · ')}
          {hasPlace && <LocationIcon className={styles.pin} width={14} role="img" aria-label={t.hasLocation} />}
        </>
      }
      side={
        <Amount text={formatRupees(record.totalSales)}>
          <Tag label={saleStatusLabel(kit, record.statusText).toUpperCase()} ink={ink} fill={fill} />
        </Amount>
      }
      testId={`report-sheet-${record.id}`}
      onTap={onTap}
    />
  )
}
