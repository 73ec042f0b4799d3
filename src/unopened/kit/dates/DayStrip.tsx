/*
 * Lets somebody pick a day from a strip of five, and leap back to today when the strip doesn't
 * reach it. It keeps no choice of its own: a tap calls onSelect, and the strip moves once the
 * caller passes the new selected day. The last day shown is worked out first, and the others are
 * counted back from it.
 */
import { addDays, daysBetween, type IsoDay } from '#core/time/businessDay.ts'
import { Tap } from '#kit/controls/Tap.tsx'
import { NextIcon } from '#kit/icons.ts'
import { useToday } from '#l10n/dates/useNow.ts'
import { DayChip } from './DayChip.tsx'
import styles from './DayStrip.module.css'

interface DayStripProps {
  /**
   * Must not lie after today, or it may fall outside the strip.
   */
  selected: IsoDay
  /** Missing while nobody knows. */
  done: ReadonlySet<IsoDay> | undefined
  onSelect: (day: IsoDay) => unknown
}

/** Five days around the selected one, none after today. */
export function DayStrip({ selected, done, onSelect }: DayStripProps) {
  const today = useToday()
  const daysAgo = daysBetween(selected, today)
  // With the 10th selected and today the 20th, the strip ends on the 12th and runs from the 8th,
  // the selected day in the middle. With today the 11th it ends there and runs from the 7th. At
  // two days ago both ways give today.
  const last = daysAgo > 2 ? addDays(selected, 2) : today
  return (
    <div className={styles.strip}>
      {[-4, -3, -2, -1, 0].map((place) => {
        const day = addDays(last, place)
        return (
          <DayChip
            key={day}
            date={day}
            selected={day === selected}
            status={done?.has(day)}
            caption={daysAgoInHindi(daysAgo)}
            onTap={() => onSelect(day)}
          />
        )
      })}
      {last !== today && (
        <Tap className={styles.toToday} aria-label="आज" onTap={() => onSelect(today)}>
          <NextIcon />
        </Tap>
      )}
    </div>
  )
}

/** The chat-first screens speak Hindi in every language. */
const daysAgoInHindi = (days: number) => (days === 0 ? 'आज' : days === 1 ? 'कल' : `${days} दिन पहले`)
