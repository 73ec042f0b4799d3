/*
 * Draws a notice with a retry button when the last cash load failed or its figures are incomplete,
 * and nothing otherwise. Tapping it loads through the state as a whole, while the hook for coming
 * back online is given the cash load alone.
 */
import { observer } from 'mobx-react-lite'
import type { Load } from '#core/async/Load.ts'
import { ledgerTexts } from '#data/money/cash/ledger/texts/index.ts'
import { Tap } from '#kit/controls/Tap.tsx'
import { useAge } from '#kit/layout/LoadView.tsx'
import { useOnceOnline } from '#kit/layout/useOnceOnline.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './accounts.module.css'
import type { KhateCash, KhateState } from './KhateState.ts'

/** Some of the figures below are missing, or old. */
export const PartialFailure = observer(function PartialFailure({ state }: { state: KhateState }) {
  const { someDidNotLoad } = useTexts(ledgerTexts)
  const { retry } = useTexts(commonTexts)
  const { value, hasFailed, readAt }: Load<KhateCash> = state.cash
  // Old means that a load failed while earlier figures still stand. Only then is an age asked for;
  // without one the text falls back to `someDidNotLoad`.
  const isOld = hasFailed && value !== undefined
  const age = useAge(isOld ? readAt : undefined)
  useOnceOnline(hasFailed && state.cash.load)
  if (!hasFailed && !value?.isPartial) return null
  return (
    <div className={styles.partial} data-testid="accounts-partial-failure" role="status">
      <p>{age ?? someDidNotLoad}</p>
      <Tap className={styles.retry} testId="accounts-retry" onTap={state.load}>
        {retry}
      </Tap>
    </div>
  )
})
