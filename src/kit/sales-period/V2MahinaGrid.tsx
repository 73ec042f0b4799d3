/*
 * Shows the twelve months of one year, with a stepper that moves to another year and a button for
 * the whole of it. The shown year is the only state kept here; the windows are worked out from it
 * and the server's clock with each drawing. A tap hands the window to `close`, and `choosePeriod`
 * gets it as the sheet's answer.
 */
import { useState } from 'react'
import { ServerClock } from '#core/server/ServerClock.ts'
import {
  FIRST_DAY,
  isSameRange,
  monthWindow,
  type V2BikriRange,
  windowOf,
  yearAndMonth,
  yearWindow,
} from '#data/sales/periods/V2BikriRange.ts'
import { Button } from '#kit/controls/Button.tsx'
import { PeriodStepper } from '#kit/controls/PeriodStepper.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { dateControlTexts } from '#kit/dates/texts/index.ts'
import { CalendarIcon } from '#kit/icons.ts'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { monthName } from '#l10n/dates/dayText.ts'
import { dateTexts } from '#l10n/dates/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import shared from '../theme/shared.module.css'
import type { ChosenNow } from './choosePeriod.ts'
import styles from './salesPeriod.module.css'

/**
 * The stepper goes back no further than the year of the first day.
 */
const FIRST_YEAR = Number(FIRST_DAY.slice(0, 4))
const MONTHS = Array.from({ length: 12 }, (_, at) => at + 1)

/** One month, or a whole year. */
export default function V2MahinaGrid({ range, close }: ScreenProps<ChosenNow, V2BikriRange>) {
  const t = useTexts(dateControlTexts)
  const dates = useTexts(dateTexts)
  const now = useApp().get(ServerClock).now()
  const [thisYear] = yearAndMonth(now)
  // Opens at the year in which the present range ends: one from 2025-12-20 to 2026-01-05 opens at
  // 2026. Without a window it is this year.
  const [year, setYear] = useState(() => Number(windowOf(range, now)?.to.slice(0, 4) ?? thisYear))
  const all = yearWindow(year, now)
  return (
    <div className={shared.stack12} data-testid="v2-bikri-mahina-sheet">
      <SheetHead title={t.otherMonthOrYear} />
      <PeriodStepper
        label={<b className={styles.year}>{year}</b>}
        testId="v2-bikri-mahina-saal"
        prevLabel={t.previousYear}
        nextLabel={t.nextYear}
        prevTestId="v2-bikri-mahina-pichhla-saal"
        nextTestId="v2-bikri-mahina-agla-saal"
        onPrev={year > FIRST_YEAR ? () => setYear(year - 1) : undefined}
        onNext={year < thisYear ? () => setYear(year + 1) : undefined}
      />
      <div className={shared.chips8}>
        {MONTHS.map((month) => {
          // A month without a window keeps its place in the grid but gets no tap handler.
          // `isSameRange` is asked only where there is a window, so such a month never looks
          // pressed.
          const period = monthWindow(year, month, now)
          return (
            <Tap
              key={month}
              className={styles.month}
              aria-pressed={period !== undefined && isSameRange(period, range)}
              testId={`v2-bikri-mahina-${month}`}
              onTap={period && (() => close(period))}
            >
              {monthName(dates, month)}
            </Tap>
          )
        })}
      </div>
      <div className={styles.all} data-selected={(all && isSameRange(all, range)) || undefined}>
        <Button
          kind="text"
          look="v2"
          icon={<CalendarIcon />}
          label={t.allOfYear(year)}
          testId="v2-bikri-mahina-poora-saal"
          onTap={all && (() => close(all))}
        />
      </div>
    </div>
  )
}
