/*
 * Opens a sheet in which a product is picked, and resolves to the choice, or to undefined when
 * cancelled. The shop's products are filtered here on each render, while the catalogue of brands
 * is searched through its own object as somebody types. The catalogue and the button for a new
 * product appear only if the caller allows creating; a caller that only wants a product of the
 * shop uses the narrower function, which returns just its id and name. A brand without an id is
 * listed but can't be tapped.
 */
import { observer } from 'mobx-react-lite'
import { useDeferredValue, useEffect, useState } from 'react'
import { showSheet } from '#classic/kit/stack/showSheet.ts'
import { formatExactRupees } from '#core/money/rupees.ts'
import { type MasterBrand, masterNameOf } from '#data/stock/brands/searchMasterBrands.ts'
import type { Product } from '#data/stock/products/Product.ts'
import { productDisplayName } from '#data/stock/products/productDisplayName.ts'
import { sizeLabel } from '#data/stock/stock/bottleSize.ts'
import { goodsText, searchGoods } from '#data/stock/stock/findGoods.ts'
import type { Stock } from '#data/stock/stock/Stock.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { SearchField } from '#kit/controls/SearchField.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { AddIcon, BottleIcon, OpenIcon } from '#kit/icons.ts'
import { ListNote } from '#kit/layout/ListNote.tsx'
import { Row } from '#kit/layout/Row.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { AuthNetworkImage } from '#kit/photos/AuthNetworkImage.tsx'
import { commonTexts } from '#l10n/common/texts/index.ts'
import type { TextsOf } from '#l10n/texts.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import type { PurchaseReview } from '../PurchaseReview.ts'
import { reviewTexts } from '../texts/index.ts'
import { Catalogue } from './Catalogue.ts'
import styles from './pick.module.css'

/** One of the shop's products, one of the catalogue, or none that anybody knows. */
type MappedTo =
  { readonly product: Product; readonly name: string } | { readonly brand: MasterBrand; readonly name: string } | 'new'

/**
 * All three may be left out: the search then starts empty, the title is the general one, and only
 * products of the shop are offered.
 */
interface Question {
  readonly query?: string
  readonly title?: string
  readonly allowCreateNew?: boolean
}

interface Shelf {
  readonly products: readonly Product[]
  readonly stock: ReadonlyMap<string, Stock>
  readonly shopId: string
}

/**
 * Limits how many rows are drawn, not how many are searched: with 200 matches the first 60 show,
 * and typing more brings up the others.
 */
const MOST = 60

/** Which product a row of the bill is. */
export const mapToInventoryProduct = (
  { of, shopId }: PurchaseReview,
  question: Question = {},
): Promise<MappedTo | undefined> =>
  showSheet<MappedTo>(
    (close) => <Picker products={of.products} stock={of.stock} shopId={shopId} {...question} onPick={close} />,
    { heights: [0.5, 0.95], start: 1, maxWidth: 560 },
  )

/** One of the shop's products, for whoever can't create one. */
export async function mapToProduct(review: PurchaseReview, query: string) {
  const mapped = await mapToInventoryProduct(review, { query })
  // Without allowCreateNew the picker offers neither "new" nor a brand, so these tests mainly
  // narrow the type. "new" has to be ruled out first, because "in" throws on a string.
  return mapped && mapped !== 'new' && 'product' in mapped
    ? { productId: mapped.product.id, name: mapped.name }
    : undefined
}

type Props = Question & Shelf & { onPick: (mapped?: MappedTo) => void }

const Picker = observer(function Picker({ products, stock, shopId, onPick, ...question }: Props) {
  const t = useTexts(reviewTexts)
  const { cancel } = useTexts(commonTexts)
  const { query: first = '', title = t.mapToProduct, allowCreateNew = false } = question
  const app = useApp()
  // Made in the state's initializer so that one catalogue lasts as long as the sheet. Made anew on
  // each render, it would lose its results and its pending search.
  const [catalogue] = useState(() => new Catalogue(app))
  // The effect does nothing at the start and returns stop as its cleanup, which ends the search
  // when the sheet goes. It can be passed without its object because stop is an arrow function.
  useEffect(() => catalogue.stop, [catalogue])
  const [typed, setTyped] = useState(first)
  // Undefined means that nobody has opened or closed the catalogue part yet, which is different
  // from false: only then does the sheet decide by itself.
  const [wasToggled, setToggled] = useState<boolean>()
  // The letter that was typed shows first.
  const query = useDeferredValue(typed)
  // The list follows the deferred text, so on a long list it may lag a moment behind the field.
  // The search text is prepared once here and then tested against each product.
  const isMeant = searchGoods(query)
  const found = products.filter(
    (product) => isHere(stock.get(product.id), shopId) && isMeant(goodsText(product.size, productDisplayName(product))),
  )
  const type = (text: string) => {
    setTyped(text)
    // Asked only where its brands can be shown. The catalogue gets the text as typed, not the
    // deferred one, since it has a delay of its own.
    if (allowCreateNew) catalogue.type(text)
  }
  const brands = allowCreateNew ? catalogue.found : []
  // Opens by itself when the shop has no match for a text, as the catalogue is then the likeliest
  // help. With an empty text it stays closed, even in a shop without products. After a tap on the
  // opener that choice holds, whatever is typed next.
  const isOpen = wasToggled ?? (found.length === 0 && query !== '')
  return (
    <div className={styles.sheet}>
      <SheetHead title={title}>
        <SearchField hint={t.searchProduct} value={typed} autoFocus testId="map-search" onChange={type} />
      </SheetHead>
      {allowCreateNew && (
        <CustomButton
          accent="var(--green-deep)"
          icon={<AddIcon />}
          label={t.createNewProduct}
          testId="map-new"
          onTap={() => onPick('new')}
        />
      )}
      {allowCreateNew && <p className={styles.caption}>{t.fromInventory}</p>}
      <div>
        {found.slice(0, MOST).map((product) => (
          <Row
            key={product.id}
            line
            lead={<Picture product={product} />}
            title={<b>{productDisplayName(product)}</b>}
            sub={subOf(t, product, stock.get(product.id))}
            testId={`map-${product.id}`}
            onTap={() => onPick({ product, name: productDisplayName(product) })}
          />
        ))}
      </div>
      {found.length === 0 && <ListNote text={allowCreateNew ? t.noShopStock(query) : t.noProductsMatch(query)} />}
      {brands.length > 0 && (
        <section className={styles.catalogue}>
          <Tap
            className={styles.opener}
            aria-expanded={isOpen}
            testId="map-catalogue"
            onTap={() => setToggled(!isOpen)}
          >
            {t.fromCatalogue(brands.length)}
            <OpenIcon width={22} />
          </Tap>
          {isOpen && (
            <div className={styles.brands}>
              {brands.map((brand, at) => (
                <Row
                  // biome-ignore lint/suspicious/noArrayIndexKey: the catalogue may name a brand twice
                  key={at}
                  line
                  lead={<AddIcon width={20} />}
                  title={masterNameOf(brand)}
                  sub={[sizeLabel(brand.size), brand.mrp && brand.mrp > 0 && t.mrpOf(formatExactRupees(brand.mrp))]
                    .filter(Boolean)
                    .join('  ·  ')}
                  chevron={brand.brandId !== ''}
                  testId={`map-brand-${at}`}
                  onTap={brand.brandId ? () => onPick({ brand, name: masterNameOf(brand) }) : undefined}
                />
              ))}
            </div>
          )}
        </section>
      )}
      <CustomButton kind="text" label={cancel} onTap={() => onPick()} />
    </div>
  )
})

/**
 * Leaves a product out only if both shops are known and differ. One without stock, or whose stock
 * names no shop, still counts as here, so it can be found and picked before any of it has come in.
 */
const isHere = (stock: Stock | undefined, shopId: string) => !stock?.shopId || !shopId || stock.shopId === shopId

/**
 * A product without a stock record shows its size alone, whereas a record with a quantity of 0 is
 * still told: the test is on the record, not on the number.
 */
const subOf = (t: TextsOf<typeof reviewTexts>, { size }: Product, stock: Stock | undefined) =>
  [sizeLabel(size), stock && t.stockOf(stock.quantity)].filter(Boolean).join('  ·  ')

function Picture({ product: { frontImageUrl, imageUrl } }: { product: Product }) {
  // || also passes over an empty address, so the general picture is used where the front one is an
  // empty string.
  const url = frontImageUrl || imageUrl
  // One element serves two cases: no picture at all, and one that fails to load.
  const bottle = <BottleIcon width={22} />
  return (
    <span className={styles.picture}>
      {url ? (
        <AuthNetworkImage url={url} width={40} height={40} fit="cover" decodeWidth={120} error={bottle} />
      ) : (
        bottle
      )}
    </span>
  )
}
