import { observer } from 'mobx-react-lite'
import { type ReactNode, useEffect, useState } from 'react'
import { SaleDecisions } from '#classic/data/sales/sales/SaleDecisions.ts'
import { creatorOf, formatShortRupees } from '#classic/data/sales/sales/saleGroups.ts'
import {
  type Bottles,
  bands,
  countBeerAndSpirits,
  monthCells,
  type SalesSum,
} from '#classic/data/sales/sales/salesMonth.ts'
import { type SaleDecision, showSaleDetails } from '#classic/features/sales/sale-details/screens.ts'
import { askSure } from '#classic/kit/forms/askSure.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { formatRupees } from '#core/money/rupees.ts'
import { businessToday, type IsoDay } from '#core/time/businessDay.ts'
import { formatDate } from '#core/time/dateText.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import type { DailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import { Button } from '#kit/controls/Button.tsx'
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
import { statusLook } from '#kit/theme/statusLook.ts'
import { useNow } from '#l10n/dates/useNow.ts'
import { useApp } from '#l10n/useApp.ts'
import { CalendarState } from './CalendarState.ts'
import styles from './calendar.module.css'

const WEEKDAYS = ['Sun', 'Mon', 'Tue', 'Wed', 'Thu', 'Fri', 'Sat']

export default observer(function SalesCalendarModal({ shopId }: ScreenProps<{ shopId: string }>) {
  const app = useApp()
  const { haptics } = app.platform
  const [state] = useState(() => new CalendarState(app, shopId))
  useEffect(() => state.start(), [state])
  const move = (months: number) => {
    haptics.light()
    state.move(months)
  }
  const pickShop = (id: string) => {
    haptics.selection()
    state.chooseShop(id)
  }
  const waiting = (
    <p className={styles.waiting}>
      <Ring size={24} />
      Loading calendar...
    </p>
  )
  const shops = [...state.shops].map(([value, label]) => ({ value, label, testId: `calendar-shop-${value}` }))
  return (
    <div className={styles.calendar} data-testid="sales-calendar">
      <SheetHead title="Sales Calendar" />
      <div className={styles.month}>
        <IconButton
          label="Previous month"
          icon={<BackIcon width={28} height={28} aria-hidden="true" />}
          tone="var(--accent)"
          testId="calendar-before"
          onTap={() => move(-1)}
        />
        <h3 data-testid="calendar-month">{formatDate(state.month, 'MMMM yyyy')}</h3>
        <IconButton
          label="Next month"
          icon={<NextIcon width={28} height={28} aria-hidden="true" />}
          tone="var(--accent)"
          testId="calendar-after"
          onTap={() => move(1)}
        />
      </div>
      {shops.length > 0 && (
        <ChoiceChips scroll look="outlined" items={shops} value={state.shopId} onPick={pickShop} label="Shop" />
      )}
      <LoadView of={state} skeleton={waiting} failed="Couldn't load this month" retry="Retry">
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

const Month = observer(function Month({ state }: { state: CalendarState }) {
  const today = businessToday(useNow())
  return (
    <div className={styles.grid}>
      {WEEKDAYS.map((name) => (
        <span key={name} className={styles.weekday}>
          {name}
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
  sum: (SalesSum & Bottles) | undefined
  isToday: boolean
  isChosen: boolean
  onTap: () => unknown
}

function Cell({ day, sum, isToday, isChosen, onTap }: CellProps) {
  const [beer, spirits] = sum ? bands(sum) : [0, 0]
  const dots = (['approved', 'pending', 'rejected'] as const).map(
    (status) => [status, sum?.[status].count ?? 0] as const,
  )
  return (
    <Tap
      className={styles.cell}
      data-reach
      data-today={isToday || undefined}
      aria-pressed={isChosen}
      aria-label={formatDate(day, 'd MMMM')}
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
                    style={{ background: statusLook('calendar', status).ink }}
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

function Summary({ sum }: { sum: SalesSum }) {
  const tiles = [
    ['Total', MoneyIcon, 'var(--navy)', sum.total],
    ['Pending', ClockIcon, 'var(--orange-deep)', sum.pending.amount],
    ['Approved', CheckCircleIcon, 'var(--green-deep)', sum.approved.amount],
    ['Rejected', CancelledIcon, 'var(--red-deep)', sum.rejected.amount],
  ] as const
  return (
    <section className={styles.box}>
      <h3>Monthly Summary</h3>
      <div className={styles.tiles}>
        {tiles.map(([label, Icon, tone, rupees]) => (
          <p key={label} style={{ color: tone }}>
            <Icon width={20} height={20} aria-hidden="true" />
            <span>{label}</span>
            <b data-testid={`calendar-${label.toLowerCase()}`}>{formatShortRupees(rupees)}</b>
          </p>
        ))}
      </div>
    </section>
  )
}

const Day = ({ day, records }: { day: IsoDay; records: readonly DailySalesRecord[] }) => (
  <section className={styles.box} data-testid="calendar-day">
    <h3>
      {formatDate(day, 'EEEE, MMM d')}
      <Tag label={`${records.length} records`} />
    </h3>
    {records.map((record) => (
      <RecordCard key={record.id} record={record} />
    ))}
    {records.length === 0 && (
      <p className={styles.waiting}>
        <DocumentIcon width={40} height={40} aria-hidden="true" />
        No sales records for this date
      </p>
    )}
  </section>
)

const about = (record: DailySalesRecord) =>
  `sale of ${formatRupees(record.totalSales)} from ${record.shopName || 'Shop'}?`

const confirmApprove = async (record: DailySalesRecord) => {
  const isDone = await askSure({
    title: 'Approve Sale',
    text: `Approve ${about(record)}`,
    yes: 'Approve',
    no: 'Cancel',
    accent: 'var(--green-deep)',
    save: (saving, _reason, app) => app.get(SaleDecisions).approve(saving, record),
    testId: 'calendar-decision',
  })
  tell(isDone && 'approved')
}

const confirmReject = async (record: DailySalesRecord) => {
  const isDone = await askSure({
    title: 'Reject Sale',
    text: `Reject ${about(record)}`,
    reason: { label: 'Rejection Reason', hint: 'Enter reason for rejection', lines: 2 },
    yes: 'Reject',
    no: 'Cancel',
    danger: true,
    save: (saving, reason, app) => app.get(SaleDecisions).sendBack(saving, record.id, reason),
    testId: 'calendar-decision',
  })
  tell(isDone && 'rejected')
}

function tell(end: SaleDecision | undefined) {
  if (end === 'approved') SnackbarHelper.showSuccess('Sale approved successfully', 4000)
  if (end === 'rejected') SnackbarHelper.showError('Sale rejected', 4000)
}

const RecordCard = observer(function RecordCard({ record }: { record: DailySalesRecord }) {
  const { status, id } = record
  const { may } = useApp().get(AuthProvider)
  const mayDecide = status === 'pending' && may('approveSales')
  const { beer, spirits } = countBeerAndSpirits([record])
  const { icon: Icon } = statusLook('calendar', status === 'approved' || status === 'rejected' ? status : 'pending')
  const tone =
    status === 'approved' ? 'var(--green-deep)' : status === 'rejected' ? 'var(--red-deep)' : 'var(--orange-deep)'
  return (
    <article className={styles.record} data-testid={`calendar-sale-${id}`}>
      <div className={styles.line}>
        <span className={styles.shop}>
          <b>{record.shopName || 'Shop'}</b>
          <span className={styles.kinds}>
            {beer > 0 && <i className={styles.beerChip}>BEER</i>}
            {spirits > 0 && <i className={styles.spiritsChip}>SPIRITS</i>}
          </span>
        </span>
        <Tag icon={<Icon aria-hidden="true" />} ink={tone} fill="var(--container-low)" label={status.toUpperCase()} />
      </div>
      <div className={styles.line}>
        <strong>{formatRupees(record.totalSales)}</strong>
        <span className={styles.soft}>by {creatorOf(record) || 'Unknown'}</span>
      </div>
      {mayDecide && (
        <SideBySide min={110}>
          <Decision icon={<CheckIcon />} label="Approve" id={id} onTap={() => confirmApprove(record)} />
          <Decision icon={<CloseIcon />} label="Reject" id={id} danger onTap={() => confirmReject(record)} />
        </SideBySide>
      )}
      <Button
        look="older"
        kind="text"
        label="View Details →"
        testId={`calendar-details-${id}`}
        onTap={async () => tell(await showSaleDetails(record, mayDecide))}
      />
    </article>
  )
})

interface DecisionProps {
  icon: ReactNode
  label: string
  id: string
  danger?: boolean
  onTap: () => unknown
}

const Decision = ({ icon, id, ...props }: DecisionProps) => (
  <Button
    {...props}
    look="older"
    kind="outlined"
    haptic="medium"
    accent="var(--green-deep)"
    icon={<span aria-hidden="true">{icon}</span>}
    testId={`calendar-${props.label.toLowerCase()}-${id}`}
  />
)
