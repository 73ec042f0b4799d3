/*
 * Asks for the price or the leakage of a sale row, or for a new row from the inventory, and writes
 * the answer to `state.edits`. The questions go through `askRowNumber`, for a new row after
 * `pickProduct`. Each function waits for its sheets first, then gives up if the user cancelled or
 * the state was locked in the meantime.
 */
import { Strip } from '#classic/kit/layout/Strip.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { formatExactRupees, rupeesToType } from '#core/money/rupees.ts'
import { addedItem } from '#data/sales/smart-sale/AddedItem.ts'
import { listedRateOf } from '#data/sales/smart-sale/soldRows.ts'
import { priceOf } from '#data/stock/products/prices.ts'
import { sizeLabel } from '#data/stock/stock/bottleSize.ts'
import { Tag } from '#kit/controls/Tag.tsx'
import shared from '#kit/theme/shared.module.css'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import type { ResultState } from '../ResultState.ts'
import { saleResultTexts } from '../texts/index.ts'
import { askRowNumber } from './askRowNumber.tsx'
import { pickProduct } from './pickProduct.tsx'

/** What a bottle of this row is sold for. */
export async function editPrice(state: ResultState, at: number): Promise<void> {
  const t = state.texts.of(saleResultTexts)
  const listed = listedRateOf(state.reviewed, at)
  // A price edited earlier fills the field, while the text above it keeps showing the listed rate.
  // That way the user sees what a reset would go back from and to.
  const current = state.edits.prices.get(at) ?? listed
  const typed = await askRowNumber({
    title: t.editMrp,
    text: (
      <>
        <b>{state.labelOf(at)}</b>
        <p className={shared.soft14}>{t.currentMrp(formatExactRupees(listed))}</p>
        <Strip tone="warn">{t.mrpIsVisible}</Strip>
      </>
    ),
    label: t.newMrp,
    start: rupeesToType(current),
    hint: t.forExample('720'),
    isPrice: true,
    save: state.texts.of(olderTexts).save,
    reset: state.edits.prices.has(at),
    // `Number('')` is 0, so an emptied field is refused here just like a typed 0.
    check: (text) => (Number(text) > 0 ? undefined : t.mrpAboveZero),
  })
  if (typed === undefined || state.isLocked) return
  // 'reset' must be caught before `Number`, which would make NaN of it. Undefined is passed in
  // place of a price.
  state.edits.setPrice(at, typed === 'reset' ? undefined : Number(typed))
}

/** Bottles of this row that broke or leaked. */
export async function editLeakage(state: ResultState, at: number): Promise<void> {
  const t = state.texts.of(saleResultTexts)
  const typed = await askRowNumber({
    title: t.leakage,
    text: (
      <>
        <b>{state.labelOf(at)}</b>
        <p className={shared.soft14}>{t.leakageExplained}</p>
      </>
    ),
    label: t.leakedBottles,
    start: `${state.edits.leakage.get(at) ?? 0}`,
    save: state.texts.of(olderTexts).save,
    // Zero is a valid answer here, and an emptied field also ends up as 0 through `Number('')`.
    check: () => undefined,
  })
  if (typed !== undefined && !state.isLocked) state.edits.setLeakage(at, Number(typed))
}

/** A row that the pages lack, or that nobody has read. */
export async function addFromInventory(state: ResultState): Promise<void> {
  const t = state.texts.of(saleResultTexts)
  const product = await pickProduct(
    state,
    t.addFromInventory,
    state.idsInSale,
    <Tag tone="good" label={state.texts.of(commonTexts).add} />,
  )
  // Closing the product sheet ends the whole thing, and no quantity is asked for.
  if (!product) return
  const typed = await askRowNumber({
    title: product.name,
    text: <p className={shared.soft14}>{t.perUnit(sizeLabel(product.size), formatExactRupees(priceOf(product)))}</p>,
    label: t.saleQuantity,
    hint: t.forExample('2'),
    save: t.addToSale,
    // A new row needs at least something sold, so both '0' and an empty field keep the sheet open.
    check: (text) => (Number(text) > 0 ? undefined : t.quantityAboveZero),
  })
  // One look at the lock after both sheets is enough, since nothing is written to the state before
  // this point.
  if (typed === undefined || state.isLocked) return
  state.edits.add(addedItem(product, Number(typed), state.category))
  SnackbarHelper.showSuccess(t.addedToSale(product.name))
}
