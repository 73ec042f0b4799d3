/*
 * Opens a sheet with a search field and resolves with the product that was picked, or with
 * `undefined` when there is none. The sheet's `close` serves as `onPick`, so picking and closing
 * are one step. Each search asks for at most 30 products, so a product further down is reached by
 * a narrower text.
 */
import { showSheet } from '#classic/kit/stack/showSheet.ts'
import type { Product } from '#data/stock/products/Product.ts'
import { sizeLabel } from '#data/stock/stock/bottleSize.ts'
import { PickSheet } from '#kit/pick/PickSheet.tsx'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { askProducts, productSheetShape } from './askProducts.ts'
import { pickTexts } from './texts/index.ts'

/**
 * Without `shopId` the search isn't bound to one shop.
 */
interface Choice {
  readonly shopId?: string | undefined
}

/** Any product of the shop, or of the firm, found by the server. */
export const showProductPickerSheet = (choice: Choice = {}): Promise<Product | undefined> =>
  showSheet<Product>((close) => <ProductPickerSheet {...choice} onPick={close} />, { ...productSheetShape })

function ProductPickerSheet({ shopId, onPick }: Choice & { onPick: (product?: Product) => void }) {
  const app = useApp()
  const t = useTexts(pickTexts)
  // The second line of a row joins size and SKU, and a missing one is filtered out, so no bullet
  // stands alone. `picked` may be missing, and then the sheet closes with no product.
  return (
    <PickSheet<Product>
      title={t.selectProduct}
      look="older"
      autoFocus
      search={(text) => askProducts(app, { limit: 30, shopId, search: text.trim() })}
      searchHint={t.searchInventory}
      failed={t.productsNotLoaded}
      noMatches={() => t.noProductsMatch}
      keyOf={({ id }) => id}
      row={({ name, size, sku }) => ({ title: name, sub: [sizeLabel(size), sku].filter(Boolean).join(' • ') })}
      testIds={{ search: 'product-picker-search', list: 'product-picker-list', empty: 'product-picker-empty' }}
      onPick={(picked) => onPick(picked?.item)}
    />
  )
}
