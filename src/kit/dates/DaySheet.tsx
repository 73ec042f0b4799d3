/*
 * Lets people choose a day or a range from one calendar and hands the answer to close. The
 * calendar runs in range mode for both, with a single day as a range whose ends are equal. Its own
 * idea of the new range is ignored: each tapped day goes through pick, which either closes at once
 * or moves the range held here. For a range, the Done button does nothing until there is one to
 * hand over.
 */
import { useState } from 'react'
import { DayPicker } from 'react-day-picker'
import { ServerClock } from '#core/server/ServerClock.ts'
import { type DayRange, type IsoDay, phoneToday, startOfDay } from '#core/time/businessDay.ts'
import { Button } from '#kit/controls/Button.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { dateTexts } from '#l10n/dates/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { workTexts } from '#l10n/work/texts/index.ts'
import styles from './DaySheet.module.css'
import type { DayChoice } from './pickDate.ts'
import { dateControlTexts } from './texts/index.ts'
import { useDayNames } from './useDayNames.ts'

/**
 * Used only without a max: with today in 2026 the calendar ends in December 2036.
 */
const LATEST_YEARS_AHEAD = 10

/** A calendar for one day, which answers at once, or for the first and last day of a range. */
export default function DaySheet({ title, min, max, initial, isRange, close }: ScreenProps<DayChoice, DayRange>) {
  const days = useTexts(dateTexts)
  const choices = useTexts(dateControlTexts)
  const common = useTexts(commonTexts)
  const work = useTexts(workTexts)
  const name = useDayNames()
  const today = useApp().get(ServerClock).today
  const [range, setRange] = useState(initial)
  // False when the next tap begins a new range, true when it ends the one begun. It starts false
  // even with an initial range, so the first tap replaces that range.
  const [isEndNext, setEndNext] = useState(false)

  const monthName = (date: Date) => name(phoneToday(date), { month: 'long' })
  // Number drops the leading zero: '2026-01-05' becomes 5, the month's name and 2026.
  const inWords = (day: IsoDay) => `${Number(day.slice(8))} ${name(day, { month: 'long' })} ${day.slice(0, 4)}`
  const pick = (day: IsoDay) => {
    if (!isRange) return close({ from: day, to: day })
    // The first tap gives a range of one day, which Done already accepts.
    const first = isEndNext && range ? range.from : day
    // ISO days sort as text in order of time. Tapping the 10th and then the 7th makes first the
    // 10th, so the ends are swapped to 7–10.
    setRange(first <= day ? { from: first, to: day } : { from: day, to: first })
    setEndNext(!isEndNext)
  }

  // Opens at the end of the initial range, or at today.
  const start = initial?.to ?? today
  // Moved inside the bounds, or the calendar would open on a month where nothing can be chosen.
  const shown = max && start > max ? max : min && start < min ? min : start
  // Before and after leave out the day they name, so min and max themselves can be chosen.
  const outside = [...(min ? [{ before: startOfDay(min) }] : []), ...(max ? [{ after: startOfDay(max) }] : [])]
  return (
    <div className={styles.sheet}>
      <SheetHead title={title ?? (isRange ? choices.chooseDates : choices.chooseDate)} />
      <DayPicker
        mode="range"
        selected={range && { from: startOfDay(range.from), to: startOfDay(range.to) }}
        onSelect={(_, tapped) => pick(phoneToday(tapped))}
        disabled={outside}
        defaultMonth={startOfDay(shown)}
        startMonth={startOfDay(min ?? '2000-01-01')}
        endMonth={startOfDay(max ?? (`${Number(today.slice(0, 4)) + LATEST_YEARS_AHEAD}-12-31` as IsoDay))}
        today={startOfDay(today)}
        captionLayout="dropdown"
        navLayout="around"
        autoFocus
        classNames={styles}
        formatters={{
          formatMonthDropdown: monthName,
          formatWeekdayName: (date) => name(phoneToday(date), { weekday: 'short' }),
        }}
        labels={{
          labelNext: () => choices.nextMonth,
          labelPrevious: () => choices.previousMonth,
          labelMonthDropdown: () => days.month,
          labelYearDropdown: () => days.year,
          labelGrid: (date) => `${monthName(date)} ${date.getFullYear()}`,
          labelWeekday: (date) => name(phoneToday(date), { weekday: 'long' }),
          // A screen reader hears the weekday and the full date, as the button itself shows only a
          // number.
          labelDayButton: (date) => `${name(phoneToday(date), { weekday: 'long' })}, ${inWords(phoneToday(date))}`,
        }}
      />
      {isRange && (
        <>
          <p className={styles.chosen} role="status">
            {range &&
              (range.from === range.to ? inWords(range.from) : work.dashPair(inWords(range.from), inWords(range.to)))}
          </p>
          <Button label={common.done} testId="dates-done" onTap={range && (() => close(range))} />
        </>
      )}
    </div>
  )
}
