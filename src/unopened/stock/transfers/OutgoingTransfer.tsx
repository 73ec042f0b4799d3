/*
 * Shows one transfer that is on its way out of a shop and lets the sender take it back. The text
 * comes straight from the transfer, while the button runs takeBack, which cancels through a
 * decision object, shows a snack and then calls onDecided so that the parent can refresh its list.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import styles from '#classic/features/stock/transfers/transfers.module.css'
import { ServerClock } from '#core/server/ServerClock.ts'
import { bottleCount, lineCount, type StockTransfer } from '#data/stock/transfers/StockTransfer.ts'
import { transferDecision } from '#data/stock/transfers/transferDecision.ts'
import { SureButton } from '#kit/forms/SureForm.tsx'
import { BvCard } from '#kit/layout/Card.tsx'
import { snack } from '#kit/stack/snack.ts'
import { useIsStill } from '#kit/touch/StillRows.tsx'
import { useApp } from '#l10n/useApp.ts'
import { agePehle } from './agePehle.ts'

interface Props {
  transfer: StockTransfer
  onDecided: () => unknown
}

/** Bottles that the receiver hasn't confirmed yet. */
export const OutgoingTransfer = observer(function OutgoingTransfer({ transfer, onDecided }: Props) {
  const { id, toShopName, transferRef, createdAt } = transfer
  const app = useApp()
  // Made once per mounted card, so the saving state that the button follows survives re-renders.
  // The decision stays tied to the first id it was given.
  const [decision] = useState(() => transferDecision(app, id))
  const isStill = useIsStill()
  const takeBack = async () => {
    // A cancellation that doesn't go through ends here, without the success snack and without
    // telling the parent.
    if (!(await decision.decide('cancelled'))) return
    snack('Request wapas li.', { tone: 'success' })
    await onDecided()
  }
  return (
    <BvCard testId={`outgoing-${id}`}>
      <div className={styles.back}>
        <div>
          → {toShopName || 'dukaan'} · {lineCount(transfer)} line · {bottleCount(transfer)} bottle
          <p className={styles.soft}>
            {[transferRef || id, createdAt && agePehle(createdAt, app.get(ServerClock).now())]
              .filter(Boolean)
              .join(' · ')}
          </p>
        </div>
        <SureButton
          look="bv"
          kind="text"
          of={decision.saving}
          label="Wapas lo"
          failed="Wapas nahi hui"
          testId={`outgoing-back-${id}`}
          errorTestId={`outgoing-error-${id}`}
          onSave={isStill ? takeBack : undefined}
        />
      </div>
    </BvCard>
  )
})
