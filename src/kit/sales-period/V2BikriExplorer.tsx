/*
 * Shows which period the sales figures belong to and lets the user move to another. The period
 * isn't kept here: `range` comes from the parent, and a choice goes back through `onChange`. A
 * chip gives its own period and an arrow the one that `stepped` finds, while the label and the
 * last chip open the wider choice of `choosePeriod`. Names and steps are worked out from the
 * current time, so they follow when the day changes under an open screen.
 */
import { observer } from 'mobx-react-lite'
import {
  monthWindow,
  stepped,
  type V2BikriKism,
  type V2BikriRange,
  yearAndMonth,
  yearWindow,
} from '#data/sales/periods/V2BikriRange.ts'
import { ChoiceChips } from '#kit/controls/ChoiceChips.tsx'
import { PeriodStepper } from '#kit/controls/PeriodStepper.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { dateControlTexts } from '#kit/dates/texts/index.ts'
import { DropDownIcon, TuneIcon } from '#kit/icons.ts'
import { dateTexts } from '#l10n/dates/texts/index.ts'
import { useNow } from '#l10n/dates/useNow.ts'
import type { TextsOf } from '#l10n/texts.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { workTexts } from '#l10n/work/texts/index.ts'
import { choosePeriod } from './choosePeriod.ts'
import { usePeriodLabel } from './periodLabel.ts'
import styles from './salesPeriod.module.css'

interface Props {
  /**
   * The parent owns it: a choice is marked only once it comes back here as the new `range`.
   */
  range: V2BikriRange
  /** Called with another period only. */
  onChange: (range: V2BikriRange) => unknown
  /** What the figures below are, before the period's name. */
  title?: string
  /** The row of periods that are chosen most. */
  hasChips?: boolean
}

/** The period of the figures below it: its name, the periods beside it, and the way to any other. */
export const V2BikriExplorer = observer(function V2BikriExplorer({ range, onChange, title, hasChips }: Props) {
  const app = useApp()
  // The figures aren't waited for: on a slow line a chip or an arrow would take no other tap until they are there.
  const change = (range: V2BikriRange) => void onChange(range)
  // Serves both the label and the last chip. Without an answer the period stays as it is, and
  // `onChange` isn't called.
  const choose = async () => {
    const chosen = await choosePeriod(app, range)
    if (chosen) change(chosen)
  }
  return (
    <section className={styles.explorer} data-testid="v2-bikri-explorer">
      {hasChips && <QuickChips range={range} onChange={change} onMore={choose} />}
      <V2BikriPatti range={range} onChange={change} title={title} onChoose={choose} />
    </section>
  )
})

interface ChipsProps extends Pick<Props, 'range' | 'onChange'> {
  onMore: () => unknown
}

function QuickChips({ range, onChange, onMore }: ChipsProps) {
  const t = useTexts(dateControlTexts)
  const dates = useTexts(dateTexts)
  const labelOf = usePeriodLabel()
  const now = useNow()
  const [year, month] = yearAndMonth(now)
  // `onPick` below finds a chip's period by its `kind`, so no two chips may share one. The `!`
  // relies on the current month and year having a window.
  const chips: readonly [id: string, label: string, period: V2BikriRange][] = [
    ['kal', dates.yesterday, { kind: 'kal' }],
    ['parson', dates.dayBefore, { kind: 'parson' }],
    ['saat', t.sevenDays, { kind: 'saatDin' }],
    ['mahina', dates.month, monthWindow(year, month, now)!],
    ['saal', dates.year, yearWindow(year, now)!],
    ['aaj', dates.today, { kind: 'aaj' }],
  ]
  // The kind alone stands for the chip, so a `range` of kind 'mahina' marks the month chip
  // whichever month it holds. A kind without a chip, such as 'din', marks none.
  const items = chips.map(([id, label, period]) => ({
    value: period.kind as V2BikriKism | 'aur',
    label,
    title: labelOf(period),
    testId: `v2-bikri-chip-${id}`,
  }))
  // 'aur' is the kind of no chip's period. It can therefore go through the same `onPick` as the
  // others and still be told apart.
  const more = {
    value: 'aur' as const,
    label: dates.more,
    title: t.moreDateChoices,
    mark: <TuneIcon />,
    testId: 'v2-bikri-chip-aur',
  }
  return (
    <ChoiceChips
      scroll
      look="v2"
      label={t.showSalesFor}
      items={[...items, more]}
      value={range.kind}
      onPick={(kind) => {
        // For 'aur' nothing is found, and the wider choice opens instead of a period being passed
        // on.
        const chip = chips.find(([, , period]) => period.kind === kind)
        return chip ? onChange(chip[2]) : onMore()
      }}
    />
  )
}

interface BarProps extends Omit<Props, 'hasChips'> {
  onChoose: () => unknown
}

function V2BikriPatti({ range, onChange, title, onChoose }: BarProps) {
  const t = useTexts(dateControlTexts)
  const common = useTexts(workTexts)
  const period = usePeriodLabel()(range)
  const label = title ? common.dotPair(title, period) : period
  const now = useNow()
  // Where `stepped` finds no period, this gives undefined instead of a handler, so the stepper has
  // nothing to call in that direction. Otherwise the handler carries the period that was found
  // while drawing, and a tap doesn't work it out again.
  const step = (by: number) => {
    const next = stepped(range, by, now)
    return next && (() => onChange(next))
  }
  // Built ahead of the check below because both results use it: alone for 'sab', and between the
  // arrows for other kinds.
  const name = (
    <Tap className={styles.label} aria-label={t.salesPeriod(label)} testId="v2-bikri-chayan" onTap={onChoose}>
      {/* No line begins with a dot. */}
      <span data-testid="v2-bikri-label" data-lines="2">
        {label.replaceAll(' · ', '\u00a0· ')}
      </span>
      <DropDownIcon width={22} />
    </Tap>
  )
  // 'sab' gets no arrows. This return has to stay below the hooks, since React needs them to run
  // in the same order each time.
  if (range.kind === 'sab') return name
  const [prevLabel, nextLabel] = stepNames(t, range.kind)
  return (
    <PeriodStepper
      label={name}
      prevLabel={prevLabel}
      nextLabel={nextLabel}
      prevTestId="v2-bikri-pichhla"
      nextTestId="v2-bikri-agla"
      onPrev={step(-1)}
      onNext={step(1)}
    />
  )
}

/**
 * Kinds that are neither a month, a year nor a span of days fall through to the names for days, as
 * 'aaj' and 'kal' do. 'sab' doesn't get here, because the bar has returned before.
 */
function stepNames(t: TextsOf<typeof dateControlTexts>, kind: V2BikriKism): readonly [before: string, after: string] {
  if (kind === 'mahina') return [t.previousMonth, t.nextMonth]
  if (kind === 'saal') return [t.previousYear, t.nextYear]
  if (kind === 'saatDin' || kind === 'range') return [t.previousPeriod, t.nextPeriod]
  return [t.previousDay, t.nextDay]
}
