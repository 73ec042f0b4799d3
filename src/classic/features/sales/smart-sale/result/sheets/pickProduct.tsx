/*
 * Opens a sheet in which the user searches the shop's active products and taps one, which resolves
 * the promise. What is typed reaches `search` after a pause, and `search` is one of the things the
 * load depends on. The load asks the service page by page until `productsToAdd` lets something
 * through, and the drawing code filters that page once more. Size and category come from the
 * `ResultState`, and `hidden` names the products that must not be offered.
 */
import { type ReactNode, useEffect, useState } from 'react'
import { pickTexts } from '#classic/kit/pick/texts/index.ts'
import { showSheet } from '#classic/kit/stack/showSheet.ts'
import { Load } from '#core/async/Load.ts'
import { formatExactRupees } from '#core/money/rupees.ts'
import { salesTexts } from '#data/sales/sales/texts/index.ts'
import { productsToAdd } from '#data/sales/smart-sale/productsToAdd.ts'
import type { Product } from '#data/stock/products/Product.ts'
import { ProductService } from '#data/stock/products/ProductService.ts'
import { priceOf } from '#data/stock/products/prices.ts'
import { sizeLabel } from '#data/stock/stock/bottleSize.ts'
import { SearchField } from '#kit/controls/SearchField.tsx'
import { ListNote } from '#kit/layout/ListNote.tsx'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { Row } from '#kit/layout/Row.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { useLoad } from '#kit/layout/useLoad.ts'
import shared from '#kit/theme/shared.module.css'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import type { ResultState } from '../ResultState.ts'
import { saleResultTexts } from '../texts/index.ts'

/**
 * Products asked for per page; the loop below also multiplies by it to see whether the total has
 * been reached.
 */
const MOST = 100
const PAUSE_MS = 400

/** A product of the shop, none of `hidden`. */
export const pickProduct = (
  state: ResultState,
  title: string,
  hidden: ReadonlySet<string>,
  mark?: ReactNode,
): Promise<Product | undefined> =>
  showSheet<Product>((close) => <Picker state={state} title={title} hidden={hidden} mark={mark} onPick={close} />, {
    heights: [0.5, 0.85, 0.95],
    start: 1,
  })

interface Props {
  state: ResultState
  title: string
  /**
   * Has to stay the same object while the sheet is open, because the load lists it as a dependency
   * and a new set on each render would count as a change.
   */
  hidden: ReadonlySet<string>
  /** What a tap does, on each row. */
  mark: ReactNode
  onPick: (product: Product) => void
}

function Picker({ state, title, hidden, mark, onPick }: Props) {
  const { clock } = useApp().platform
  const t = useTexts(saleResultTexts)
  const { beer } = useTexts(olderTexts)
  const { searchProducts } = useTexts(salesTexts)
  const { productsNotLoaded } = useTexts(pickTexts)
  const [typed, setTyped] = useState('')
  const [search, setSearch] = useState('')
  // The effect returns what `clock.after` gives, which React runs as cleanup, so a further
  // keystroke within 400 ms ends the earlier wait. An emptied field waits 0 ms, which brings the
  // full list back without the pause.
  useEffect(() => clock.after(typed ? PAUSE_MS : 0, () => setSearch(typed.trim())), [clock, typed])
  const { size, category, shop } = state
  const answer = useLoad(
    (app) =>
      new Load(app, async () => {
        // The other kind may fill whole pages.
        for (let page = 1; ; page++) {
          const asked = { shopId: shop.id, limit: MOST, page, isActive: true, size, search }
          const answer = await app.get(ProductService).getProducts(asked)
          const { products = [], total = 0 } = answer.data ?? {}
          const found = productsToAdd(products, { size, category, idsInSale: hidden })
          // With a total of 250 and nothing suitable on two pages, 200 >= 250 is false and page 3
          // is asked for; after it 300 >= 250 ends the loop, found or not. An answer without data
          // counts as a total of 0 and is returned at once, so that `LoadView` gets it. The check
          // for an empty page stops the loop if the total promises more than arrives.
          if (found.length > 0 || page * MOST >= total || products.length === 0) return answer
        }
      }),
    [search, shop.id, size, category, hidden],
  )
  // Stays undefined when the sale has no category, and the `filter` in the heading then leaves out
  // both the word and its separator.
  const kind = category && (category === 'beer' ? beer : t.notBeer)
  return (
    <>
      <SheetHead title={title}>
        <p className={shared.soft14}>{[size, kind].filter(Boolean).join(' · ')}</p>
        <SearchField hint={searchProducts} value={typed} testId="product-search" onChange={setTyped} />
      </SheetHead>
      {hidden.size > 0 && <p className={shared.soft14}>{t.hiddenInSale(hidden.size)}</p>}
      <LoadView of={answer} failed={productsNotLoaded} saysWhy>
        {({ products }) => {
          // The load hands on the page as the service sent it, so without this second filter
          // hidden products would be listed.
          const found = productsToAdd(products, { size, category, idsInSale: hidden })
          // Chooses the note for an empty list. When something is hidden and the service sent
          // products, or nothing was searched for, the note speaks of the sale; a search without
          // any match gets the plain "nothing found" text.
          const isSold = hidden.size > 0 && (products.length > 0 || !search)
          if (found.length === 0) return <ListNote text={isSold ? t.allInSale : t.nothingFound} />
          return found.map((product) => (
            <Row
              key={product.id}
              line
              title={product.name}
              sub={`${sizeLabel(product.size)} · ${formatExactRupees(priceOf(product))}`}
              chevron={!mark}
              trail={mark}
              testId={`product-${product.id}`}
              onTap={() => onPick(product)}
            />
          ))
        }}
      </LoadView>
    </>
  )
}
