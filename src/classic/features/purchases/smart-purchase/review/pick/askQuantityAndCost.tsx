/*
 * Asks for the number of bottles and the cost of each, and resolves to both, or to undefined when
 * cancelled. The quantity is required and starts at 1, while the cost may be left blank and is
 * then passed on as undefined. Both fields stay text until "add" or a submit from either field
 * checks them. A wrong entry brings a warning and keeps the sheet open.
 */
import { useState } from 'react'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { showSheet } from '#classic/kit/stack/showSheet.ts'
import { typedCount } from '#core/text/typedCount.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { CustomTextField } from '#kit/controls/Field.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { SideBySide } from '#kit/layout/SideBySide.tsx'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import type { QuantityAndCost } from '../addedItem.ts'
import { reviewTexts } from '../texts/index.ts'
import styles from './pick.module.css'

/** How many bottles of one product came, and for how much. `cost` is a suggestion, in rupees. */
export const askQuantityAndCost = (name: string, cost = 0): Promise<QuantityAndCost | undefined> =>
  showSheet<QuantityAndCost>((close) => <QuantityAndCostForm name={name} cost={cost} onAdd={close} />)

interface Props {
  name: string
  cost: number
  onAdd: (answer?: QuantityAndCost) => void
}

function QuantityAndCostForm({ name, cost: suggested, onAdd }: Props) {
  const t = useTexts(reviewTexts)
  const { cancel, add: addIt } = useTexts(commonTexts)
  const [quantity, setQuantity] = useState('1')
  // Rounded to whole paise to suit a field with two decimals: 83.3333 becomes 8333 hundredths and
  // is shown as 83.33. Without a suggestion the field is empty, not "0", so that a missing cost
  // doesn't look like a free product.
  const [cost, setCost] = useState(suggested > 0 ? String(Math.round(suggested * 100) / 100) : '')
  const add = () => {
    // A blank cost has to be caught before Number, which would make 0 of it. A quantity that gives
    // no count becomes 0 by the default and is turned down on the next line.
    const [bottles = 0, rupees] = [typedCount(quantity), cost.trim() === '' ? undefined : Number(cost)]
    if (bottles < 1) return SnackbarHelper.showWarning(t.quantityTooLow)
    // Catches text such as a lone "." in the cost. Number.isNaN(undefined) is false, so a blank
    // cost passes.
    if (Number.isNaN(rupees)) return SnackbarHelper.showWarning(t.costWrong)
    onAdd({ quantity: bottles, cost: rupees })
  }
  return (
    <div className={styles.sheet}>
      <SheetHead title={name || t.addItem} />
      <SideBySide>
        <CustomTextField
          label={t.quantityBottles}
          value={quantity}
          keyboard="numeric"
          filter="whole"
          autoFocus
          testId="purchase-quantity"
          onChange={setQuantity}
          onSubmit={add}
        />
        <CustomTextField
          label={t.costPerBottle}
          keyboard="decimal"
          filter="decimal2"
          value={cost}
          testId="purchase-cost"
          onChange={setCost}
          onSubmit={add}
        />
      </SideBySide>
      <SideBySide>
        <CustomButton kind="outlined" label={cancel} onTap={() => onAdd()} />
        <CustomButton label={addIt} testId="purchase-add" onTap={add} />
      </SideBySide>
    </div>
  )
}
