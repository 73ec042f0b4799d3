import { useContext, useState } from 'react'
import { ServerClock } from '#core/server/ServerClock.ts'
import { businessToday, type IsoDay } from '#core/time/businessDay.ts'
import { type V2BikriKhidki, type V2BikriRange, windowOf } from '#data/sales/periods/V2BikriRange.ts'
import { dateControlTexts } from '#kit/dates/texts/index.ts'
import { formatDayMonth, formatDayMonthYear, monthName } from '#l10n/dates/dayText.ts'
import { dateTexts } from '#l10n/dates/texts/index.ts'
import { useNow, useToday } from '#l10n/dates/useNow.ts'
import type { TextArea } from '#l10n/texts.ts'
import { given, TextsContext, useApp } from '#l10n/useApp.ts'
import { workTexts } from '#l10n/work/texts/index.ts'

/** `Bhasha` in a class; views have `usePeriodLabel`. */
interface Speaker {
  of<T>(area: TextArea<T>): T
}

/** "Yesterday · 14 January", "January 2026 · 1 – 15", "2 January – 8 January". */
export function periodLabel(t: Speaker, range: V2BikriRange, now: Date): string {
  const common = t.of(workTexts)
  const days = windowOf(range, now)
  const name = periodName(t, range)
  if (!days) return name ?? ''
  const { from, to } = days
  const dates =
    range.kind === 'mahina'
      ? common.dashPair(dateOf(from), dateOf(to))
      : from === to
        ? dayIn(t, from, days, now)
        : common.dashPair(dayIn(t, from, days, now), dayIn(t, to, days, now))
  return name ? common.dotPair(name, dates) : dates
}

/** Chosen days have none. */
function periodName(t: Speaker, { kind, from = '' as IsoDay }: V2BikriRange): string | undefined {
  const names = t.of(dateTexts)
  const [year, month] = from.split('-').map(Number)
  switch (kind) {
    case 'aaj':
      return names.today
    case 'kal':
      return names.yesterday
    case 'parson':
      return names.dayBeforeYesterday
    case 'saatDin':
      return names.lastSevenDays
    case 'mahina':
      return `${monthName(names, month!)} ${year}`
    case 'saal':
      return t.of(dateControlTexts).yearOf(year!)
    case 'sab':
      return t.of(dateControlTexts).allHistory
    default:
      return undefined
  }
}

const dateOf = (day: IsoDay) => `${Number(day.slice(8))}`

/** With the year as soon as one end lies in another one. */
function dayIn(t: Speaker, day: IsoDay, { from, to }: V2BikriKhidki, now: Date): string {
  const year = businessToday(now).slice(0, 4)
  const isThisYear = from.startsWith(year) && to.startsWith(year)
  return isThisYear ? formatDayMonth(t.of(dateTexts), day) : formatDayMonthYear(t.of(dateTexts), day)
}

export function usePeriodLabel(): (range: V2BikriRange) => string {
  const texts = given(useContext(TextsContext))
  const clock = useApp().get(ServerClock)
  useNow()
  // A tap asks for it together with the days, perhaps long after the view was drawn.
  return (range) => periodLabel(texts, range, clock.now())
}

/** How a page calls the days whose figures it keeps. */
export interface KeptPeriod {
  readonly label: string
  /** The same by their dates alone: "today" is another day tomorrow, and these figures stay. */
  readonly dates: string
}

export function useKeptPeriodLabel({ label, dates }: KeptPeriod): string {
  const today = useToday()
  const [openedOn] = useState(today)
  return today === openedOn ? label : dates
}
