/*
 * Stacks what the details tab has to say about a product: a warning on low stock, duplicate rows,
 * prices, facts, shelf figures, label photos and the actions. It holds no state of its own and
 * hands the row, the labels and the callbacks on to the sections.
 */
import { observer } from 'mobx-react-lite'
import { Strip } from '#classic/kit/layout/Strip.tsx'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import type { LabelPhotos } from '#data/stock/products/LabelPhotos.ts'
import { effectiveStock } from '#data/stock/products/shownProducts.ts'
import { WarningIcon } from '#kit/icons.ts'
import shared from '#kit/theme/shared.module.css'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import type { ProductDetailInput } from '../screens.ts'
import { inventoryTexts } from '../texts/index.ts'
import { BrandPhotos } from './BrandPhotos.tsx'
import { DuplicateRows } from './DuplicateRows.tsx'
import { ProductActions } from './ProductActions.tsx'
import { Facts, Prices, Shelf } from './ProductFigures.tsx'

interface Props {
  input: ProductDetailInput
  labels: LabelPhotos
  onAdjust: () => void
  /** The sheet's own. */
  close: () => void
}

/** The first tab: what is known of a product, and what can be put right. */
export const ProductDetails = observer(function ProductDetails({ input, labels, onAdjust, close }: Props) {
  const t = useTexts(inventoryTexts)
  const { row, onChanged } = input
  const { product, stock } = row
  // Low means at or below the minimum level, or at or below 10 when the row has no stock record:
  // 10 bottles without a record warn, 11 do not. The warning shows a negative count as 0, so -3
  // reads as none left.
  const bottles = effectiveStock(row)
  // Guards the actions as a whole, as ProductActions does not ask for the permission itself.
  const mayManage = useApp().get(AuthProvider).may('manageProducts')
  return (
    <div className={shared.stack16}>
      {bottles <= (stock?.minimumLevel ?? 10) && (
        <Strip tone="bad" icon={<WarningIcon />} testId="product-low">
          {t.lowStock(Math.max(0, bottles))}
        </Strip>
      )}
      <DuplicateRows input={input} close={close} />
      <Prices product={product} />
      <Facts product={product} />
      {stock && <Shelf stock={stock} />}
      <BrandPhotos product={product} labels={labels} onChanged={onChanged} />
      {mayManage && <ProductActions product={product} onAdjust={onAdjust} onChanged={onChanged} close={close} />}
    </div>
  )
})
