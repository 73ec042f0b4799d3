import { observer } from 'mobx-react-lite'
import { type Load, oldestOf } from '#core/async/Load.ts'
import { Button } from '#kit/controls/Button.tsx'
import { useAge } from '#kit/layout/LoadView.tsx'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './banks.module.css'

interface Props {
  of: readonly Load<unknown>[]
  onRetry: () => unknown
}

/** Shown when a part of the page could not be loaded anew: says how old it is, and tries again. */
export const Trouble = observer(function Trouble({ of, onRetry }: Props) {
  const { tryAgain } = useTexts(commonTexts)
  const age = useAge(oldestOf(of))
  if (!of.some(({ hasFailed }) => hasFailed)) return null
  return (
    <div className={styles.trouble} role="status">
      {age && <p>{age}</p>}
      <Button kind="text" label={tryAgain} testId="v2-bankd-retry" onTap={onRetry} />
    </div>
  )
})
