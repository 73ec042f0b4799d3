import { priceOf } from '#classic/data/sales/sales/enteredItems.ts'
import { addedItem } from '#classic/data/sales/smart-sale/AddedItem.ts'
import { listedRateOf } from '#classic/data/sales/smart-sale/soldRows.ts'
import { Strip } from '#classic/kit/layout/Strip.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { formatWholeRupees } from '#core/money/rupees.ts'
import { Tag } from '#kit/controls/Tag.tsx'
import type { ResultState } from '../ResultState.ts'
import { askNumber } from './askNumber.tsx'
import { pickProduct } from './pickProduct.tsx'
import styles from './sheets.module.css'

/** What a bottle of this row is sold for. */
export async function editPrice(state: ResultState, at: number): Promise<void> {
  const listed = listedRateOf(state.reviewed, at)
  const current = state.edits.prices.get(at) ?? listed
  const typed = await askNumber({
    title: 'Edit MRP',
    text: (
      <>
        <b>{state.labelOf(at)}</b>
        <p className={styles.soft}>Current: {formatWholeRupees(listed)}</p>
        <Strip tone="warn">
          Your name + the change will be visible to everyone in your tenant for 7 days. Use only when actually
          correcting a wrong price.
        </Strip>
      </>
    ),
    label: 'New MRP',
    start: `${Math.round(current)}`,
    // Left as it was, ₹92.50 must not become ₹93 for everybody.
    exact: `${current}`,
    hint: 'e.g. 720',
    prefix: '₹ ',
    save: 'Save',
    reset: state.edits.prices.has(at),
    check: (text) => (Number(text) > 0 ? undefined : 'MRP must be greater than zero'),
  })
  if (typed === undefined || state.booking.isLocked) return
  state.edits.setPrice(at, typed === 'reset' ? undefined : Number(typed))
}

/** Bottles of this row that broke or leaked. */
export async function editLeakage(state: ResultState, at: number): Promise<void> {
  const typed = await askNumber({
    title: 'Leakage / breakage',
    text: (
      <>
        <b>{state.labelOf(at)}</b>
        <p className={styles.soft}>Bottles lost (not sold). Deducted from stock on submit.</p>
      </>
    ),
    label: 'Leaked bottles',
    start: `${state.edits.leakage.get(at) ?? 0}`,
    save: 'Save',
    check: () => undefined,
  })
  if (typed !== undefined && !state.booking.isLocked) state.edits.setLeakage(at, Number(typed))
}

/** A row that the pages lack, or that nobody has read. */
export async function addFromInventory(state: ResultState): Promise<void> {
  const product = await pickProduct(state, 'Add from Inventory', <Tag tone="good" label="Add" />)
  if (!product) return
  const typed = await askNumber({
    title: product.name,
    text: (
      <p className={styles.soft}>
        {product.size} · {formatWholeRupees(priceOf(product))} per unit
      </p>
    ),
    label: 'Sale quantity',
    hint: 'e.g. 2',
    save: 'Add to Sale',
    check: (text) => (Number(text) > 0 ? undefined : 'Quantity must be greater than zero'),
  })
  if (typed === undefined || state.booking.isLocked) return
  state.edits.add(addedItem(product, Number(typed), state.category))
  SnackbarHelper.showSuccess(`${product.name} added to sale`)
}
