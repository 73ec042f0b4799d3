/*
 * Shows for each line of one invoice what came at first, what came later and what is still
 * pending, and lets a later delivery be recorded. All figures come from one load of the
 * recoveries. Recording and refreshing both repeat that load, so the lines keep no figures of
 * their own.
 */
import { observer } from 'mobx-react-lite'
import { Load } from '#core/async/Load.ts'
import {
  ApiShortRecoveryClient,
  type ShortInvoice,
  type ShortRecoveryLine,
} from '#data/stock/purchases/ShortRecoveryClient.ts'
import { purchaseTexts } from '#data/stock/purchases/texts/index.ts'
import { V2Button } from '#kit/controls/Button.tsx'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { LorryIcon, RefreshIcon } from '#kit/icons.ts'
import { LoadFailed, LoadView } from '#kit/layout/LoadView.tsx'
import { useLoad } from '#kit/layout/useLoad.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { receiveLater } from './receiveLater.tsx'
import styles from './shortReceiving.module.css'

/** What of one purchase was missing, and what of it has come. */
export const ShortReceivingPanel = observer(function ShortReceivingPanel({ invoice }: { invoice: ShortInvoice }) {
  const t = useTexts(purchaseTexts)
  const { refresh } = useTexts(commonTexts)
  const snapshot = useLoad(
    (app) => new Load(app, () => app.get(ApiShortRecoveryClient).getRecoveries(invoice)),
    [invoice],
  )
  // The reload has to wait for the dialog: started earlier, it could bring figures from before the
  // delivery was booked.
  const receive = async (line: ShortRecoveryLine) => {
    await receiveLater(invoice, line)
    // Also after "Cancel": the delivery may have arrived.
    await snapshot.load()
  }
  // This stands before LoadView, so a failed reload also takes away lines that an earlier load had
  // brought.
  if (snapshot.hasFailed) {
    // Old figures would ask for a delivery that may just have been booked.
    return <LoadFailed failed={t.receivingDidNotLoad} retryTestId="short-receive-retry" onRetry={snapshot.load} />
  }
  // During a reload the lines stay without a handler, so no delivery is begun from figures about
  // to be replaced. That matters because ReceiveState takes the line's outstanding as the most
  // that may be entered.
  return (
    <div className={styles.panel}>
      <LoadView of={snapshot}>
        {({ lines }) => (
          <>
            {lines.map((line) => (
              <Line
                key={line.itemId}
                line={line}
                name={invoice.productNames.get(line.productId) ?? ''}
                onReceive={snapshot.isLoading ? undefined : () => receive(line)}
              />
            ))}
            <footer className={styles.foot}>
              <p className={styles.soft}>{t.recordOnlyReceived}</p>
              <IconButton
                label={refresh}
                icon={<RefreshIcon />}
                tone="var(--accent)"
                testId="short-receive-refresh"
                onTap={snapshot.load}
              />
            </footer>
          </>
        )}
      </LoadView>
    </div>
  )
})

interface LineProps {
  line: ShortRecoveryLine
  name: string
  /**
   * The key is required although its value may be undefined, so whoever draws a line has to decide
   * whether it can be tapped.
   */
  onReceive: (() => unknown) | undefined
}

/**
 * The figures are shown as the line carries them; nothing is subtracted here. With 3 outstanding
 * there is a button, with 0 there is none. An empty name, which the panel passes for a product the
 * invoice doesn't name, gives way to a text.
 */
function Line({ line, name, onReceive }: LineProps) {
  const t = useTexts(purchaseTexts)
  const { itemId, initiallyReceived, recovered, outstanding } = line
  return (
    <div className={styles.line} data-testid={`short-receive-line-${itemId}`}>
      <h3>{name || t.itemNameMissing}</h3>
      <p>
        {t.initiallyReceived}: {initiallyReceived}
      </p>
      <p>
        {t.receivedLater}: {recovered}
      </p>
      <p>
        <strong>
          {t.stillPending}: {outstanding}
        </strong>
      </p>
      {outstanding > 0 && (
        <V2Button
          outlined
          minHeight={48}
          icon={<LorryIcon />}
          label={t.recordLaterDelivery}
          testId={`short-receive-open-${itemId}`}
          onTap={onReceive}
        />
      )}
    </div>
  )
}
