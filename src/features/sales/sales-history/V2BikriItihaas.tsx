/*
 * Shows a shop's sale sheets for some days as cards, with a heading for each new day. One load
 * feeds both the list and the button for more, so further pages join the same records. The view
 * belongs to the session in which it was opened, and shows nothing once that has changed.
 */
import { observer } from 'mobx-react-lite'
import { Fragment, useState } from 'react'
import type { DailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import { salesHistory } from '#data/sales/sales/salesHistory.ts'
import { salesTexts } from '#data/sales/sales/texts/index.ts'
import { LoadView, MoreButton } from '#kit/layout/LoadView.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { CardSkeleton, SkeletonList } from '#kit/layout/Skeleton.tsx'
import { useLoad } from '#kit/layout/useLoad.ts'
import { V2ParchaCard } from '#kit/sales/V2ParchaCard.tsx'
import { useKeptPeriodLabel } from '#kit/sales-period/periodLabel.ts'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { formatDayLabel } from '#l10n/dates/dayText.ts'
import { dateTexts } from '#l10n/dates/texts/index.ts'
import { useToday } from '#l10n/dates/useNow.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import type { SalesHistoryInput } from './screens.ts'
import styles from './V2BikriItihaas.module.css'

/** Sheets to look at, under the days on which they were sold. */
export default observer(function V2BikriItihaas({
  shopId,
  shopName,
  window,
  ...period
}: ScreenProps<SalesHistoryInput>) {
  const label = useKeptPeriodLabel(period)
  const app = useApp()
  // The session is remembered at the first render. Asked for anew at each render, it would always
  // match itself.
  const [isSameSession] = useState(() => app.session.sameAsNow())
  const history = useLoad((app) => salesHistory(app, { shopId, window }), [shopId, window])
  const t = useTexts(salesTexts)
  // Shared by the list and the button for more, so both offer the same way to try again.
  const retry = { retry: t.salesSheetsRetry, retryTestId: 'v2-bikri-itihaas-dobara' }
  // Stands after all hooks, since React needs the same hooks in each render. Records of the
  // earlier session thus vanish at once.
  if (!isSameSession()) return null
  return (
    <div className={styles.list} data-testid="v2-bikri-itihaas">
      <SheetHead title={shopName} />
      <p className={styles.label} data-testid="v2-bikri-itihaas-label">
        {label}
      </p>
      <LoadView
        of={history}
        skeleton={<SkeletonList row={<CardSkeleton height={150} />} />}
        empty={
          <p className={styles.empty} data-testid="v2-bikri-itihaas-khaali">
            {t.noSheetsInPeriod}
          </p>
        }
        {...retry}
      >
        {(records) => <Sheets records={records} />}
      </LoadView>
      <MoreButton of={history} label={t.showMore} testId="v2-bikri-itihaas-aur" {...retry} />
    </div>
  )
})

/**
 * Puts the heading of a day above its first sheet, by comparing each record with the one before
 * it. Dates 15, 15, 14 give headings above the first and the third. This needs the records of a
 * day to stand together, or its heading would come twice.
 */
function Sheets({ records }: { records: readonly DailySalesRecord[] }) {
  const dates = useTexts(dateTexts)
  const today = useToday()
  // The first record has none before it, so it gets a heading. A record without an id takes its
  // position as key, as several empty keys would clash.
  return records.map((record, at) => (
    <Fragment key={record.id || at}>
      {record.recordDate !== records[at - 1]?.recordDate && (
        <h3 data-testid={`v2-bikri-itihaas-din-${record.recordDate}`}>
          {formatDayLabel(dates, record.recordDate, today)}
        </h3>
      )}
      <V2ParchaCard record={record} />
    </Fragment>
  ))
}
