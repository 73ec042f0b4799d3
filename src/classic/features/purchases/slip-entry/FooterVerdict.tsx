import type { FooterCheck } from '#classic/data/purchases/purchases/footerCheck.ts'
import { formatRupees } from '#core/money/rupees.ts'
import { Tap } from '#kit/controls/Tap.tsx'
import styles from './slipEntry.module.css'

interface Props {
  check: FooterCheck
  /** Where to look first, from 1; missing while there are no lines. */
  lineToFix: number | undefined
  onFix: () => unknown
}

/** Whether the lines come to the printed total. */
export function FooterVerdict({ check, lineToFix, onFix }: Props) {
  const isOff = check.state === 'short' || check.state === 'over'
  return (
    <div className={styles.verdict} data-state={check.state} data-testid="slip-verdict">
      <span>{wordsOf(check)}</span>
      {isOff && lineToFix !== undefined && (
        <Tap testId="slip-fix" onTap={onFix}>
          Fix line {lineToFix}
        </Tap>
      )}
    </div>
  )
}

function wordsOf({ state, diff, tcs }: FooterCheck): string {
  const amount = formatRupees(Math.abs(diff), { paise: 'whenNeeded' })
  if (state === 'unknown') return 'Parcha ka footer bharein'
  if (state === 'match') return tcs ? 'Milta hai (TCS 2% sahit)' : 'Milta hai'
  return `${amount} ${state === 'short' ? 'short' : 'zyada'}`
}
