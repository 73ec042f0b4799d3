/*
 * Two sheets that search a shop's products on the server, one for purchases and one for transfers.
 * Both ask through `askProducts`, which hands back the failed response instead of an empty list,
 * so that the sheet can tell a failure from no matches. They share look, keys and test ids; what
 * differs is the query, the rows and whether a row can be locked. Each settles its promise through
 * `onPick`, with undefined where nothing was chosen.
 */
import { BvBrandName } from '#classic/kit/names/BvBrandName.tsx'
import { formatPaiseRupees } from '#core/money/amountText.ts'
import type { Product } from '#data/stock/products/Product.ts'
import { shortSize, withoutSize } from '#data/stock/stock/bottleSize.ts'
import styles from '#kit/pick/PickSheet.module.css'
import { PickSheet } from '#kit/pick/PickSheet.tsx'
import { showSheet } from '#kit/stack/showSheet.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { askProducts, productSheetShape } from './askProducts.ts'
import { pickTexts } from './texts/index.ts'

/**
 * Styles the sheet itself; the `look` in `shared` is for the list inside it.
 */
const shape = { ...productSheetShape, look: 'bv' } as const

/**
 * For a purchase: what is bought first comes first, and everything is offered. A new shop has no brand yet, and `addBrands`
 * leads to where it gets some.
 */
export const showProductSheet = (shopId: string, addBrands: () => unknown): Promise<Product | undefined> =>
  showSheet<Product>((close) => <ProductSheet shopId={shopId} addBrands={addBrands} onPick={close} />, shape)

/** For a transfer: only what the shop has can leave it. */
export const showProductPicker = (shopId: string): Promise<Product | undefined> =>
  showSheet<Product>((close) => <ProductPicker shopId={shopId} onPick={close} />, shape)

interface Props {
  shopId: string
  /**
   * Called without a product, it closes the sheet with no choice.
   */
  onPick: (product?: Product) => void
}

/**
 * Spread first into both sheets, so a prop written after it would win.
 */
const shared = {
  look: 'bv',
  keyOf: ({ id }: Product) => id,
  testIds: { search: 'product-search', list: 'product-list', empty: 'product-empty' },
} as const

/**
 * The size goes behind the name as a suffix, and below stand the last rate and the stock. A
 * missing cost price, or one of 0, leaves out the rate together with its dot.
 */
function ProductSheet({ shopId, addBrands, onPick }: Props & { addBrands: () => unknown }) {
  const app = useApp()
  const t = useTexts(pickTexts)
  const older = useTexts(olderTexts)
  const addFirst = () => {
    // Closes first, so the caller's promise settles with undefined and the sheet isn't left open
    // over the page that `addBrands` leads to.
    onPick()
    addBrands()
  }
  return (
    <PickSheet<Product>
      {...shared}
      title={t.chooseBrand}
      searchHint={t.findBrand}
      retry={older.tryAnew}
      autoFocus
      search={(text) => askProducts(app, { limit: 60, shopId, search: text.trim(), purchasePriority: true })}
      failed={t.brandsNotLoaded}
      noMatches={(text) => (text ? t.notFound(text) : t.nothingFound)}
      emptyAction={{ label: older.brandOnboarding, testId: 'product-add-brands', onTap: addFirst }}
      row={(product) => ({
        title: nameOf(product, ` · ${shortSize(product.size)}`),
        sub: [
          product.costPrice ? t.lastRate(formatPaiseRupees(product.costPrice)) : false,
          older.stockOf(`${product.currentStock ?? 0}`),
        ]
          .filter(Boolean)
          .join(' · '),
      })}
      onPick={(picked) => onPick(picked?.item)}
    />
  )
}

/**
 * Unlike the sheet for purchases, it asks for active products only and shows the size in the
 * second line, so `nameOf` gets no suffix. It sets its own pause of 350 ms before a search.
 */
function ProductPicker({ shopId, onPick }: Props) {
  const app = useApp()
  const t = useTexts(pickTexts)
  const older = useTexts(olderTexts)
  return (
    <PickSheet<Product>
      {...shared}
      title={t.chooseBrand}
      searchHint={t.findBrand}
      retry={older.tryAnew}
      search={(text) => askProducts(app, { limit: 60, shopId, search: text.trim(), isActive: true })}
      debounce={350}
      failed={t.stockNotLoaded}
      noMatches={() => t.nothingFound}
      row={(product) => {
        // A missing count is taken as 0, and so locks the row. With -2 the row can be picked, as
        // only exactly 0 is locked.
        const stock = product.currentStock ?? 0
        return {
          title: nameOf(product),
          sub: (
            <span
              className={stock === 0 ? styles.none : undefined}
            >{`${shortSize(product.size)} · ${older.stockOf(`${stock}`)}`}</span>
          ),
          // More was sold than anybody knew of: there are some.
          isLocked: stock === 0,
        }
      }}
      onPick={(picked) => onPick(picked?.item)}
    />
  )
}

/** Without the size, which stands beside or below it: "Old Fort 750 · 750" would be read as two sizes. */
const nameOf = ({ displayName, name, size, boldStart, boldLength }: Product, suffix = '') => (
  <span className={styles.product}>
    <BvBrandName
      name={withoutSize(displayName || name, size)}
      boldStart={boldStart}
      boldLength={boldLength}
      suffix={suffix}
    />
  </span>
)
