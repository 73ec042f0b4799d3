/*
 * Shows a month of one shop's sales as a calendar, with a summary below it and, after a tap on a
 * day, that day's sheets. One `CalendarState` feeds it all: arrows, chips and cells change that
 * state, and the observers draw again. Sheets can be approved, rejected or opened from the day's
 * list, and `tell` reports the outcome in a snackbar. The figures follow through the state, which
 * loads again when the revision of the sales changes, so nothing is patched here.
 */
import { observer } from 'mobx-react-lite'
import { type ReactNode, useEffect, useRef, useState } from 'react'
import { type SaleDecision, showSaleDetails } from '#classic/features/sales/sale-details/screens.ts'
import { askSure } from '#classic/kit/forms/askSure.tsx'
import { saleStatusLabel } from '#classic/kit/sales/saleStatusLabel.ts'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { kitTexts } from '#classic/kit/texts/index.ts'
import type { App } from '#core/App.ts'
import { formatRupees } from '#core/money/rupees.ts'
import { addDays, type IsoDay } from '#core/time/businessDay.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { formatShortRupees } from '#data/sales/periods/saleGroups.ts'
import { type Bottles, bands, countBeerAndSpirits, monthCells, type SalesSum } from '#data/sales/periods/salesMonth.ts'
import type { DailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import { SaleDecisions } from '#data/sales/sales/SaleDecisions.ts'
import { creatorOf, hasAllItems, mayDecideOn } from '#data/sales/sales/sheetRules.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { ChoiceChips } from '#kit/controls/ChoiceChips.tsx'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { Ring } from '#kit/controls/Ring.tsx'
import { Tag } from '#kit/controls/Tag.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import {
  BackIcon,
  CancelledIcon,
  CheckCircleIcon,
  CheckIcon,
  ClockIcon,
  CloseIcon,
  DocumentIcon,
  MoneyIcon,
  NextIcon,
} from '#kit/icons.ts'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { SideBySide } from '#kit/layout/SideBySide.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import shared from '#kit/theme/shared.module.css'
import { statusLook } from '#kit/theme/statusLook.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useDates } from '#l10n/dates/dates.ts'
import { useToday } from '#l10n/dates/useNow.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { reportTexts } from '../texts/index.ts'
import { CalendarState } from './CalendarState.ts'
import styles from './calendar.module.css'
import { askToApprove } from './recordActions.tsx'

/** Any Sunday, and the six days after it. */
const WEEK = Array.from({ length: 7 }, (_, day) => addDays('2026-03-01', day))

export default observer(function SalesCalendarModal({ shopId }: ScreenProps<{ shopId: string }>) {
  const t = useTexts(reportTexts)
  const common = useTexts(commonTexts)
  const app = useApp()
  const { haptics } = app.platform
  const { date } = useDates()
  // Made once, on the first render. A later change of the `shopId` prop wouldn't reach it; from
  // then on the shop is changed through `chooseShop`.
  const [state] = useState(() => new CalendarState(app, shopId))
  // `start` returns the function that ends the reaction and the load, and React calls it when the
  // screen goes.
  useEffect(() => state.start(), [state])
  // Takes -1 or 1 from the arrows. The state drops the chosen day along with the month, so the
  // list of the day closes too.
  const move = (months: number) => {
    haptics.light()
    state.move(months)
  }
  const pickShop = (id: string) => {
    haptics.selection()
    state.chooseShop(id)
  }
  // Stands in for grid and summary while there is nothing to show for the month.
  const waiting = (
    <p className={styles.waiting}>
      <Ring size={24} />
      {t.loadingCalendar}
    </p>
  )
  // Includes shops met in months seen before, so the chips stay while the next month loads.
  const shops = [...state.shops].map(([value, label]) => ({ value, label, testId: `calendar-shop-${value}` }))
  // Month and shops stand outside `LoadView`, so one can move on or change the shop while a month
  // is loading or has failed. A chosen day without sales isn't in `days`: it gets an empty list,
  // and `Day` then says that there is none.
  return (
    <div className={styles.calendar} data-testid="sales-calendar">
      <SheetHead title={t.calendar} />
      <div className={styles.month}>
        <IconButton
          label={t.previousMonth}
          icon={<BackIcon width={28} />}
          tone="var(--accent)"
          testId="calendar-before"
          onTap={() => move(-1)}
        />
        <h3 data-testid="calendar-month">{date(state.month, 'MMMM yyyy')}</h3>
        <IconButton
          label={t.nextMonth}
          icon={<NextIcon width={28} />}
          tone="var(--accent)"
          testId="calendar-after"
          onTap={() => move(1)}
        />
      </div>
      {shops.length > 0 && (
        <ChoiceChips scroll look="outlined" items={shops} value={state.shopId} onPick={pickShop} label={common.shop} />
      )}
      <LoadView of={state} skeleton={waiting} failed={t.monthNotLoaded} retry={common.retry}>
        {() => (
          <>
            <Month state={state} />
            <Summary sum={state.sum} />
            {state.day && <Day day={state.day} records={state.days.get(state.day)?.records ?? []} />}
          </>
        )}
      </LoadView>
    </div>
  )
})

/**
 * `WEEK` starts on a Sunday, and the cells have to start on the same weekday, or the days would
 * stand under wrong names. A month that begins on a Wednesday therefore needs three empty places
 * before its first day.
 */
const Month = observer(function Month({ state }: { state: CalendarState }) {
  const today = useToday()
  const { date } = useDates()
  return (
    <div className={styles.grid}>
      {WEEK.map((day) => (
        <span key={day} className={styles.weekday}>
          {date(day, 'EEE')}
        </span>
      ))}
      {monthCells(state.month).map((day, at) =>
        day ? (
          <Cell
            key={day}
            day={day}
            sum={state.days.get(day)}
            isToday={day === today}
            isChosen={day === state.day}
            onTap={() => state.chooseDay(day)}
          />
        ) : (
          // biome-ignore lint/suspicious/noArrayIndexKey: an empty place is nothing else
          <span key={at} />
        ),
      )}
    </div>
  )
})

interface CellProps {
  day: IsoDay
  /**
   * Undefined on a day without an entry in `days`: the cell then shows its number alone.
   */
  sum: (SalesSum & Bottles) | undefined
  isToday: boolean
  isChosen: boolean
  onTap: () => unknown
}

function Cell({ day, sum, isToday, isChosen, onTap }: CellProps) {
  const { date } = useDates()
  // The two figures become `flexGrow`, so it is their ratio that sets the widths: 3 and 1 give
  // three quarters and one quarter. A zero leaves its band out, and the other fills the row.
  const [beer, spirits] = sum ? bands(sum) : [0, 0]
  // The literal names let the status index the sum. A count of 0 draws nothing, 1 a bare dot, and
  // 3 a dot with the number in it.
  const dots = (['approved', 'pending', 'rejected'] as const).map(
    (status) => [status, sum?.[status].count ?? 0] as const,
  )
  // The number of the day is cut from its text: "2026-03-05" gives "05" and, as a number, 5. A
  // total of 0 isn't written, though the dots may still stand there.
  return (
    <Tap
      className={styles.cell}
      data-reach
      data-today={isToday || undefined}
      aria-pressed={isChosen}
      aria-label={date(day, 'd MMMM')}
      haptic="selection"
      testId={`calendar-${day}`}
      onTap={onTap}
    >
      <span className={styles.bands} aria-hidden="true">
        {beer > 0 && <i className={styles.beer} style={{ flexGrow: beer }} />}
        {spirits > 0 && <i className={styles.spirits} style={{ flexGrow: spirits }} />}
      </span>
      <span className={styles.figures}>
        <b>{Number(day.slice(8))}</b>
        {sum && (
          <span className={styles.dots}>
            {dots.map(
              ([status, count]) =>
                count > 0 && (
                  <i
                    key={status}
                    data-many={count > 1 || undefined}
                    style={{ background: statusLook('reports', status).ink }}
                  >
                    {count > 1 && count}
                  </i>
                ),
            )}
          </span>
        )}
        {sum && sum.total > 0 && <small>{formatShortRupees(sum.total)}</small>}
      </span>
    </Tap>
  )
}

/**
 * Gets the sum of the whole month for the chosen shop; tapping a day doesn't change it.
 */
function Summary({ sum }: { sum: SalesSum }) {
  const t = useTexts(reportTexts)
  const older = useTexts(olderTexts)
  // The first entry is the key and ends the test id, so it must stay unique. The total is taken as
  // it was summed, not added up from the other tiles.
  const tiles = [
    ['total', older.total, MoneyIcon, 'var(--navy)', sum.total],
    ['pending', older.pending, ClockIcon, 'var(--orange-deep)', sum.pending.amount],
    ['approved', older.approved, CheckCircleIcon, 'var(--green-deep)', sum.approved.amount],
    ['rejected', t.rejected, CancelledIcon, 'var(--red-deep)', sum.rejected.amount],
  ] as const
  return (
    <section className={styles.box}>
      <h3>{t.monthlySummary}</h3>
      <div className={styles.tiles}>
        {tiles.map(([id, label, Icon, tone, rupees]) => (
          <p key={id} style={{ color: tone }}>
            <Icon width={20} />
            <span>{label}</span>
            <b data-testid={`calendar-${id}`}>{formatShortRupees(rupees)}</b>
          </p>
        ))}
      </div>
    </section>
  )
}

/**
 * Without a key of its own it stays mounted when another day is tapped and just gets new props.
 * That is why the effect has to list `day`: with an empty list it would scroll for the first tap
 * alone. `nearest` moves the page as little as needed, and not at all if the section is already in
 * view.
 */
const Day = ({ day, records }: { day: IsoDay; records: readonly DailySalesRecord[] }) => {
  const t = useTexts(reportTexts)
  const { date } = useDates()
  const place = useRef<HTMLElement>(null)
  // `void`: newer browsers answer with a promise, and React would call it as the effect's end.
  // biome-ignore lint/correctness/useExhaustiveDependencies: each day that is tapped stands below the screen's edge
  useEffect(() => void place.current?.scrollIntoView({ block: 'nearest' }), [day])
  return (
    <section ref={place} className={styles.box} data-testid="calendar-day">
      <h3>
        {date(day, 'EEEE, MMM d')}
        <Tag label={t.records(records.length)} />
      </h3>
      {records.map((record) => (
        <RecordCard key={record.id} record={record} />
      ))}
      {records.length === 0 && (
        <p className={styles.waiting}>
          <DocumentIcon width={40} />
          {t.noneOnDate}
        </p>
      )}
    </section>
  )
}

const confirmApprove = async (app: App, record: DailySalesRecord) => {
  // Runs after a tap, outside of any render, where hooks can't be called: so the texts come from
  // `Bhasha` and not from `useTexts`.
  const t = app.get(Bhasha).of(reportTexts)
  const { shop } = app.get(Bhasha).of(commonTexts)
  const text = t.askApprove(formatRupees(record.totalSales), record.shopName || shop)
  // The answer is handed on as it is. Undefined means that nothing was decided, and `tell` stays
  // silent.
  tell(app, await askToApprove(app, record, { title: t.approveSale, text, testId: 'calendar-decision' }))
}

/**
 * Unlike an approval it asks for a reason, which is saved with the rejection.
 */
const confirmReject = async (app: App, record: DailySalesRecord) => {
  const t = app.get(Bhasha).of(reportTexts)
  const common = app.get(Bhasha).of(commonTexts)
  const isDone = await askSure({
    title: t.rejectSale,
    text: t.askReject(formatRupees(record.totalSales), record.shopName || common.shop),
    reason: { label: t.rejectionReason, hint: t.enterRejectionReason, lines: 2 },
    yes: t.reject,
    danger: true,
    // `app` is the one that the dialog hands in and hides the outer one. The record is named by
    // its id, with the reason that was typed.
    save: (saving, reason, app) => app.get(SaleDecisions).sendBack(saving, record.id, reason),
    testId: 'calendar-decision',
  })
  // Becomes "rejected" after a saved rejection; a dialog that was left passes its empty answer
  // through.
  tell(app, isDone && 'rejected')
}

/**
 * Shared by both dialogs and by the details, which may end with a decision as well. An undefined
 * end matches neither case, so no message appears.
 */
function tell(app: App, end: SaleDecision | undefined) {
  const t = app.get(Bhasha).of(reportTexts)
  if (end === 'approved') SnackbarHelper.showSuccess(t.saleApproved, 4000)
  // The red kind of message, though the call went well: it tells of a rejection, not of a failure.
  if (end === 'rejected') SnackbarHelper.showError(t.saleRejected, 4000)
}

/**
 * A sheet in the list of the day. The kinds of drink are named only when all its items are here,
 * since a part of them could hide one kind. The details get the same `mayDecide` as the two
 * buttons, and whatever is decided there comes back to `tell`.
 */
const RecordCard = observer(function RecordCard({ record }: { record: DailySalesRecord }) {
  const common = useTexts(commonTexts)
  const t = useTexts(reportTexts)
  const older = useTexts(olderTexts)
  const kit = useTexts(kitTexts)
  const { status, id } = record
  const app = useApp()
  // Depends on the role and on the record itself, so two sheets of one day may differ. Without a
  // user the role is undefined.
  const mayDecide = mayDecideOn(app.get(AuthProvider).user?.role, record)
  // Its first rows may all be of one kind.
  const isWhole = hasAllItems(record)
  // The counter takes a list, so the single record is wrapped in one.
  const { beer, spirits } = countBeerAndSpirits([record])
  // The same look as the dots in the grid, so a status has one colour in both places.
  const { icon: Icon, ink } = statusLook('reports', status)
  return (
    <article className={styles.record} data-testid={`calendar-sale-${id}`}>
      <div className={styles.line}>
        <span className={styles.shop}>
          <b>{record.shopName || common.shop}</b>
          <span className={styles.kinds}>
            {isWhole && beer > 0 && <i className={styles.beerChip}>{t.beer}</i>}
            {isWhole && spirits > 0 && <i className={styles.spiritsChip}>{t.spirits}</i>}
          </span>
        </span>
        <Tag icon={<Icon />} ink={ink} fill="var(--container-low)" label={saleStatusLabel(kit, status).toUpperCase()} />
      </div>
      <div className={styles.line}>
        <strong>{formatRupees(record.totalSales)}</strong>
        <span className={shared.soft12}>{t.by(creatorOf(record) || older.unknown)}</span>
      </div>
      {mayDecide && (
        <SideBySide min={110} keepsWords>
          <Decision
            icon={<CheckIcon />}
            act="approve"
            label={older.approve}
            id={id}
            onTap={() => confirmApprove(app, record)}
          />
          <Decision
            icon={<CloseIcon />}
            act="reject"
            label={t.reject}
            id={id}
            danger
            onTap={() => confirmReject(app, record)}
          />
        </SideBySide>
      )}
      <CustomButton
        kind="text"
        label={t.viewDetails}
        testId={`calendar-details-${id}`}
        onTap={async () => tell(app, await showSaleDetails(record, mayDecide))}
      />
    </article>
  )
})

interface DecisionProps {
  /**
   * Used for the test id alone; what a tap does is up to `onTap`.
   */
  act: 'approve' | 'reject'
  icon: ReactNode
  label: string
  id: string
  danger?: boolean
  onTap: () => unknown
}

/**
 * `act` and `id` are taken out because they serve the test id and aren't meant for the button. The
 * remaining props are spread first, so the fixed ones after them can't be overruled by a caller.
 */
const Decision = ({ act, icon, id, ...props }: DecisionProps) => (
  <CustomButton
    {...props}
    kind="outlined"
    haptic="medium"
    accent="var(--green-deep)"
    icon={<span aria-hidden="true">{icon}</span>}
    testId={`calendar-${act}-${id}`}
  />
)
