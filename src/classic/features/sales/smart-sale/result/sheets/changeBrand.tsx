/*
 * Lets the user book one extracted row as another product or drop it. The first sheet only reports
 * a choice: one of up to three alternatives, a search, or dropping. The change is made after it
 * has closed, through the shared `ResultState`, and a snackbar tells the outcome. A search goes on
 * to the sheet of `pickProduct`, while an alternative may also be learnt.
 */
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { showSheet } from '#classic/kit/stack/showSheet.ts'
import { formatExactRupees } from '#core/money/rupees.ts'
import type { AlternativeMatch } from '#data/sales/smart-sale/readExtractedRow.ts'
import { priceOf } from '#data/stock/products/prices.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { DeleteIcon, SearchIcon } from '#kit/icons.ts'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import shared from '#kit/theme/shared.module.css'
import type { ResultState } from '../ResultState.ts'
import { saleResultTexts } from '../texts/index.ts'
import { pickProduct } from './pickProduct.tsx'
import styles from './sheets.module.css'

const MOST_SUGGESTED = 3

/** Books a row as another product, or not at all. */
export async function changeBrand(state: ResultState, at: number): Promise<void> {
  const t = state.texts.of(saleResultTexts)
  // `at` has to be the index of an extracted item: the `!` only quiets the compiler, and taking
  // fields from undefined would throw.
  const { ocrText, originalAiBrand, brandName, alternativeMatches } = state.result.extractedItems[at]!
  const choice = await showSheet<AlternativeMatch | 'search' | 'drop'>((close) => (
    <div className={styles.sheet}>
      <SheetHead title={t.changeBrand} />
      <p className={shared.soft14}>{t.aiRead(ocrText ?? originalAiBrand ?? state.nameOf({ brandName }))}</p>
      {alternativeMatches.length > 0 && <h3>{t.alternatives}</h3>}
      {alternativeMatches.slice(0, MOST_SUGGESTED).map((match) => (
        <CustomButton
          key={match.productId}
          kind="outlined"
          label={match.brandName}
          sub={match.price > 0 ? formatExactRupees(match.price) : undefined}
          testId={`alternative-${match.productId}`}
          onTap={() => close(match)}
        />
      ))}
      <CustomButton
        kind="outlined"
        icon={<SearchIcon />}
        label={`${t.searchInventory}…`}
        testId="brand-search"
        onTap={() => close('search')}
      />
      <CustomButton
        kind="text"
        danger
        icon={<DeleteIcon />}
        label={t.dropRow}
        testId="brand-drop"
        onTap={() => close('drop')}
      />
    </div>
  ))
  // The sheet may have been open for a while, so the lock is read after the wait and not before
  // it.
  if (!choice || state.isLocked) return
  if (choice === 'drop') {
    // Dropping sets the quantity under this index to 0; no item is taken out of the list here.
    state.edits.setQuantity(at, 0)
    return SnackbarHelper.showSuccess(t.rowDropped)
  }
  if (choice === 'search') {
    // Two names may have been mixed up: each has to be found for the other row.
    const own = state.productIdOf(at)
    const product = await pickProduct(state, t.searchInventory, new Set(own ? [own] : []))
    if (!product) return
    const { id, name, size, currentStock } = product
    state.edits.pick(at, { productId: id, brandName: name, price: priceOf(product), size, stock: currentStock })
    return SnackbarHelper.showSuccess(t.savedUnder(product.name))
  }
  // The pick is made and reported first, and only a new one is then sent to `learn`. If learning
  // fails, the error is shown on top of a pick that still stands, so the two messages don't
  // contradict each other.
  const isNew = state.pickAlternative(at, choice)
  SnackbarHelper.showSuccess(t.savedUnder(choice.brandName))
  if (isNew && !(await state.learn(at, choice.productId))) {
    SnackbarHelper.showError(t.shortcutNotSaved(choice.brandName))
  }
}
