import { observer } from 'mobx-react-lite'
import { type ReactNode, useEffect, useRef, useState } from 'react'
import { dayLabel, formatShortRupees, groupRecords, type SaleFilter } from '#classic/data/sales/sales/saleGroups.ts'
import { hindiStatusLabel } from '#classic/kit/sales/hindiStatusLabel.ts'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import type { App } from '#core/App.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { addDays, businessToday } from '#core/time/businessDay.ts'
import { formatDate } from '#core/time/dateText.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { dailySale } from '#data/sales/sales/dailySalesCalls.ts'
import { Chip, ChoiceChips } from '#kit/controls/ChoiceChips.tsx'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { Ring } from '#kit/controls/Ring.tsx'
import { pickRange } from '#kit/dates/pickDate.ts'
import { CalendarIcon, ClockIcon, DateRangeIcon, DocumentIcon, MoneyIcon, RefreshIcon } from '#kit/icons.ts'
import { LoadView, MoreButton } from '#kit/layout/LoadView.tsx'
import { PullToRefresh } from '#kit/layout/PullToRefresh.tsx'
import { CardSkeleton, SkeletonList } from '#kit/layout/Skeleton.tsx'
import { ModernEmptyState } from '#kit/layout/StateView.tsx'
import { open } from '#kit/stack/open.tsx'
import { useNow, useToday } from '#l10n/dates/useNow.ts'
import { useApp } from '#l10n/useApp.ts'
import { HistoryState } from './HistoryState.ts'
import styles from './history.module.css'
import { showRecordDetails } from './recordActions.tsx'
import { SaleCard } from './SaleCards.tsx'
import { salesCalendar } from './screens.ts'

const STATUSES = (['', 'pending', 'approved', 'rejected'] as const).map((value: SaleFilter['status']) => ({
  value,
  label: hindiStatusLabel(value || 'all'),
  testId: `history-status-${value || 'all'}`,
}))

async function openFocused(app: App, id: string): Promise<void> {
  const isSameSession = app.session.sameAsNow()
  const { data, message } = await dailySale(app.get(ApiClient), id)
  if (!isSameSession()) return
  if (data) await showRecordDetails(app, data)
  else SnackbarHelper.showInfo(message || 'Ye sale record ab nahi mila')
}

/** Past sales, to look at, approve, send back and take back. Whoever shows it brings the bar. */
export const SimpleSalesHistory = observer(function SimpleSalesHistory({
  focusRecordId = '',
}: {
  focusRecordId?: string
}) {
  const app = useApp()
  const [state] = useState(() => new HistoryState(app))
  useEffect(() => state.start(), [state])
  useEffect(() => {
    if (focusRecordId) void openFocused(app, focusRecordId)
  }, [app, focusRecordId])
  const place = useRef<HTMLDivElement>(null)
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

const Filters = observer(function Filters({ state }: { state: HistoryState }) {
  const app = useApp()
  const { dukaanein, ensureLoaded } = app.get(ShopSelectionProvider)
  useEffect(() => void ensureLoaded(), [ensureLoaded])
  const { status, shopId, days } = state.filter
  const shops = [['', 'All'] as const, ...dukaanein].map(([value, label]) => ({
    value,
    label,
    testId: `history-shop-${value || 'all'}`,
  }))
  const pickShop = (id: string) => {
    app.platform.haptics.selection()
    state.showShop(id)
  }
  const pickDays = async () => {
    const today = businessToday(app.get(ServerClock).now())
    const chosen = await pickRange({ min: addDays(today, -365), max: today, initial: days })
    if (chosen) state.showDays(chosen)
  }
  const text = days && [days.from, days.to].map((day) => formatDate(day, 'dd/MM/yyyy')).join(' - ')
  return (
    <>
      <ChoiceChips scroll look="outlined" items={shops} value={shopId} onPick={pickShop} label="Shop" />
      <div className={styles.filters}>
        <ChoiceChips scroll items={STATUSES} value={status} onPick={state.showStatus} label="Status" />
        <Chip
          look="outlined"
          label={text ?? 'Date'}
          selected={days !== undefined}
          mark={<CalendarIcon aria-hidden="true" />}
          testId="history-days"
          onTap={pickDays}
        />
      </div>
    </>
  )
})

const Tiles = observer(function Tiles({ state }: { state: HistoryState }) {
  const app = useApp()
  const { haptics } = app.platform
  const { value, isLoading, readAt } = state.counts
  const day = useToday()
  // After midnight they are yesterday's.
  const today = value && readAt && businessToday(app.get(ServerClock).at(readAt)) === day ? value : undefined
  const openCalendar = () => {
    haptics.light()
    return open(salesCalendar, { shopId: state.filter.shopId })
  }
  return (
    <div className={styles.tiles}>
      <Tile icon={<DocumentIcon />} label="Today" value={today ? today.totalSales : '—'} testId="history-today" />
      <Tile
        icon={<MoneyIcon />}
        label="Revenue"
        value={today ? formatShortRupees(today.totalAmount) : '—'}
        testId="history-revenue"
      />
      <Tile
        icon={<ClockIcon />}
        label="मंज़ूरी बाक़ी"
        value={!value && isLoading ? <Ring size={20} /> : (state.pendingCount ?? '—')}
        testId="history-pending"
      />
      <IconButton
        label="Sales Calendar"
        icon={<DateRangeIcon width={26} height={26} aria-hidden="true" />}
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

const Tile = ({ icon, label, value, testId }: TileProps) => (
  <p className={styles.tile}>
    <span>
      {icon}
      {label}
    </span>
    <b data-testid={testId}>{value}</b>
  </p>
)

const Days = observer(function Days({ state }: { state: HistoryState }) {
  const now = useNow()
  const empty = (
    <ModernEmptyState
      icon={<DocumentIcon width={48} height={48} />}
      title="कोई पर्चा नहीं मिला"
      text="Try adjusting your filters or pull down to refresh."
      action={{ label: 'Refresh', icon: <RefreshIcon />, testId: 'history-refresh', onTap: state.load }}
    />
  )
  const waiting = (
    <>
      <p className={styles.waiting}>Loading records...</p>
      <SkeletonList row={<CardSkeleton height={130} />} />
    </>
  )
  return (
    <div className={styles.days}>
      <LoadView of={state} skeleton={waiting} empty={empty}>
        {(records) =>
          groupRecords(records, now).map(({ day, groups }) => (
            <section key={day} className={styles.day}>
              <h2>{dayLabel(day, now).toUpperCase()}</h2>
              {groups.map((group) => (
                <SaleCard key={group.records[0]!.shopId} group={group} label={dayLabel(day, now)} />
              ))}
            </section>
          ))
        }
      </LoadView>
      <MoreButton of={moreOf(state)} label="Load more" testId="history-more" retryTestId="history-more-retry" />
    </div>
  )
})

const moreOf = ({ list, loadMore }: HistoryState) => ({
  isLoading: list.isLoading,
  hasMore: list.hasMore,
  isLoadingMore: list.isLoadingMore,
  hasMoreFailed: list.hasMoreFailed,
  loadMore,
})
