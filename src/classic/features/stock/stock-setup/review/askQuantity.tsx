/*
 * Asks for a product's bottle count in a dialog and hands the answer back as a promise. The dialog
 * is pushed on the page stack, and whatever its content passes to close becomes the result. The
 * text is returned as typed, so turning it into a number is left to the caller.
 */
import { useState } from 'react'
import { DialogFrame } from '#classic/kit/forms/DialogFrame.tsx'
import { stockTexts } from '#data/stock/stock/texts/index.ts'
import type { ReviewProduct } from '#data/stock/stock-setup/ReviewProduct.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { CustomTextField } from '#kit/controls/Field.tsx'
import { SideBySide } from '#kit/layout/SideBySide.tsx'
import { pageStack } from '#kit/stack/PageStack.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { stockSetupTexts } from '../texts/index.ts'
import { notesOf } from './notesOf.ts'

/** How many bottles of it there are, as typed; undefined when he changes nothing. */
export const askQuantity = (row: ReviewProduct): Promise<string | undefined> =>
  pageStack.push<string>({
    as: 'dialog',
    shape: { label: row.name, look: 'older' },
    content: (close) => <Quantity row={row} close={close} />,
  })

function Quantity({ row, close }: { row: ReviewProduct; close: (bottles?: string) => void }) {
  const { quantity } = useTexts(stockTexts)
  const { cancel, done } = useTexts(commonTexts)
  const t = useTexts(stockSetupTexts)
  // Kept from the moment of opening, so that a change of the row meanwhile can't make an untouched
  // field look edited.
  const [shown] = useState(row.quantityText)
  // Compared as text with what was shown: 12 changed to 15 and back to 12 gives undefined, while
  // clearing the 12 gives '', which is a change.
  const [typed, type] = useState(shown)
  // Whoever only looks has counted nothing.
  const save = () => close(typed === shown ? undefined : typed)
  return (
    <DialogFrame title={row.name}>
      {notesOf(t, row).map((note) => (
        <p key={note}>{note}</p>
      ))}
      <CustomTextField
        label={quantity}
        isBig
        hint="—"
        autoFocus
        keyboard="numeric"
        filter="whole"
        maxLength={6}
        enterKey="done"
        value={typed}
        testId="ai-stock-quantity"
        onChange={type}
        onSubmit={save}
      />
      <SideBySide>
        <CustomButton kind="outlined" label={cancel} onTap={close} />
        <CustomButton label={done} testId="ai-stock-quantity-save" onTap={save} />
      </SideBySide>
    </DialogFrame>
  )
}
