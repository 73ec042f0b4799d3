/*
 * Draws the chosen day in large letters, a stepper with a short name for that day, and a row of
 * preset pills. HeroDateHeader puts these parts together, and each is also exported for use alone.
 * Nothing here keeps a choice: the date and the selected preset come in as props, and taps go out
 * through the callbacks.
 */
import type { IsoDay } from '#core/time/businessDay.ts'
import { PeriodStepper } from '#kit/controls/PeriodStepper.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { dateControlTexts } from '#kit/dates/texts/index.ts'
import { useDayNames } from '#kit/dates/useDayNames.ts'
import { CalendarIcon } from '#kit/icons.ts'
import shared from '#kit/theme/shared.module.css'
import { useDates } from '#l10n/dates/dates.ts'
import { nearDay } from '#l10n/dates/dayText.ts'
import { dateTexts } from '#l10n/dates/texts/index.ts'
import { useToday } from '#l10n/dates/useNow.ts'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './HeroDateHeader.module.css'

/**
 * These strings are keys that other code compares with, such as 'Last 7 Days' in RangeStrip. What
 * the reader sees is translated in HeroQuickFilterPills, so new wording belongs there.
 */
export const datePresets = ['Today', 'Yesterday', 'Last 7 Days', 'Last Month', 'Custom'] as const
export type DatePreset = (typeof datePresets)[number]

interface HeroDateHeaderProps {
  date: IsoDay
  options: readonly DatePreset[]
  selectedLabel: DatePreset
  onPillTapped: (preset: DatePreset) => unknown
  /**
   * Left out or undefined, the arrow is disabled.
   */
  onPrevious?: (() => unknown) | undefined
  onNext?: (() => unknown) | undefined
}

/** The chosen day on a blue panel, with its arrows and the quick choices. */
export function HeroDateHeader({
  date,
  options,
  selectedLabel,
  onPillTapped,
  onPrevious,
  onNext,
}: HeroDateHeaderProps) {
  return (
    <div className={styles.panel}>
      <HeroDay date={date} label={useNearDay(date)} onPrevious={onPrevious} onNext={onNext} />
      <HeroQuickFilterPills options={options} selected={selectedLabel} onSelect={onPillTapped} />
    </div>
  )
}

/** A day in large letters, with its arrows. `label` stands between them. */
export function HeroDay({ date, ...stepper }: HeroDayStepperProps & { date: IsoDay }) {
  // Only weekday and month need the reader's language. Day and year are cut from the ISO text:
  // "2026-03-05" gives Number("05"), thus 5 without its zero, and 2026.
  const name = useDayNames()
  return (
    <div className={styles.day}>
      <div>
        <div className={styles.weekday}>{name(date, { weekday: 'long' })}</div>
        <div className={styles.date}>
          {Number(date.slice(8))} {name(date, { month: 'long' })} {date.slice(0, 4)}
        </div>
      </div>
      <HeroDayStepper {...stepper} />
    </div>
  )
}

/** Today, Yesterday, or "05/03". */
function useNearDay(day: IsoDay) {
  const { date } = useDates()
  // nearDay has no name for days further off, and then the numeric date stands in. Both hooks are
  // arguments of the call, so they run on every draw, as React demands.
  return nearDay(useTexts(dateTexts), day, useToday()) ?? date(day, 'dd/MM')
}

interface HeroDayStepperProps {
  label: string
  onPrevious?: (() => unknown) | undefined
  onNext?: (() => unknown) | undefined
}

export function HeroDayStepper({ label, onPrevious, onNext }: HeroDayStepperProps) {
  const t = useTexts(dateControlTexts)
  return (
    <div className={styles.stepper}>
      <PeriodStepper
        label={label}
        onPrev={onPrevious}
        onNext={onNext}
        prevLabel={t.previousDay}
        nextLabel={t.nextDay}
      />
    </div>
  )
}

interface HeroQuickFilterPillsProps {
  options: readonly DatePreset[]
  /**
   * undefined leaves every pill unpressed.
   */
  selected: DatePreset | undefined
  onSelect: (preset: DatePreset) => unknown
}

export function HeroQuickFilterPills({ options, selected, onSelect }: HeroQuickFilterPillsProps) {
  const days = useTexts(dateTexts)
  const t = useTexts(dateControlTexts)
  // The Record type makes a preset without a label a type error, so a new entry in datePresets has
  // to be given one here.
  const labels: Record<DatePreset, string> = {
    Today: days.today,
    Yesterday: days.yesterday,
    'Last 7 Days': t.lastSevenDays,
    'Last Month': t.lastMonth,
    Custom: t.custom,
  }
  return (
    <div className={shared.chips8}>
      {options.map((preset) => (
        <Tap
          key={preset}
          className={styles.pill}
          data-reach
          aria-pressed={preset === selected}
          onTap={() => onSelect(preset)}
        >
          {preset === 'Custom' && <CalendarIcon />}
          {labels[preset]}
        </Tap>
      ))}
    </div>
  )
}
