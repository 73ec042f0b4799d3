import type { IsoDay } from '#core/time/businessDay.ts'
import { formatDate } from '#core/time/dateText.ts'
import { Tap } from '#kit/controls/Tap.tsx'
import styles from './DayChip.module.css'
import { dMon, weekdayDayMonth } from './shortDates.ts'

interface DayChipProps {
  date: IsoDay
  selected: boolean
  /** Done, not done, or nothing to say. */
  status?: boolean | undefined
  /** Said below the selected day. */
  caption: string
  testId?: string
  onTap: () => unknown
}

export const DayChip = ({ date, selected, status, caption, testId, onTap }: DayChipProps) => (
  <Tap
    className={styles.day}
    data-look="bv"
    // The selected one says all of it, and what it is called.
    aria-label={selected ? undefined : weekdayDayMonth(date)}
    aria-pressed={selected}
    testId={testId}
    onTap={onTap}
  >
    <span className={styles.soft}>{formatDate(date, 'EEE')}</span>{' '}
    <span className={styles.date}>{selected ? dMon(date) : Number(date.slice(8))}</span>{' '}
    {selected ? <span className={styles.caption}>{caption}</span> : <span className={styles.dot} data-done={status} />}
  </Tap>
)
