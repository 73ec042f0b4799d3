/*
 * Asks in a dialog how many bottles of a line should go, and resolves with the answer. The stepper
 * works on a local copy that starts at the line's quantity; the confirm button closes the dialog
 * with that copy, and applying it to the line is left to the caller.
 */
import { useState } from 'react'
import { mostOf } from '#classic/features/stock/transfers/TransferState.ts'
import { BvStepper } from '#classic/kit/controls/NumberStepper.tsx'
import type { StockTransferLine } from '#data/stock/transfers/StockTransfer.ts'
import { BvButton } from '#kit/controls/Button.tsx'
import { DialogFrame } from '#kit/stack/DialogFrame.tsx'
import { pageStack } from '#kit/stack/PageStack.ts'
import { snack } from '#kit/stack/snack.ts'

/** How many bottles of a line go. undefined: as before. */
export const askQuantity = (line: StockTransferLine): Promise<number | undefined> =>
  pageStack.push<number>({
    as: 'dialog',
    shape: { label: line.productName },
    content: (close) => <Quantity line={line} close={close} />,
  })

function Quantity({ line, close }: { line: StockTransferLine; close: (quantity?: number) => void }) {
  const [quantity, setQuantity] = useState(line.quantity)
  const most = mostOf(line)
  return (
    <DialogFrame look="bv" title={line.productName}>
      <div style={{ display: 'grid', justifyContent: 'center' }}>
        <BvStepper
          value={quantity}
          max={most}
          label={line.productName}
          testId="transfer-quantity"
          onChange={setQuantity}
          onType={(digits) => {
            // Typed digits are capped here, with a word about why. With a most of 12, typing 30
            // shows the snack and sets 12, while 8 is taken as it is.
            if (Number(digits) > most) snack(`Stock mein sirf ${most} hain`)
            setQuantity(Math.min(Number(digits), most))
          }}
        />
      </div>
      <BvButton label="Theek" testId="transfer-quantity-yes" onTap={() => close(quantity)} />
      <BvButton outlined label="Chhodo" testId="transfer-quantity-no" onTap={close} />
    </DialogFrame>
  )
}
