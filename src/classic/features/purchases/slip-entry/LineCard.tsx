/*
 * Draws one line of a bill as a card whose three boxes each open a number dialog. What is typed
 * goes through the setters of the PurchaseLine, and since the card is an observer it redraws with
 * the new bottles, rate and amount. A line without a rate is shown as missing something, and that
 * look wins over the mark that sends the user to a line.
 */
import { observer } from 'mobx-react-lite'
import { askFigure, askNumber } from '#classic/kit/forms/askNumber.tsx'
import { BvMini } from '#classic/kit/layout/Stat.tsx'
import { BvBrandName } from '#classic/kit/names/BvBrandName.tsx'
import { formatExactRupees } from '#core/money/rupees.ts'
import { shortSize, withoutSize } from '#data/stock/stock/bottleSize.ts'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { CloseIcon } from '#kit/icons.ts'
import { BvCard } from '#kit/layout/Card.tsx'
import { useIsStill } from '#kit/touch/StillRows.tsx'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import type { TextsOf } from '#l10n/texts.ts'
import { useTexts } from '#l10n/useTexts.ts'
import type { PurchaseLine } from './SlipState.ts'
import styles from './slipEntry.module.css'
import { slipTexts } from './texts/index.ts'

interface Props {
  line: PurchaseLine
  /** From 1. */
  number: number
  isMarked: boolean
  onRemove: () => unknown
}

/**
 * A rated line that isn't marked gets neither look: spreading `false` adds no props, so the card
 * keeps its default.
 */
const LOOKS = {
  missing: { fill: 'var(--bv-danger-wash)', line: 'var(--bv-danger-border)' },
  marked: { fill: 'var(--bv-info-surface)', line: 'var(--accent)' },
} as const

/**
 * Only undefined counts as no answer, so a typed 0 is written. The setter arrives detached from
 * its line and uses `this`, so it has to be bound to the line.
 */
async function ask(title: string, value: number, write: (value: number) => void) {
  const typed = await askNumber({ title, value, testId: 'slip-number' })
  if (typed !== undefined) write(typed)
}

/**
 * Three answers are told apart: undefined leaves the rate alone, 'none' clears it, and a number is
 * set, including 0 for what comes free. The 'exact' mode matters because a case price divided by
 * twelve may not end at paise.
 */
async function askRate(title: string, { rate, setRate }: PurchaseLine) {
  const typed = await askFigure({ title, value: rate, isDecimal: 'exact', testId: 'slip-number' })
  if (typed !== undefined) setRate(typed === 'none' ? undefined : typed)
}

/**
 * Setting the cases also overwrites the bottles: 3 cases make 36, whatever loose count stood there
 * before.
 */
export const askCases = (t: TextsOf<typeof slipTexts>, { perCase, cases, setCases }: PurchaseLine): Promise<void> =>
  ask(t.askCases(perCase), cases, setCases)

/** One brand of the bill: how many cases and bottles of it, and for how much. */
export const LineCard = observer(function LineCard({ line, number, isMarked, onRemove }: Props) {
  const t = useTexts(slipTexts)
  const older = useTexts(olderTexts)
  const { product, cases, bottles, rate, isRated, amount } = line
  const { displayName, name, boldStart, boldLength, size } = product
  // `||` and not `??`, since an empty display name must fall back to the name too.
  const called = displayName || name
  // The remove button has a handler only while the row counts as still.
  const isStill = useIsStill()
  const box = (key: string) => ({ onSurface: !isRated, testId: `slip-${key}-${number}` })
  return (
    <BvCard
      pad={16}
      gap="0 0 8px"
      testId={`slip-line-${number}`}
      {...(isRated ? isMarked && LOOKS.marked : LOOKS.missing)}
    >
      <div className={styles.head}>
        <BvBrandName
          name={withoutSize(called, size)}
          boldStart={boldStart}
          boldLength={boldLength}
          suffix={size && ` · ${shortSize(size)}`}
          fontSize={13}
        />
        <b data-missing={!isRated || undefined}>{formatExactRupees(amount)}</b>
        <IconButton
          label={t.remove(called)}
          icon={<CloseIcon width={16} />}
          tone="var(--ink-faint)"
          testId={`slip-remove-${number}`}
          onTap={isStill ? onRemove : undefined}
        />
      </div>
      <div className={styles.boxes}>
        <BvMini label={t.cases} value={`${cases}`} flex={5} {...box('cases')} onTap={() => askCases(t, line)} />
        <BvMini
          label={t.bottles}
          value={`${bottles}`}
          flex={5}
          {...box('bottles')}
          onTap={() => ask(t.askBottles, bottles, line.setBottles)}
        />
        <BvMini
          label={older.rate}
          value={rate === undefined ? t.missing : formatExactRupees(rate)}
          error={!isRated}
          flex={6}
          {...box('rate')}
          onTap={() => askRate(t.askRate, line)}
        />
      </div>
      {!isRated && <p className={styles.warning}>{t.rateMissing}</p>}
    </BvCard>
  )
})
