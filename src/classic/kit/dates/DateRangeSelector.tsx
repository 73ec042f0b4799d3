/*
 * Joins the large date header with an optional strip of days. It holds no choice of its own:
 * arrows and strip both report a day through onDateChanged, pills report a preset, and the parent
 * must pass the new values back in.
 */
import { addDays, daysBetween, type IsoDay } from '#core/time/businessDay.ts'
import { useToday } from '#l10n/dates/useNow.ts'
import styles from './DateRangeSelector.module.css'
import { type DatePreset, datePresets, HeroDateHeader } from './HeroDateHeader.tsx'
import { RangeStrip } from './RangeStrip.tsx'

const FURTHEST_BACK_DAYS = 90

interface DateRangeSelectorProps {
  selectedLabel: DatePreset
  selectedDate: IsoDay
  /** The range whose days stand below; without one there is no strip. */
  rangeLabel?: DatePreset | undefined
  /** The day picked in the strip. */
  stripDate?: IsoDay | undefined
  onPillTapped: (preset: DatePreset) => unknown
  onDateChanged: (day: IsoDay) => unknown
  hasData: (day: IsoDay) => boolean
}

/** The older entry screens choose their day here. */
export function DateRangeSelector(props: DateRangeSelectorProps) {
  const { selectedLabel, selectedDate, rangeLabel, stripDate, onPillTapped, onDateChanged, hasData } = props
  // Counted from useToday, so the limits move on when the day changes while the page is open.
  const daysAgo = daysBetween(selectedDate, useToday())
  // undefined instead of a handler disables the arrow. At 90 days ago there is no way back, at 0
  // no way forward.
  const move = (days: number, isAllowed: boolean) =>
    isAllowed ? () => onDateChanged(addDays(selectedDate, days)) : undefined
  return (
    <div className={styles.selector} data-look="older">
      <HeroDateHeader
        date={selectedDate}
        options={datePresets}
        selectedLabel={selectedLabel}
        onPillTapped={onPillTapped}
        onPrevious={move(-1, daysAgo < FURTHEST_BACK_DAYS)}
        onNext={move(1, daysAgo > 0)}
      />
      {rangeLabel && (
        <RangeStrip rangeLabel={rangeLabel} selectedDate={stripDate} onDateTapped={onDateChanged} hasData={hasData} />
      )}
    </div>
  )
}
