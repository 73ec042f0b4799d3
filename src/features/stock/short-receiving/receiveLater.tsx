/*
 * Opens a dialog that takes a quantity and a receipt number for one short line of an invoice, and
 * answers true once they are saved. The component keeps no values of its own: both fields, their
 * errors and the busy and locked flags are read from a single ReceiveState, and typing goes
 * straight back into it. A successful save closes the dialog with true; the cancel button closes
 * it without a value, so the caller of `receiveLater` gets undefined.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import type { ShortInvoice, ShortRecoveryLine } from '#data/stock/purchases/ShortRecoveryClient.ts'
import { purchaseTexts } from '#data/stock/purchases/texts/index.ts'
import { V2Button } from '#kit/controls/Button.tsx'
import { V2Field } from '#kit/controls/Field.tsx'
import { useSentWork } from '#kit/forms/SureForm.tsx'
import { formTexts } from '#kit/forms/texts/index.ts'
import { FormError } from '#kit/layout/FormError.tsx'
import { DialogFrame } from '#kit/stack/DialogFrame.tsx'
import { pageStack } from '#kit/stack/PageStack.ts'
import { useBusy, useWhileOpen } from '#kit/stack/useLayer.ts'
import shared from '#kit/theme/shared.module.css'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { ReceiveState } from './ReceiveState.ts'
import styles from './shortReceiving.module.css'

interface Props {
  invoice: ShortInvoice
  line: ShortRecoveryLine
  /**
   * Called with true after a successful save, and without an argument by the cancel button.
   */
  close: (isRecorded?: true) => void
}

/** Asks how many of the missing bottles have come now, and records them. */
export const receiveLater = (invoice: ShortInvoice, line: ShortRecoveryLine): Promise<true | undefined> =>
  pageStack.push<true>({
    as: 'dialog',
    shape: { dismissable: 'back' },
    content: (close) => <ReceiveDialog invoice={invoice} line={line} close={close} />,
  })

const ReceiveDialog = observer(function ReceiveDialog({ invoice, line, close }: Props) {
  const app = useApp()
  const t = useTexts(purchaseTexts)
  // The initializer runs once per mount, so typed values and a save under way survive re-renders.
  // An invoice or line passed in later would not reach this state.
  const [state] = useState(() => new ReceiveState(app, invoice, line))
  const { lostEarlier, lookFirst } = useTexts(formTexts)
  const { busy, locked, unconfirmed, entry } = state
  useWhileOpen(() => state.leave)
  useBusy(busy)
  useSentWork(entry.work, entry.saving)
  // A falsy answer keeps the dialog open with what was typed, so that the messages under the
  // fields can say why and the same button can try again.
  const save = async () => {
    if (await state.save()) close(true)
  }
  // `locked` disables the fieldset and with it both inputs, but the buttons stand outside it. So
  // when the state is locked and no longer busy, the values can't be edited and the save button
  // offers to retry the same receipt. Cancel loses its handler while `busy`, because closing then
  // would hide how the save ended.
  return (
    <DialogFrame look="v2" title={t.recordLaterDelivery}>
      {/* The dialog covers its line, and three sizes of one brand may be short. */}
      <p>
        <strong data-testid="short-receive-product">{invoice.productNames.get(line.productId)}</strong>
      </p>
      <p>
        {t.stillPending}: <strong>{line.outstanding}</strong>
      </p>
      <fieldset className={shared.stack12} disabled={locked}>
        <V2Field
          label={t.quantityReceivedNow}
          value={state.quantity}
          keyboard="numeric"
          autoFocus
          error={state.wrongQuantity ? t.wholeQuantity : undefined}
          testId="short-receive-quantity"
          onChange={state.typeQuantity}
        />
        <V2Field
          label={t.receiptNumber}
          value={state.reference}
          maxLength={512}
          enterKey="done"
          message={t.uniqueReference}
          error={state.wrongReference ? t.shortReceiptNumber : undefined}
          testId="short-receive-reference"
          onChange={state.typeReference}
        />
      </fieldset>
      <p className={styles.soft}>{t.recordOnlyReceived}</p>
      <FormError text={entry.saving.hasLostEarlier && !locked ? `${lostEarlier} ${lookFirst}` : undefined} isOpen />
      <FormError text={unconfirmed ? t.receiptNotConfirmed : undefined} testId="short-receive-unconfirmed" />
      <V2Button
        label={locked && !busy ? t.retrySameReceipt : t.recordReceivedGoods}
        minHeight={54}
        busy={busy}
        testId="short-receive-save"
        onTap={save}
      />
      <V2Button
        outlined
        label={t.cancelReceipt}
        minHeight={48}
        testId="short-receive-cancel"
        onTap={busy ? undefined : () => close()}
      />
    </DialogFrame>
  )
})
