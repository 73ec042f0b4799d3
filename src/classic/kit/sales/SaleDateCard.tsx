/*
 * Shows a day as a card with its date above and its weekday below, and passes a tap on to the
 * parent, which owns the day.
 */
import type { IsoDay } from '#core/time/businessDay.ts'
import { useDayNames } from '#kit/dates/useDayNames.ts'
import { CalendarIcon, NextIcon } from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import styles from './SaleChoice.module.css'

interface Props {
  /**
   * Cut by position: the first four characters are the year, and what follows the eighth is the
   * day of the month, so "07" keeps its zero. Only the names of month and weekday come from
   * `useDayNames`.
   */
  day: IsoDay
  testId?: string
  onTap: () => unknown
}

/** The day that an entry of sales is for, on older screens. A tap is meant to choose another. */
export function SaleDateCard({ day, testId, onTap }: Props) {
  const name = useDayNames()
  return (
    <Card look="older" pad={12} gap="0 0 6px" radius={12} testId={testId} onTap={onTap}>
      <span className={styles.day}>
        <span className={styles.calendar}>
          <CalendarIcon width={20} />
        </span>
        <span className={styles.words}>
          <b>
            {day.slice(8)} {name(day, { month: 'long' })}, {day.slice(0, 4)}
          </b>
          <small>{name(day, { weekday: 'long' })}</small>
        </span>
        <NextIcon className={styles.next} width={20} />
      </span>
    </Card>
  )
}
