/*
 * Shows a strip with the age of the data and a retry button once the account, the summary or the
 * entries of a bank page failed to load, and nothing otherwise.
 */
import { observer } from 'mobx-react-lite'
import { oldestOf } from '#core/async/Load.ts'
import type { BankAccountPage } from '#data/banks/BankAccounts.ts'
import { Button } from '#kit/controls/Button.tsx'
import { useAge } from '#kit/layout/LoadView.tsx'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './banks.module.css'

/** Something of the page couldn't be had anew: how old it is, and another try. */
export const Trouble = observer(function Trouble({ of, onRetry }: { of: BankAccountPage; onRetry: () => unknown }) {
  const { tryAgain } = useTexts(commonTexts)
  const all = [of.account, of.summary, of.entries]
  // The age counts from the oldest of the three, whether or not that is the one that failed. The
  // hook stands before the early return because hooks must run in the same order on each render.
  const age = useAge(oldestOf(all))
  if (!all.some(({ hasFailed }) => hasFailed)) return null
  return (
    <div className={styles.trouble} role="status">
      {age && <p>{age}</p>}
      <Button kind="text" label={tryAgain} testId="v2-bankd-retry" onTap={onRetry} />
    </div>
  )
})
