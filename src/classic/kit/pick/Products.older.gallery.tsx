/*
 * A page for trying the product pickers against real data. The chosen shop drives it all: its id
 * loads categories and products into a provider of the page's own, and is passed to the pickers
 * that ask for themselves. Whatever a picker resolves with goes through `take` into one line of
 * text. The two chips reload the same provider with filters, which also changes what "From the
 * list below" offers.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { ProductProvider } from '#data/stock/products/ProductProvider.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { Chip } from '#kit/controls/ChoiceChips.tsx'
import { useApp } from '#l10n/useApp.ts'
import { showProductPickerSheet } from './ProductPickerSheet.tsx'
import { pickLoadedProduct } from './pickLoadedProduct.tsx'
import { showProductPicker, showProductSheet } from './productPickers.tsx'
import { showShopPicker } from './showShopPicker.tsx'

interface Picked {
  readonly name: string
  readonly size: string
}

/**
 * Goes by the category's name, in any case: "Draught Beer" is one, and whatever lacks the word
 * counts as spirits on this page.
 */
const isBeer = ({ name }: { name: string }) => name.toLowerCase().includes('beer')

/** The four ways to choose a bottle, on the real shops of whoever is signed in, and the list that one of them searches. */
export default observer(function ProductsGallery() {
  const app = useApp()
  const shops = app.get(ShopSelectionProvider)
  // Made once, by the function given to `useState`, and not taken from `app.get`, so the filters
  // set here don't touch a provider that other screens share.
  const [products] = useState(() => new ProductProvider(app))
  const [shopId, setShopId] = useState<string>()
  const [picked, setPicked] = useState<Picked>()
  // Falls back to the first shop when none was chosen or the chosen one is no longer in the list.
  const shop = shops.shops.find(({ id }) => id === shopId) ?? shops.shops[0]
  // Empty until the shops have come; the effect that loads products waits for a real id.
  const id = shop?.id ?? ''
  useEffect(() => {
    // Reads `app.session.owner` when the effect runs, so nothing is asked for when nobody is
    // signed in.
    if (app.session.owner) void shops.ensureLoaded()
  }, [app, shops])
  useEffect(() => {
    if (!id) return
    void products.loadCategories(id)
    // No categories and no size: another shop starts with its whole list, whichever chip was
    // chosen before.
    void products.loadProducts({ shopId: id, limit: 4000 })
  }, [products, id])
  // Turns a test on categories into their ids, so it depends on `loadCategories` having finished.
  // Beer passes no size, and spirits pass "750ml".
  const show = (isShown: typeof isBeer, size?: string) => {
    const categoryIds = products.categories.filter(isShown).map((category) => category.id)
    return products.loadProducts({ shopId: id, categoryIds, size, limit: 4000 })
  }
  const choose = async () => {
    const chosen = await showShopPicker({ shops: shops.shops, currentId: id })
    // A picker closed without a choice leaves the shop as it was.
    if (chosen) setShopId(chosen.id)
  }
  // Takes the promise of any picker, as each resolves with at least a name and a size. `undefined`
  // keeps the former pick on the page.
  const take = (choice: Promise<Picked | undefined>) => choice.then((one) => one && setPicked(one))
  // The chips show what the provider was last asked for and keep no state themselves. A size means
  // spirits, categories without a size mean beer, and neither means the whole list.
  const { size } = products.filters
  return (
    <main data-look="older" style={{ display: 'grid', gap: 12, padding: 16 }}>
      <CustomButton label={shop?.name ?? 'Shop'} testId="products-shop" onTap={choose} />
      <CustomButton label="For a purchase" testId="products-sheet" onTap={() => take(showProductSheet(id, () => {}))} />
      <CustomButton label="For a transfer" testId="products-picker" onTap={() => take(showProductPicker(id))} />
      <CustomButton
        label="From the list below"
        testId="products-loaded"
        onTap={() => take(pickLoadedProduct({ products, without: new Set() }))}
      />
      <CustomButton
        label="Any product"
        testId="products-search"
        onTap={() => take(showProductPickerSheet({ shopId: id }))}
      />
      <p data-testid="products-picked">{picked ? `${picked.name} ${picked.size}` : 'Nothing is chosen'}</p>
      <div style={{ display: 'flex', flexWrap: 'wrap', gap: 8 }}>
        <Chip
          label="Spirits, 750 ml"
          selected={size !== undefined}
          testId="products-spirits"
          onTap={() => show((category) => !isBeer(category), '750ml')}
        />
        <Chip
          label="Beer"
          selected={!size && products.filters.categoryIds !== undefined}
          testId="products-beer"
          onTap={() => show(isBeer)}
        />
      </div>
      <p data-testid="products-count">{products.hasFailed ? 'none came' : `${products.products.length} products`}</p>
      <ul data-testid="products-list">
        {products.products.slice(0, 12).map((product) => (
          <li key={product.id}>
            {product.displayName} {product.size}
          </li>
        ))}
      </ul>
    </main>
  )
})
