/*
 * Draws a sideways list of days counted back from today and scrolls the chosen one to the middle.
 * The selected date is turned into a place among the list's children, and a layout effect scrolls
 * there before the browser paints. The optional "all" pill takes the first place and moves the
 * days along by one.
 */
import { useLayoutEffect, useRef } from 'react'
import { addDays, type IsoDay } from '#core/time/businessDay.ts'
import { Tap } from '#kit/controls/Tap.tsx'
import { useDayNames } from '#kit/dates/useDayNames.ts'
import { useToday } from '#l10n/dates/useNow.ts'
import type { DatePreset } from './HeroDateHeader.tsx'
import styles from './RangeStrip.module.css'

interface RangeStripProps {
  rangeLabel: DatePreset
  selectedDate: IsoDay | undefined
  onDateTapped: (day: IsoDay) => unknown
  hasData: (day: IsoDay) => boolean
  /** Today isn't among them. */
  isPast?: boolean
  /** Before the days: the whole range, which is chosen while no day is. */
  all?: { readonly label: string; readonly onTap: () => unknown }
}

/** The days of a range, today first. The picked one is kept in the middle. */
export function RangeStrip({ rangeLabel, selectedDate, onDateTapped, hasData, isPast, all }: RangeStripProps) {
  const name = useDayNames()
  const today = useToday()
  // Every label but 'Last 7 Days' gives 30 days.
  const count = rangeLabel === 'Last 7 Days' ? 7 : 30
  // Place 0 is today, or yesterday with isPast.
  const days = Array.from({ length: count }, (_, place) => addDays(today, isPast ? -place - 1 : -place))
  const list = useRef<HTMLUListElement>(null)
  const wasShown = useRef(false)
  // -1 when no day is picked or it lies outside the range; then no day is shown as pressed.
  const selected = selectedDate ? days.indexOf(selectedDate) : -1
  // The child to scroll to. With "all", no date gives 0, the day at place 2 gives 3, and a date
  // outside the range gives the last child, the oldest day. Without "all", -1 finds no child and
  // the strip stays put.
  const shown = all ? (selectedDate ? (selected < 0 ? days.length : selected + 1) : 0) : selected

  // biome-ignore lint/correctness/useExhaustiveDependencies: another range moves the strip, too
  useLayoutEffect(() => {
    const strip = list.current
    const pill = strip?.children[shown] as HTMLElement | undefined
    // The first time it jumps into place; later moves follow the scroll behaviour set in the
    // styles.
    const behavior = wasShown.current ? 'auto' : 'instant'
    wasShown.current = true
    // A pill at 600, 60 wide, in a strip of 390 gives 600 + (60 - 390) / 2 = 435, which puts both
    // middles together.
    if (strip && pill) strip.scrollTo({ left: pill.offsetLeft + (pill.offsetWidth - strip.clientWidth) / 2, behavior })
  }, [shown, rangeLabel])

  return (
    <ul ref={list} className={styles.strip}>
      {all && (
        <li className={styles.day}>
          <Tap className={styles.pill} aria-pressed={!selectedDate} testId="strip-all" onTap={all.onTap}>
            <span className={styles.number}>{all.label}</span>
          </Tap>
        </li>
      )}
      {days.map((day, place) => (
        <li key={day} className={styles.day} data-today={day === today} data-filled={hasData(day)}>
          <Tap
            className={styles.pill}
            aria-pressed={place === selected}
            testId={`strip-${day}`}
            onTap={() => onDateTapped(day)}
          >
            <span className={styles.weekday}>{name(day, { weekday: 'short' })}</span>
            <span className={styles.number}>{Number(day.slice(8))}</span>
            <span className={styles.month}>{name(day, { month: 'short' })}</span>
            <span className={styles.dot} />
          </Tap>
        </li>
      ))}
    </ul>
  )
}
