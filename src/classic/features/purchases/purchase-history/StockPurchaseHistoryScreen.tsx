/*
 * Lists earlier purchases, narrowed by shop, status and days. The screen holds these three choices
 * and builds one paged list from them; the chips, the date button and the status sheet only report
 * what was picked. That list feeds the cards, the pull to refresh and the scroll position, which
 * outlives the screen in `HistoryPlace`. A card whose purchase was cancelled asks the same list to
 * load again.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useRef, useState } from 'react'
import { boughtTexts } from '#classic/kit/goods/texts/index.ts'
import { Page } from '#classic/kit/layout/Page.tsx'
import { showSheet } from '#classic/kit/stack/showSheet.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import type { DayRange, IsoDay } from '#core/time/businessDay.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { purchaseStatuses, type StockPurchase, type StockPurchaseStatus } from '#data/stock/purchases/StockPurchase.ts'
import { type PurchaseList, StockPurchaseProvider } from '#data/stock/purchases/StockPurchaseProvider.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { ChoiceChips } from '#kit/controls/ChoiceChips.tsx'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { pickRange } from '#kit/dates/pickDate.ts'
import { CloseIcon, DateRangeIcon, FilterIcon, HistoryIcon, RefreshIcon } from '#kit/icons.ts'
import { LoadView, MoreButton } from '#kit/layout/LoadView.tsx'
import { PullToRefresh } from '#kit/layout/PullToRefresh.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { CardSkeleton, SkeletonList } from '#kit/layout/Skeleton.tsx'
import { ModernEmptyState } from '#kit/layout/StateView.tsx'
import { useLoad } from '#kit/layout/useLoad.ts'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { type Dates, useDates } from '#l10n/dates/dates.ts'
import type { TextsOf } from '#l10n/texts.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { HistoryCard } from './HistoryCard.tsx'
import { HistoryPlace } from './HistoryPlace.ts'
import styles from './purchaseHistory.module.css'
import { historyTexts } from './texts/index.ts'

/**
 * The empty string stands for all statuses, so that the chips always have a value to mark. It
 * never goes into the request.
 */
type Status = StockPurchaseStatus | ''

const YEARS_BACK = 3

/** What was bought, with what has become of it. */
export default observer(function StockPurchaseHistoryScreen({
  shopId: given,
  close,
}: ScreenProps<{ shopId?: string }>) {
  const app = useApp()
  const t = useTexts(historyTexts)
  const { all, shop } = useTexts(commonTexts)
  const selection = app.get(ShopSelectionProvider)
  // `void` keeps the promise from being returned: React would take whatever an effect returns for
  // its cleanup.
  useEffect(() => void selection.ensureLoaded(), [selection])
  // Until he chooses one, it is the shop he works in; "All" is all of them.
  const [chosenShop, chooseShop] = useState<string | undefined>(given)
  // `??` and not `||`, since '' is a real choice here. If he works in shop "a" and picks "All",
  // `chosenShop` is '' and stays ''. Only undefined falls through to "a", and without a selected
  // shop to ''.
  const shopId = chosenShop ?? selection.selectedShop?.id ?? ''
  const [status, chooseStatus] = useState<Status>('')
  const [days, chooseDays] = useState<DayRange>()
  const provider = app.get(StockPurchaseProvider)
  // An empty status becomes undefined, and days that aren't set spread into nothing. The second
  // list names everything the request reads; a new filter belongs in both.
  const list = useLoad(
    () => provider.purchaseHistory({ shopId, status: status || undefined, ...days }),
    [provider, shopId, status, days],
  )
  const place = useKeptPlace(list)
  // The chosen one is given up by another tap.
  const pickStatus = (value: Status) => chooseStatus(value === status ? '' : value)
  // The sheet's element is built once, with the status as it is at this tap. Later renders of the
  // screen don't reach its props.
  const filter = async () => {
    await showSheet((done) => <StatusFilter status={status} onPick={pickStatus} onDone={done} />)
  }
  // The value '' of the first chip is the same '' that `shopId` falls back to, so "All" is marked
  // when no shop is known.
  const shops = [
    { value: '', label: all, testId: 'history-shop-all' },
    ...selection.shops.map(({ id, name }) => ({ value: id, label: name, testId: `history-shop-${id}` })),
  ]
  return (
    <Page
      ownScroll
      testId="purchase-history"
      title={t.title}
      backTestId="history-back"
      onBack={close}
      actions={<IconButton label={t.filter} icon={<FilterIcon width={24} />} testId="history-filter" onTap={filter} />}
    >
      <div className={styles.filters}>
        <ChoiceChips scroll label={shop} items={shops} value={shopId} onPick={chooseShop} />
        <StatusChips scroll value={status} onPick={pickStatus} />
        <Days days={days} onPick={chooseDays} />
      </div>
      <PullToRefresh place={place} onRefresh={list.load} testId="history-list">
        <Purchases of={list} none={nothingFound(t, status, days)} />
      </PullToRefresh>
    </Page>
  )
})

/** Goes back to where the list was left, once its first page is there. */
function useKeptPlace(list: PurchaseList) {
  const kept = useApp().get(HistoryPlace)
  const place = useRef<HTMLDivElement>(null)
  // An empty answer counts as there, too; only undefined means that nothing has come yet.
  const isThere = list.pages.value !== undefined
  const isRestored = useRef(false)
  useEffect(() => {
    const element = place.current
    // Before the first page there is only the skeleton. Listening then could overwrite the kept
    // offset with the scroll position of a list that is still too short.
    if (!element || !isThere) return
    // Only once per opening of the screen. When another filter brings a new list, `isThere` may
    // turn false and true again, and the effect runs anew; the old offset would then throw him
    // into the middle of other purchases.
    if (!isRestored.current) element.scrollTop = kept.offset
    isRestored.current = true
    const keep = () => {
      kept.offset = element.scrollTop
    }
    element.addEventListener('scroll', keep, { passive: true })
    // Takes the listener away when the page of cards goes or the screen closes. The offset stays
    // in `HistoryPlace`, which belongs to the app and not to this component.
    return () => element.removeEventListener('scroll', keep)
  }, [kept, isThere])
  return place
}

interface ChipsProps {
  value: Status
  onPick: (value: Status) => void
  scroll?: boolean
}

/**
 * Used in the filter row and in the sheet, so both offer the same statuses in the same order, with
 * "all" first.
 */
function StatusChips(props: ChipsProps) {
  const older = useTexts(olderTexts)
  const { all } = useTexts(commonTexts)
  // `as const` keeps '' a literal, so that the values fit `Status` and not just any string.
  const items = ['' as const, ...purchaseStatuses].map((value) => ({
    value,
    label: value ? older[value] : all,
    testId: `history-status-${value || 'all'}`,
  }))
  return <ChoiceChips label={older.status} items={items} {...props} />
}

/**
 * The status outranks the days: with "pending" and a range, the text of `no_pending` is said and
 * the dates go unmentioned. Every status needs a text under its own `no_` key.
 */
function nothingFound(t: TextsOf<typeof historyTexts>, status: Status, days: DayRange | undefined): string {
  if (status) return t[`no_${status}`]
  return days ? t.noneInDates : t.noneYet
}

interface PurchasesProps {
  of: PurchaseList
  /** Said when there are none. */
  none: string
}

/**
 * An observer of its own, so that it follows the pages of the list it is given. Refreshing from
 * the empty state and reloading after a cancelled purchase are both `list.load`.
 */
const Purchases = observer(function Purchases({ of: list, none }: PurchasesProps) {
  const t = useTexts(historyTexts)
  const { historyNotLoaded } = useTexts(boughtTexts)
  const { refresh } = useTexts(commonTexts)
  const { loadMore } = useTexts(olderTexts)
  const empty = (
    <ModernEmptyState
      icon={<HistoryIcon width={48} />}
      title={t.none}
      text={none}
      action={{ label: refresh, icon: <RefreshIcon />, onTap: list.load }}
    />
  )
  const loading = <SkeletonList count={5} row={<CardSkeleton height={120} />} />
  return (
    <div className={styles.cards}>
      <LoadView
        of={list.pages}
        skeleton={loading}
        empty={empty}
        failed={historyNotLoaded}
        retry={refresh}
        failedTestId="history-failed"
        retryTestId="history-refresh"
      >
        {(all: readonly StockPurchase[]) =>
          all.map((purchase) => <HistoryCard key={purchase.id} purchase={purchase} onCancelled={list.load} />)
        }
      </LoadView>
      <MoreButton isEager of={list.pages} label={loadMore} testId="history-more" />
    </div>
  )
})

/** With the year as soon as one of them lies in another one. */
function rangeText(date: Dates['date'], { from, to }: DayRange, today: IsoDay): string {
  // An ISO day begins with its four-digit year, so cutting off four characters is enough. From
  // 2025-12-30 to 2026-01-02, seen in 2026, the first day fails the test and both are written with
  // their year.
  const isThisYear = [from, to].every((day) => day.slice(0, 4) === today.slice(0, 4))
  // The set folds a range of a single day into one: from and to 2026-02-04 give "04 Feb" and no
  // dash.
  return [...new Set([from, to])].map((day) => date(day, isThisYear ? 'dd MMM' : 'dd MMM yyyy')).join(' – ')
}

function Days({ days, onPick }: { days: DayRange | undefined; onPick: (days: DayRange | undefined) => void }) {
  const t = useTexts(historyTexts)
  const { clearDates } = useTexts(olderTexts)
  const { date } = useDates()
  const clock = useApp().get(ServerClock)
  const pick = async () => {
    // Read at the tap and not at rendering, so a screen left open overnight still offers the
    // current day.
    const max = clock.today
    // Goes back to the first of January, not to the same day three years ago: with a `max` of
    // 2026-05-20, `min` is 2023-01-01.
    const min = `${Number(max.slice(0, 4)) - YEARS_BACK}-01-01` as IsoDay
    const picked = await pickRange({ min, max, initial: days })
    // Leaving the picker without a range changes nothing. Clearing is a separate button, which
    // passes undefined.
    if (picked) onPick(picked)
  }
  return (
    <div className={styles.days}>
      <CustomButton
        kind="outlined"
        minHeight={44}
        icon={<DateRangeIcon />}
        label={days ? rangeText(date, days, clock.today) : t.anyDate}
        testId="history-days"
        onTap={pick}
      />
      {days && (
        <IconButton
          label={clearDates}
          icon={<CloseIcon width={22} />}
          testId="history-days-clear"
          onTap={() => onPick(undefined)}
        />
      )}
    </div>
  )
}

interface FilterProps {
  status: Status
  onPick: (status: Status) => void
  onDone: () => void
}

function StatusFilter({ status, onPick, onDone }: FilterProps) {
  const t = useTexts(historyTexts)
  const older = useTexts(olderTexts)
  // A copy for the sheet itself, as its `status` prop keeps the value from when it was opened.
  // Without it, the marked chip wouldn't move.
  const [chosen, choose] = useState(status)
  const pick = (value: Status) => {
    choose(value === chosen ? '' : value)
    onPick(value)
  }
  return (
    <div className={styles.sheet}>
      <SheetHead title={older.status} />
      <StatusChips value={chosen} onPick={pick} />
      <CustomButton label={t.applyFilter} testId="history-apply" onTap={onDone} />
    </div>
  )
}
