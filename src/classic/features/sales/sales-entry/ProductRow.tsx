/*
 * Draws one product with its price, stock, any error and the field for its quantity. The row holds
 * no state: typed text and the steps of the two buttons go to SaleEntryState under the product's
 * id, and the row is drawn again from what the state then holds. As an observer of its own, it can
 * follow its values without the whole list being drawn.
 */
import { observer } from 'mobx-react-lite'
import { DisplayNameText } from '#classic/kit/names/DisplayNameText.tsx'
import { formatExactRupees } from '#core/money/rupees.ts'
import type { Product } from '#data/stock/products/Product.ts'
import { priceOf } from '#data/stock/products/prices.ts'
import { productDisplayName } from '#data/stock/products/productDisplayName.ts'
import { sizeLabel } from '#data/stock/stock/bottleSize.ts'
import { Tap } from '#kit/controls/Tap.tsx'
import { nameNextKey, toNextField } from '#kit/controls/toNextField.ts'
import { keepAccepted, markText, plainDigits } from '#kit/controls/typedText.ts'
import { AddIcon, RemoveIcon } from '#kit/icons.ts'
import { useTexts } from '#l10n/useTexts.ts'
import type { SaleEntryState } from './SaleEntryState.ts'
import styles from './salesEntry.module.css'
import { saleEntryTexts } from './texts/index.ts'

/** One product, and how many bottles of it were sold. */
export const ProductRow = observer(function ProductRow({
  state,
  product,
}: {
  state: SaleEntryState
  product: Product
}) {
  const t = useTexts(saleEntryTexts)
  const { id, size, boldStart, boldLength } = product
  const name = productDisplayName(product)
  // An empty string means no error, which is also what aria-invalid is compared with.
  const error = state.errorOf(id)
  // Without a price, or with one of 0, the row says so in words instead of showing an amount.
  const price = priceOf(product)
  // Kept as text, so an untouched field stays empty and differs from a typed 0.
  const typed = state.typed.get(id) ?? ''
  const { locked } = state
  // Makes the handler for either button. A locked entry gets none, so the buttons do nothing, just
  // as the field is disabled.
  const step = (by: 1 | -1) => (locked ? undefined : () => state.stepBy(id, by))
  return (
    <div className={styles.product} data-testid={`sale-row-${id}`}>
      <div className={styles.words}>
        <DisplayNameText text={name} boldStart={boldStart} boldLength={boldLength} maxLines={2} />
        <small>
          {[sizeLabel(size), price ? formatExactRupees(price) : t.noPrice, t.inStock(state.stockOf(id))]
            .filter(Boolean)
            .join(' · ')}
        </small>
        {error && (
          <small className={styles.error} role="alert">
            {error}
          </small>
        )}
      </div>
      <div className={styles.quantity}>
        <Tap aria-label={`${name} −`} onTap={step(-1)}>
          <RemoveIcon width={20} />
        </Tap>
        <input
          inputMode="numeric"
          autoComplete="off"
          aria-label={`${name} ${sizeLabel(size)}`}
          aria-invalid={error !== ''}
          data-testid={`sale-qty-${id}`}
          disabled={locked}
          value={typed}
          // Each bottle wants a number, a 0 too: a tap for each field would double the work.
          onKeyDown={toNextField}
          onFocus={(event) => {
            // Runs each time the field gains focus, whether by a tap or by moving on from the
            // field before.
            markText(event)
            nameNextKey(event)
          }}
          onChange={({ target }) => state.type(id, keepAccepted(target, plainDigits, typed))}
        />
        <Tap aria-label={`${name} +`} onTap={step(1)}>
          <AddIcon width={20} />
        </Tap>
      </div>
    </div>
  )
})
