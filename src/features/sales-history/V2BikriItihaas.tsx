/*
 * Lists the sales sheets of one shop and period, page by page, with a heading wherever the day
 * changes. A history object made on opening holds the records and the state of loading; the view
 * starts the first load and then follows it. Below the records stands one thing at most: a ring
 * while loading, a retry after a failure, a button for more, or a note that there is nothing.
 */
import { observer } from 'mobx-react-lite'
import { Fragment, useEffect, useState } from 'react'
import { phoneToday } from '#core/time/businessDay.ts'
import { salesHistory } from '#data/sales/salesHistory.ts'
import { salesTexts } from '#data/sales/texts/index.ts'
import { Ring } from '#kit/controls/Ring.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { V2ParchaCard } from '#kit/sales/V2ParchaCard.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { formatDayLabel } from '#l10n/dates/dayText.ts'
import { dateTexts } from '#l10n/dates/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import type { SalesHistoryInput } from './screens.ts'
import styles from './V2BikriItihaas.module.css'

/** Sheets to look at, under the days on which they were sold. */
export default observer(function V2BikriItihaas({ shopId, shopName, label, window }: ScreenProps<SalesHistoryInput>) {
  const app = useApp()
  // Made once for each mount: another shop or period in later props would not reach it, so that
  // needs a new mount.
  const [history] = useState(() => salesHistory(app, { shopId, window }))
  const t = useTexts(salesTexts)
  const dates = useTexts(dateTexts)
  const [generation] = useState(app.session.generation)
  // `void` keeps the promise from React, which would take a returned value for a clean-up
  // function.
  useEffect(() => void history.load(), [history])
  // Headings compare each record with the one before, so sheets of a day must be neighbours: days
  // 5, 5, 4 give headings above the first and the third. Retry repeats the first load if that
  // failed, otherwise only the next page.
  const { value: records = [], isLoading, isLoadingMore, hasFailed, hasMoreFailed, hasMore, load, loadMore } = history
  // Once the session has changed, the sheets of the former one are no longer drawn. This return
  // must stay below the hooks, which have to run on every render.
  if (generation !== app.session.generation) return null
  return (
    <div className={styles.list} data-testid="v2-bikri-itihaas">
      <h2>{shopName}</h2>
      <p className={styles.label} data-testid="v2-bikri-itihaas-label">
        {label}
      </p>
      {records.map((record, at) => (
        <Fragment key={record.id || at}>
          {record.recordDate !== records[at - 1]?.recordDate && (
            <h3 data-testid={`v2-bikri-itihaas-din-${record.recordDate}`}>
              {formatDayLabel(dates, record.recordDate, phoneToday())}
            </h3>
          )}
          <V2ParchaCard record={record} />
        </Fragment>
      ))}
      {isLoading || isLoadingMore ? (
        <p className={styles.wait}>
          <Ring size={24} />
        </p>
      ) : hasFailed || hasMoreFailed ? (
        <Tap className={styles.again} testId="v2-bikri-itihaas-dobara" onTap={hasFailed ? load : loadMore}>
          {t.salesSheetsRetry}
        </Tap>
      ) : hasMore ? (
        <Tap className={styles.more} testId="v2-bikri-itihaas-aur" onTap={loadMore}>
          {t.showMore}
        </Tap>
      ) : (
        records.length === 0 && (
          <p className={styles.empty} data-testid="v2-bikri-itihaas-khaali">
            {t.noSheetsInPeriod}
          </p>
        )
      )}
    </div>
  )
})
