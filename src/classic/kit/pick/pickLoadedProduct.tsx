/*
 * Lets somebody pick from products that a provider holds, without the sheet searching the server
 * by itself. `HeldProducts` supplies the rows to the `PickSheet`, the stock beside each comes from
 * the provider, and `SeenRows` draws them through a virtual list. The answer is a small copy of
 * what the caller needs, not the product itself.
 */
import { type ReactElement, useCallback, useRef, useState } from 'react'
import { Virtualizer } from 'virtua'
import { showSheet } from '#classic/kit/stack/showSheet.ts'
import type { Product } from '#data/stock/products/Product.ts'
import type { ProductProvider } from '#data/stock/products/ProductProvider.ts'
import { sizeLabel } from '#data/stock/stock/bottleSize.ts'
import { Tag } from '#kit/controls/Tag.tsx'
import { TappableRow } from '#kit/layout/TappableRow.tsx'
import { PickSheet } from '#kit/pick/PickSheet.tsx'
import { useTexts } from '#l10n/useTexts.ts'
import { productSheetShape } from './askProducts.ts'
import { HeldProducts } from './HeldProducts.ts'
import { pickTexts } from './texts/index.ts'

export interface ProductPick {
  readonly productId: string
  readonly name: string
  readonly size: string
  /**
   * As it was when the product was picked; it doesn't follow later changes.
   */
  readonly available: number
}

interface Choice {
  readonly products: ProductProvider
  /** Those that were chosen before. */
  readonly without: ReadonlySet<string>
}

/** One of the products that a list has loaded, sold out or not. */
export const pickLoadedProduct = (choice: Choice): Promise<ProductPick | undefined> =>
  showSheet<ProductPick>((close) => <LoadedProducts {...choice} onPick={close} />, { ...productSheetShape })

function LoadedProducts({ products, without, onPick }: Choice & { onPick: (pick?: ProductPick) => void }) {
  const t = useTexts(pickTexts)
  // Kept for the life of the sheet; a later `products` or `without` would not be taken up.
  const [held] = useState(() => new HeldProducts(products, without))
  // A product without a stock entry counts as 0, the same as one that is sold out.
  const availableOf = ({ id }: Product) => products.stock?.get(id)?.quantity ?? 0
  const titleOf = ({ displayName, name }: Product) => displayName || name
  return (
    <PickSheet<Product>
      title={t.selectProduct}
      look="older"
      isCounted
      held={held}
      searchHint={t.searchProducts}
      failed={t.productsNotLoaded}
      empty={t.noProducts}
      noMatches={() => t.noProducts}
      keyOf={({ id }) => id}
      row={(product) => {
        // Anything below 1 only turns the tag to its bad tone; the row can still be picked.
        const available = availableOf(product)
        // An empty size label is filtered out, so that the line doesn't begin with a lone dot.
        return {
          title: titleOf(product),
          sub: [sizeLabel(product.size), t.available(available)].filter(Boolean).join(' · '),
          trail: <Tag label={String(available)} tone={available < 1 ? 'bad' : 'good'} shape="pill" />,
        }
      }}
      list={(rows, draw) => <SeenRows rows={rows} draw={draw} />}
      testIds={{ search: 'loaded-product-search', empty: 'loaded-product-empty' }}
      onPick={(picked) => {
        // Closing without a choice gives no `picked`; the empty object then leaves `item`
        // undefined, and so the answer.
        const { item } = picked ?? {}
        onPick(item && { productId: item.id, name: titleOf(item), size: item.size, available: availableOf(item) })
      }}
    />
  )
}

/** A row of two lines is so high. */
const ROW_PX = 60

/** Of thousands of products, those that are in sight. */
function SeenRows({ rows, draw }: { rows: readonly Product[]; draw: (product: Product) => ReactElement }) {
  // The element that scrolls belongs to the sheet around the list, so it has to be looked for.
  const scroller = useRef<HTMLElement>(null)
  // The same function at each render: with a new one, React would call the old with null and clear
  // the scroller for a moment.
  const findScroller = useCallback((place: HTMLElement | null) => {
    let around = place?.parentElement ?? null
    // Goes up to the nearest ancestor whose computed `overflowY` is exactly 'auto'; 'scroll' isn't
    // accepted. If the sheet's styles change that, the walk ends at null and the list has no
    // scroller.
    while (around && getComputedStyle(around).overflowY !== 'auto') around = around.parentElement
    scroller.current = around
  }, [])
  return (
    <div ref={findScroller} data-testid="loaded-product-list">
      <Virtualizer item={TappableRow} scrollRef={scroller} itemSize={ROW_PX} data={rows}>
        {(product) => <div key={product.id}>{draw(product)}</div>}
      </Virtualizer>
    </div>
  )
}
