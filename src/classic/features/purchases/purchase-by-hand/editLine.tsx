/*
 * Lets one line of a purchase summary be corrected in a sheet. `editLine` opens the sheet and
 * waits for the number it closes with, then hands that number to the summary's state. The sheet
 * keeps what is typed to itself, so nothing reaches the state before a button is tapped.
 */
import { useState } from 'react'
import { NumberStepper } from '#classic/kit/controls/NumberStepper.tsx'
import { DisplayNameText } from '#classic/kit/names/DisplayNameText.tsx'
import { showSheet } from '#classic/kit/stack/showSheet.ts'
import { formatExactRupees } from '#core/money/rupees.ts'
import { typedCount } from '#core/text/typedCount.ts'
import { withoutSize } from '#data/stock/stock/bottleSize.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { SideBySide } from '#kit/layout/SideBySide.tsx'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import type { PurchaseSummaryState } from './PurchaseSummaryState.ts'
import styles from './purchaseByHand.module.css'
import type { PurchaseSummaryItem } from './screens.ts'
import { countTexts } from './texts/index.ts'

/**
 * Cuts only what is typed: "123456" becomes "12345". What the stepper's buttons give isn't cut
 * here.
 */
const MOST_DIGITS = 5

/** Its name beside the size, with the part that tells it apart. */
export const calledAs = ({ displayName, name, size, boldStart, boldLength }: PurchaseSummaryItem) =>
  displayName ? { text: displayName, boldStart, boldLength } : { text: withoutSize(name, size) }

/**
 * A sheet that closes without a number leaves the line as it was. 0 is a number too: "remove"
 * closes with it, so the check must be for undefined and not for a falsy value.
 */
export async function editLine(state: PurchaseSummaryState, item: PurchaseSummaryItem): Promise<void> {
  const quantity = await showSheet<number>((close) => <EditLine item={item} close={close} />)
  if (quantity !== undefined) state.setQuantity(item, quantity)
}

/**
 * The count is held as text, so that the field can be empty while somebody types; the stepper then
 * goes on from 0. Saving a text from which `typedCount` gets no number closes with the old
 * quantity.
 */
function EditLine({ item, close }: { item: PurchaseSummaryItem; close: (quantity?: number) => void }) {
  const t = useTexts(countTexts)
  const { quantity, save } = useTexts(olderTexts)
  const { remove } = useTexts(commonTexts)
  const [typed, type] = useState(`${item.quantity}`)
  return (
    <div className={styles.edit}>
      <SheetHead title={<DisplayNameText {...calledAs(item)} maxLines={2} />} />
      <p>{t.costAndStock(formatExactRupees(item.costPrice), item.stock ?? '—')}</p>
      <b>{quantity}</b>
      <NumberStepper
        value={Number(typed) || 0}
        typed={typed}
        label={quantity}
        testId="line-quantity"
        onType={(digits) => type(digits.slice(0, MOST_DIGITS))}
        onChange={(next) => type(`${next}`)}
      />
      <SideBySide>
        <CustomButton kind="outlined" danger label={remove} testId="line-remove" onTap={() => close(0)} />
        <CustomButton label={save} testId="line-save" onTap={() => close(typedCount(typed) ?? item.quantity)} />
      </SideBySide>
    </div>
  )
}
