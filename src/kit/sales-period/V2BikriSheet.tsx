/*
 * Offers the periods of sales and closes with the answer to the tap. That is either a finished
 * period or one of the words 'mahinaChuno', 'din' and 'range', which leave the actual month or
 * dates still to be chosen. The present time on the server's clock gives the months and years on
 * offer, and the `range` handed in decides which entry is marked. The sheet keeps no state of its
 * own.
 */
import { ServerClock } from '#core/server/ServerClock.ts'
import {
  isSameRange,
  monthWindow,
  type V2BikriRange,
  yearAndMonth,
  yearWindow,
} from '#data/sales/periods/V2BikriRange.ts'
import { Chip } from '#kit/controls/ChoiceChips.tsx'
import { dateControlTexts } from '#kit/dates/texts/index.ts'
import { CalendarIcon, CheckIcon, DateRangeIcon } from '#kit/icons.ts'
import { Row } from '#kit/layout/Row.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { dateTexts } from '#l10n/dates/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import shared from '../theme/shared.module.css'
import type { ChosenNow, PeriodAnswer } from './choosePeriod.ts'
import { usePeriodLabel } from './periodLabel.ts'
import styles from './salesPeriod.module.css'

/**
 * Each pair is a kind and the end of its test id; they differ only for 'saatDin', whose id is
 * 'saat'. `as const` keeps the kinds literal, so that `{ kind }` fits a `V2BikriRange`.
 */
const near = [
  ['aaj', 'aaj'],
  ['kal', 'kal'],
  ['parson', 'parson'],
  ['saatDin', 'saat'],
] as const

export default function V2BikriSheet({ range, close }: ScreenProps<ChosenNow, PeriodAnswer>) {
  const t = useTexts(dateControlTexts)
  const dates = useTexts(dateTexts)
  const labelOf = usePeriodLabel()
  // Read once for each drawing and used for all four windows below, so that they agree on the
  // month and year even if midnight passes meanwhile.
  const now = useApp().get(ServerClock).now()
  const [year, month] = yearAndMonth(now)
  // In January `month - 1` is no month of the same year, so the second entry relies on
  // `monthWindow` to turn it into the December before.
  const months: readonly [id: string, label: string, period: V2BikriRange][] = [
    ['is-mahina', t.thisMonth, monthWindow(year, month, now)!],
    ['pichhla-mahina', dates.lastMonth, monthWindow(year, month - 1, now)!],
    ['is-saal', t.thisYear, yearWindow(year, now)!],
    ['pichhla-saal', t.lastYear, yearWindow(year - 1, now)!],
  ]
  // True for a month or year that none of the four chips stands for; the chip after them then
  // bears its name and the mark. In January 2026, November 2025 is such a month, while December
  // 2025 has a chip of its own.
  const isOther =
    (range.kind === 'mahina' || range.kind === 'saal') && !months.some(([, , period]) => isSameRange(period, range))
  // Comparing the kind is enough for these rows, because the periods they offer consist of a kind
  // and nothing else. The chips need `isSameRange`, since this month and last month are both of
  // kind 'mahina'.
  const option = (period: V2BikriRange, id: string) => {
    const selected = period.kind === range.kind
    return (
      <Row
        key={id}
        look="v2"
        title={<span className={styles.option}>{labelOf(period)}</span>}
        selected={selected}
        trail={selected && <CheckIcon width={22} />}
        testId={`v2-bikri-${id}`}
        onTap={() => close(period)}
      />
    )
  }
  // The marks are shared out by kind: the near days, 'saatDin' and 'sab' mark a row, a month or
  // year marks one of the chips in the group, and 'din' and 'range' mark their own chip whatever
  // dates they hold.
  return (
    <div className={shared.stack12} data-testid="v2-bikri-sheet">
      <SheetHead title={t.showSalesFor} />
      <div className={styles.rows}>{near.map(([kind, id]) => option({ kind }, id))}</div>
      <div className={styles.group}>
        {months.map(([id, label, period]) => (
          <Chip
            key={id}
            look="v2"
            label={label}
            title={labelOf(period)}
            selected={isSameRange(period, range)}
            testId={`v2-bikri-${id}`}
            onTap={() => close(period)}
          />
        ))}
        <Chip
          look="v2"
          label={isOther ? labelOf(range) : t.otherMonthOrYear}
          selected={isOther}
          testId="v2-bikri-mahina-chuno"
          onTap={() => close('mahinaChuno')}
        />
      </div>
      <div className={styles.pair}>
        <Chip
          look="form"
          mark={<CalendarIcon />}
          label={t.chooseDate}
          selected={range.kind === 'din'}
          testId="v2-bikri-din"
          onTap={() => close('din')}
        />
        <Chip
          look="form"
          mark={<DateRangeIcon />}
          label={t.chooseDates}
          selected={range.kind === 'range'}
          testId="v2-bikri-range"
          onTap={() => close('range')}
        />
      </div>
      <div className={styles.last}>
        <div className={styles.rows}>{option({ kind: 'sab' }, 'sab')}</div>
      </div>
    </div>
  )
}
