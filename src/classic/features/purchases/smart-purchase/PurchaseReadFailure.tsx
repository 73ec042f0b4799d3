/*
 * Tells the user that reading a purchase brought no rows and offers two ways on: reading it again,
 * or going on by hand. It keeps no state of its own; the reason and both actions come from the
 * parent, and the buttons get the actions unchanged.
 */
import { observer } from 'mobx-react-lite'
import { CustomButton } from '#kit/controls/Button.tsx'
import { ErrorMarkIcon, RefreshIcon } from '#kit/icons.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './smartPurchase.module.css'
import { smartPurchaseTexts } from './texts/index.ts'

interface Props {
  /** Why there are none. */
  details: string
  /**
   * Typed as `unknown` so that an async function fits as well as a plain one.
   */
  onRetry: () => unknown
  onManual: () => unknown
}

/** In place of the rows when there are none. */
export const PurchaseReadFailure = observer(function PurchaseReadFailure({ details, onRetry, onManual }: Props) {
  const { configText } = useApp().get(Bhasha)
  const { nothingRecorded } = useTexts(smartPurchaseTexts)
  const { tryAgain } = useTexts(commonTexts)
  // The details sit folded under a summary. If they are empty or only spaces the whole fold is
  // left out, so nobody opens a blank paragraph.
  return (
    <div className={styles.failure} role="alert">
      <span className={styles.badge}>
        <ErrorMarkIcon width={36} />
      </span>
      <h2>{configText('purchase.failure_title')}</h2>
      <p>{nothingRecorded}</p>
      {details.trim() && (
        <details>
          <summary data-testid="purchase-failure-more">{configText('purchase.failure_details')}</summary>
          <p data-testid="purchase-original-read-failure">{details}</p>
        </details>
      )}
      <CustomButton
        icon={<RefreshIcon />}
        label={tryAgain}
        accent="var(--indigo)"
        testId="purchase-read-retry"
        onTap={onRetry}
      />
      <CustomButton
        kind="outlined"
        label={configText('purchase.manual_instead')}
        testId="purchase-read-manual"
        onTap={onManual}
      />
    </div>
  )
})
