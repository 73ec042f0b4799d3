import { useState } from 'react'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { Button } from '#kit/controls/Button.tsx'
import { CustomTextField } from '#kit/controls/Field.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { SideBySide } from '#kit/layout/SideBySide.tsx'
import { showSheet } from '#kit/stack/showSheet.ts'
import type { QuantityAndCost } from '../addedItem.ts'
import styles from './pick.module.css'

/** How many bottles of one product came, and for how much. `cost` is a suggestion, in rupees. */
export const askQuantityAndCost = (name: string, cost = 0): Promise<QuantityAndCost | undefined> =>
  showSheet<QuantityAndCost>((close) => <QuantityAndCostForm name={name} cost={cost} onAdd={close} />, {
    look: 'older',
  })

interface Props {
  name: string
  cost: number
  onAdd: (answer?: QuantityAndCost) => void
}

function QuantityAndCostForm({ name, cost: suggested, onAdd }: Props) {
  const [quantity, setQuantity] = useState('1')
  const [cost, setCost] = useState(suggested > 0 ? String(Math.round(suggested)) : '')
  const add = () => {
    const [bottles, rupees] = [Number(quantity), Number(cost)]
    if (!(bottles > 0)) return SnackbarHelper.showWarning('Enter a quantity greater than 0')
    if (Number.isNaN(rupees)) return SnackbarHelper.showWarning('Enter a valid cost')
    onAdd({ quantity: bottles, cost: rupees })
  }
  return (
    <div className={styles.sheet}>
      <SheetHead title={name || 'Add item'} />
      <SideBySide>
        <CustomTextField
          label="Quantity (bottles)"
          value={quantity}
          keyboard="numeric"
          filter="whole"
          autoFocus
          testId="purchase-quantity"
          onChange={setQuantity}
          onSubmit={add}
        />
        <CustomTextField
          label="Cost per bottle (₹)"
          keyboard="decimal"
          filter="decimal2"
          value={cost}
          testId="purchase-cost"
          onChange={setCost}
          onSubmit={add}
        />
      </SideBySide>
      <SideBySide>
        <Button look="older" kind="outlined" label="Cancel" onTap={() => onAdd()} />
        <Button look="older" label="Add" testId="purchase-add" onTap={add} />
      </SideBySide>
    </div>
  )
}
