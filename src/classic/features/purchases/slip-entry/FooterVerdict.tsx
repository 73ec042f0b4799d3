/*
 * Shows how the lines of a bill compare with the total printed at its foot, using a check that was
 * worked out by the caller. The state of that check picks both the words and the styling.
 */
import { formatExactRupees } from '#core/money/rupees.ts'
import type { FooterCheck } from '#data/stock/purchases/footerCheck.ts'
import { Tap } from '#kit/controls/Tap.tsx'
import type { TextsOf } from '#l10n/texts.ts'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './slipEntry.module.css'
import { slipTexts } from './texts/index.ts'

interface Props {
  check: FooterCheck
  /** Where to look first, from 1; missing while there are no lines. */
  lineToFix: number | undefined
  onFix: () => unknown
}

/** Whether the lines come to the printed total. */
export function FooterVerdict({ check, lineToFix, onFix }: Props) {
  const t = useTexts(slipTexts)
  // Only a sum that is off offers the button, and only if there is a line to go to.
  const isOff = check.state === 'short' || check.state === 'over'
  return (
    <div className={styles.verdict} data-state={check.state} data-testid="slip-verdict">
      <span>{wordsOf(check, t)}</span>
      {isOff && lineToFix !== undefined && (
        <Tap testId="slip-fix" onTap={onFix}>
          {t.fixLine(lineToFix)}
        </Tap>
      )}
    </div>
  )
}

function wordsOf({ state, diff, tcs }: FooterCheck, t: TextsOf<typeof slipTexts>): string {
  // The sign is dropped because the words for short and over already carry the direction.
  const amount = formatExactRupees(Math.abs(diff))
  if (state === 'unknown') return t.enterFooter
  if (state === 'match') return tcs ? t.matchesWithTcs : t.matches
  return state === 'short' ? t.short(amount) : t.over(amount)
}
