/*
 * Asks for the decision on a purchase in a dialog, either a plain approval or a rejection with a
 * reason. Both go the same way: `ask` pushes the dialog, the view sends the decision through the
 * provider with its own `SureSave`, and only a saved end gives haptics, a snack and `close(true)`.
 * The buttons and the reason field follow that same `SureSave`, so what can be tapped or typed
 * depends on how far the saving has come.
 */
import { observer } from 'mobx-react-lite'
import { type ReactNode, useState } from 'react'
import { SureSave } from '#core/pending/SureSave.ts'
import { type StockPurchase, totalQuantity } from '#data/purchases/StockPurchase.ts'
import { StockPurchaseProvider } from '#data/purchases/StockPurchaseProvider.ts'
import { Button } from '#kit/controls/Button.tsx'
import { CustomTextField } from '#kit/controls/Field.tsx'
import { SureButton, SureFields } from '#kit/forms/SureForm.tsx'
import { CancelledIcon, CheckCircleIcon } from '#kit/icons.ts'
import { KeyValue } from '#kit/layout/KeyValue.tsx'
import { DialogFrame } from '#kit/stack/DialogFrame.tsx'
import { pageStack } from '#kit/stack/PageStack.ts'
import { snack } from '#kit/stack/snack.ts'
import { useApp } from '#l10n/useApp.ts'
import styles from './purchases.module.css'
import { cardAmount } from './purchaseWords.ts'

interface Props {
  purchase: StockPurchase
  /**
   * Called with true after a saved decision and with nothing on cancel, which the asker receives
   * as undefined.
   */
  close: (isDecided?: true) => void
}

/**
 * Shared by both dialogs. Only the back gesture or a button in the view closes them, so a stray
 * tap beside the dialog doesn't throw away a typed reason.
 */
const ask = (View: (props: Props) => ReactNode, purchase: StockPurchase): Promise<true | undefined> =>
  pageStack.push<true>({
    as: 'dialog',
    shape: { dismissable: 'back' },
    content: (close) => <View purchase={purchase} close={close} />,
  })

/** Each answers true once the server has it. The dialog stays until then: what is on its way isn't known yet. */
export const askApproval = (purchase: StockPurchase) => ask((props) => <Approve {...props} />, purchase)
export const askRejection = (purchase: StockPurchase) => ask((props) => <Reject {...props} />, purchase)

const Approve = observer(function Approve({ purchase, close }: Props) {
  const app = useApp()
  // One for the life of the dialog. A new one on each redraw would forget that a save is under
  // way.
  const [saving] = useState(() => new SureSave(app, undefined))
  const approve = async () => {
    // On any other end the dialog stays open without a snack, and the button can show the refusal
    // and be used again.
    if ((await app.get(StockPurchaseProvider).approvePurchase(saving, purchase)) !== 'saved') return
    app.platform.haptics.medium()
    snack('Purchase approved - Stock updated!', { tone: 'success', look: 'older' })
    // Last, because this takes the dialog away and lets the asker go on.
    close(true)
  }
  return (
    <DialogFrame
      look="older"
      title={<Title icon={<CheckCircleIcon color="var(--green-deep)" />} text="Approve Purchase" />}
    >
      <p>Approve this purchase from {purchase.vendorName}?</p>
      <div className={styles.framed}>
        <KeyValue label="Amount" value={cardAmount(purchase)} />
        <KeyValue label="Items" value={purchase.items.length} />
        <KeyValue label="Qty" value={totalQuantity(purchase)} />
      </div>
      <SureButton
        look="older"
        of={saving}
        label="Approve"
        accent="var(--green-deep)"
        refused={() => 'Failed to approve'}
        testId="purchase-approve-yes"
        errorTestId="purchase-decision-error"
        onSave={approve}
      />
      <Cancel of={saving} close={close} />
    </DialogFrame>
  )
})

const Reject = observer(function Reject({ purchase, close }: Props) {
  const app = useApp()
  // Handed to the field, both buttons and the provider, which must all see the same state.
  const [saving] = useState(() => new SureSave(app, undefined))
  const [typed, type] = useState('')
  const reject = async () => {
    // Spaces alone don't count: a reason of three blanks becomes empty and stops at the next line,
    // before any saving begins. The trimmed text is what gets sent.
    const reason = typed.trim()
    if (!reason) return snack('Please provide a reason', { tone: 'warning', look: 'older', ms: 4000 })
    if ((await app.get(StockPurchaseProvider).rejectPurchase(saving, purchase, reason)) !== 'saved') return
    app.platform.haptics.medium()
    snack('Purchase rejected', { tone: 'warning', look: 'older' })
    close(true)
  }
  return (
    <DialogFrame look="older" title={<Title icon={<CancelledIcon color="var(--red-deep)" />} text="Reject Purchase" />}>
      <p>Reject this purchase from {purchase.vendorName}?</p>
      <SureFields of={saving}>
        <CustomTextField
          label="Reason for rejection *"
          hint="Enter reason..."
          lines={3}
          value={typed}
          testId="purchase-reject-reason"
          onChange={type}
        />
      </SureFields>
      <SureButton
        look="older"
        of={saving}
        label="Reject"
        danger
        refused={() => 'Failed to reject'}
        testId="purchase-reject-yes"
        errorTestId="purchase-decision-error"
        onSave={reject}
      />
      <Cancel of={saving} close={close} />
    </DialogFrame>
  )
})

const Title = ({ icon, text }: { icon: ReactNode; text: string }) => (
  <span className={styles.title}>
    <span aria-hidden="true">{icon}</span>
    {text}
  </span>
)

/**
 * The way out without a decision, for both dialogs.
 */
const Cancel = observer(function Cancel({ of, close }: { of: SureSave; close: () => void }) {
  // While the decision is on its way, and after it is saved, the button gets no handler. Otherwise
  // a tap could close the dialog with undefined although the decision goes through.
  const isFree = of.state !== 'saving' && of.state !== 'saved'
  return (
    <Button
      look="older"
      kind="outlined"
      label="Cancel"
      testId="purchase-decision-cancel"
      onTap={isFree ? () => close() : undefined}
    />
  )
})
