/*
 * Shows past sales under filters and summary tiles, grouped by day and then by shop. One
 * `HistoryState`, made by the main component, is handed to the filters, the tiles and the list:
 * the filters change it, and the others, being observers, draw what it then holds. Scrolling is
 * reported to it too. A sale to focus on takes its own path: it is fetched by id and opened over
 * the list, whatever the filters say.
 */
import { observer } from 'mobx-react-lite'
import { type ReactNode, useEffect, useRef, useState } from 'react'
import { saleStatusLabel } from '#classic/kit/sales/saleStatusLabel.ts'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { kitTexts } from '#classic/kit/texts/index.ts'
import type { App } from '#core/App.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import type { DayRange, IsoDay } from '#core/time/businessDay.ts'
import { addDays, businessToday } from '#core/time/businessDay.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { formatShortRupees, groupRecords, type SaleFilter } from '#data/sales/periods/saleGroups.ts'
import { dailySale } from '#data/sales/sales/dailySalesCalls.ts'
import { Chip, ChoiceChips } from '#kit/controls/ChoiceChips.tsx'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { Ring } from '#kit/controls/Ring.tsx'
import { pickRange } from '#kit/dates/pickDate.ts'
import { CalendarIcon, ClockIcon, CloseIcon, DateRangeIcon, DocumentIcon, MoneyIcon, RefreshIcon } from '#kit/icons.ts'
import { LoadView, MoreButton } from '#kit/layout/LoadView.tsx'
import { PullToRefresh } from '#kit/layout/PullToRefresh.tsx'
import { CardSkeleton, SkeletonList } from '#kit/layout/Skeleton.tsx'
import { ModernEmptyState } from '#kit/layout/StateView.tsx'
import { open } from '#kit/stack/open.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { type Dates, useDates } from '#l10n/dates/dates.ts'
import { nearDay } from '#l10n/dates/dayText.ts'
import { dateTexts } from '#l10n/dates/texts/index.ts'
import { useNow, useToday } from '#l10n/dates/useNow.ts'
import { failureText } from '#l10n/failures/failureText.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { reportTexts } from '../texts/index.ts'
import { HistoryState } from './HistoryState.ts'
import styles from './history.module.css'
import { showRecordDetails } from './recordActions.tsx'
import { SaleCard } from './SaleCards.tsx'
import { salesCalendar } from './screens.ts'

/**
 * The empty status means no filter. Where it needs a name, in labels and test ids, 'all' is put in
 * its place.
 */
const STATUSES: readonly SaleFilter['status'][] = ['', 'pending', 'approved', 'rejected']

/**
 * Fetches the sale by id instead of looking it up in the list, which may not have loaded it or may
 * be filtered. Without a sale in the answer, a message is shown and the list stays as it is.
 */
async function openFocused(app: App, id: string): Promise<void> {
  // Taken before the request. Taken after it, a session that changed meanwhile would be compared
  // with itself, and the answer could open in the wrong one.
  const isSameSession = app.session.sameAsNow()
  const answer = await dailySale(app.get(ApiClient), id)
  if (!isSameSession()) return
  if (answer.data) return showRecordDetails(app, answer.data)
  const bhasha = app.get(Bhasha)
  SnackbarHelper.showInfo(failureText(bhasha, answer, bhasha.of(reportTexts).saleGone))
}

/** Past sales, to look at, approve, send back and take back. Whoever shows it brings the bar. */
export const SimpleSalesHistory = observer(function SimpleSalesHistory({
  focusRecordId = '',
}: {
  focusRecordId?: string
}) {
  const app = useApp()
  // The initializer form makes one state per mount. Built directly in the render, it would lose
  // the filters and the loaded records each time.
  const [state] = useState(() => new HistoryState(app))
  // What `start` returns becomes the effect's cleanup, so whatever it began ends when the history
  // goes away.
  useEffect(() => state.start(), [state])
  // Runs again when the id changes, so a second focused sale opens as well. An empty id opens
  // nothing.
  useEffect(() => {
    if (focusRecordId) void openFocused(app, focusRecordId)
  }, [app, focusRecordId])
  const place = useRef<HTMLDivElement>(null)
  // Reports how far the list is scrolled and how far it can go. With 2000 px of content in a 600
  // px view the second number is 1400, and the first reaches it at the bottom. The listener is
  // passive because it doesn't hold the scrolling up, and it is removed with the same function
  // that was added.
  useEffect(() => {
    const list = place.current
    const tell = () => list && state.scrolledTo(list.scrollTop, list.scrollHeight - list.clientHeight)
    list?.addEventListener('scroll', tell, { passive: true })
    return () => list?.removeEventListener('scroll', tell)
  }, [state])
  return (
    <div className={styles.history} data-look="older">
      <Filters state={state} />
      <Tiles state={state} />
      <div className={styles.place}>
        <PullToRefresh place={place} testId="history-list" onRefresh={state.load}>
          <Days state={state} />
        </PullToRefresh>
      </div>
    </div>
  )
})

/**
 * The set drops a repeated day: 5 March to 5 March is written as one date, 5 to 7 March as two
 * joined by ' - '.
 */
const rangeText = ({ date }: Dates, { from, to }: DayRange) =>
  [...new Set([from, to])].map((day) => date(day, 'dd/MM/yyyy')).join(' - ')

const Filters = observer(function Filters({ state }: { state: HistoryState }) {
  const common = useTexts(commonTexts)
  const app = useApp()
  const { dukaanein, ensureLoaded } = app.get(ShopSelectionProvider)
  // `void` keeps the promise from being returned to React, which takes an effect's result for its
  // cleanup function.
  useEffect(() => void ensureLoaded(), [ensureLoaded])
  const older = useTexts(olderTexts)
  const written = useDates()
  const { status, shopId, days } = state.filter
  // The choice for all shops comes first, under the empty id that also means no shop filter. Two
  // shops give three chips, the first with the test id `history-shop-all`.
  const shops = [['', common.all] as const, ...dukaanein].map(([value, label]) => ({
    value,
    label,
    testId: `history-shop-${value || 'all'}`,
  }))
  const kit = useTexts(kitTexts)
  const statuses = STATUSES.map((value) => ({
    value,
    label: saleStatusLabel(kit, value || 'all'),
    testId: `history-status-${value || 'all'}`,
  }))
  const pickShop = (id: string) => {
    app.platform.haptics.selection()
    state.showShop(id)
  }
  const pickDays = async () => {
    // Today comes from the server's clock, so a phone with a wrong date doesn't shift the range.
    // Going back 365 days leaves 366 days to pick from, today included.
    const today = app.get(ServerClock).today
    const chosen = await pickRange({ min: addDays(today, -365), max: today, initial: days })
    // Leaving the picker without a choice keeps the days as they were. Clearing them is a separate
    // button, shown only while days are set.
    if (chosen) state.showDays(chosen)
  }
  return (
    <>
      <ChoiceChips scroll look="outlined" items={shops} value={shopId} onPick={pickShop} label={common.shop} />
      <div className={styles.filters}>
        <ChoiceChips scroll items={statuses} value={status} onPick={state.showStatus} label={older.status} />
        <Chip
          look="outlined"
          label={days ? rangeText(written, days) : older.date}
          selected={days !== undefined}
          mark={<CalendarIcon />}
          testId="history-days"
          onTap={pickDays}
        />
        {days && (
          <IconButton
            label={older.clearDates}
            icon={<CloseIcon width={22} />}
            testId="history-days-clear"
            onTap={() => state.showDays(undefined)}
          />
        )}
      </div>
    </>
  )
})

const Tiles = observer(function Tiles({ state }: { state: HistoryState }) {
  const t = useTexts(reportTexts)
  const app = useApp()
  const { haptics } = app.platform
  const { value, isLoading, readAt } = state.counts
  // Read through a hook, so the tiles are compared with the current day and yesterday's numbers
  // give way to dashes.
  const day = useToday()
  // After midnight they are yesterday's.
  const today = value && readAt && businessToday(app.get(ServerClock).at(readAt)) === day ? value : undefined
  // The calendar opens for the shop that is filtered here, or with an empty id when none is.
  const openCalendar = () => {
    haptics.light()
    return open(salesCalendar, { shopId: state.filter.shopId })
  }
  // Sheets and revenue show a dash unless the counts were read today, while a real 0 is shown as a
  // number. The number to approve isn't tied to the day. Its ring turns only while there are no
  // counts at all, so a later refresh leaves the old number standing.
  return (
    <div className={styles.tiles}>
      <Tile icon={<DocumentIcon />} label={t.sheetsToday} value={today?.totalSales ?? '—'} testId="history-today" />
      <Tile
        icon={<MoneyIcon />}
        label={t.revenue}
        value={today?.totalAmount === undefined ? '—' : formatShortRupees(today.totalAmount)}
        testId="history-revenue"
      />
      <Tile
        icon={<ClockIcon />}
        label={t.toApprove}
        value={!value && isLoading ? <Ring size={20} /> : (state.pendingCount ?? '—')}
        testId="history-pending"
      />
      <IconButton
        label={t.calendar}
        icon={<DateRangeIcon width={26} />}
        tone="var(--accent)"
        testId="history-calendar"
        onTap={openCalendar}
      />
    </div>
  )
})

interface TileProps {
  icon: ReactNode
  label: string
  value: ReactNode
  testId: string
}

/**
 * The value may be a number, a text or a ring, which is why it is typed as a node.
 */
const Tile = ({ icon, label, value, testId }: TileProps) => (
  <p className={styles.tile}>
    <span>
      {icon}
      {label}
    </span>
    <b data-testid={testId}>{value}</b>
  </p>
)

/**
 * Draws the list in whichever condition the load is in: waiting, failed, empty or filled. The
 * button for further records stands below it in all of them, and decides by the paging flags it is
 * given.
 */
const Days = observer(function Days({ state }: { state: HistoryState }) {
  const t = useTexts(reportTexts)
  const older = useTexts(olderTexts)
  const common = useTexts(commonTexts)
  const now = useNow()
  const written = useDates()
  const dates = useTexts(dateTexts)
  // Near days get a word of their own. For the others `nearDay` yields nothing, and the full date
  // is written.
  const dayText = (day: IsoDay) => nearDay(dates, day, businessToday(now)) ?? written.date(day, 'd MMMM yyyy')
  const kit = useTexts(kitTexts)
  const { dukaanein } = useApp().get(ShopSelectionProvider)
  const { status, shopId, days } = state.filter
  // Names of the filters that are on; whatever is empty falls out. With only a status chosen one
  // name is left, so the empty view shows it and offers to clear the filters. With none left it
  // shows a general hint and no such button.
  const filters = [
    dukaanein.get(shopId),
    status && saleStatusLabel(kit, status),
    days && rangeText(written, days),
  ].filter(Boolean)
  const empty = (
    <ModernEmptyState
      icon={<DocumentIcon width={48} />}
      title={t.noSheets}
      text={filters.join(' · ') || t.noSheetsHint}
      action={{ label: common.refresh, icon: <RefreshIcon />, testId: 'history-refresh', onTap: state.load }}
      {...(filters.length > 0 && {
        action2: { label: older.clearFilters, testId: 'history-clear', onTap: state.showAll },
      })}
    />
  )
  const waiting = (
    <>
      <p className={styles.waiting}>{t.loadingRecords}</p>
      <SkeletonList row={<CardSkeleton height={130} />} />
    </>
  )
  // Each group is keyed by the shop of its first record, so a group must not be empty and a shop
  // may appear only once within a day.
  return (
    <div className={styles.days}>
      <LoadView of={state} skeleton={waiting} empty={empty} failed={t.salesNotLoaded} retry={common.retry}>
        {(records) =>
          groupRecords(records, now).map(({ day, groups }) => (
            <section key={day} className={styles.day}>
              <h2>{dayText(day).toUpperCase()}</h2>
              {groups.map((records) => (
                <SaleCard
                  key={records[0]!.shopId}
                  records={records}
                  label={dayText(day)}
                  isWhole={state.isWhole(day)}
                />
              ))}
            </section>
          ))
        }
      </LoadView>
      <MoreButton
        of={moreOf(state)}
        label={older.loadMore}
        retry={common.retry}
        testId="history-more"
        retryTestId="history-more-retry"
      />
    </div>
  )
})

/**
 * Joins the list's paging flags with the state's own `loadMore`. It is called while `Days`
 * renders, so the flags read here are observed there. `loadMore` is taken off the state as a bare
 * function and must stay bound to it.
 */
const moreOf = ({ list, loadMore }: HistoryState) => ({
  isLoading: list.isLoading,
  hasMore: list.hasMore,
  isLoadingMore: list.isLoadingMore,
  hasMoreFailed: list.hasMoreFailed,
  loadMore,
})
