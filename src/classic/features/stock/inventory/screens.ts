import type { ObservableSet } from 'mobx'
import { defineSheet } from '#classic/kit/stack/defineSheet.ts'
import type { SaleKind } from '#data/stock/products/goodsKind.ts'
import type { ProductWithStock } from '#data/stock/products/shownProducts.ts'
import { defineScreen } from '#kit/stack/defineScreen.ts'

/** The bottles of the selected shop, by kind and size. */
export const inventoryScreen = defineScreen(() => import(`./InventoryScreen.tsx`))

export interface GridInput {
  readonly shopId: string
  readonly kind: SaleKind
  /** All unless given; '' for what has none. */
  readonly size?: string | undefined
  /** The products that are ticked. Without it a tap opens a product. */
  readonly selection?: ObservableSet<string> | undefined
}

export const productsGridScreen = defineScreen<GridInput>(() => import(`./ProductsGridScreen.tsx`))

export interface ProductDetailInput {
  readonly row: ProductWithStock
  /** All rows that are this very bottle; its own may be among them. */
  readonly duplicateMemberIds?: readonly string[] | undefined
  readonly initialTab?: 'stock_adjustment' | undefined
  /** The server has another product, or other bottles, now. */
  readonly onChanged?: (() => unknown) | undefined
}

/** One product of the selected shop. It shows what it was given, also after a change. */
export const productDetailSheet = defineSheet<ProductDetailInput>(
  () => import(`./product/ProductDetailBottomSheet.tsx`),
  { heights: [0.5, 0.85, 0.95], start: 1, testId: 'product-sheet' },
)

export interface PhotoOnboardingInput {
  readonly shopId: string
  /** "Beer" or "non-beer" */
  readonly category: string
}

/** Photographs the labels of the products that have none. true: all are there. */
export const productPhotoOnboardingScreen = defineScreen<PhotoOnboardingInput, true>(
  () => import(`./photos/ProductPhotoOnboardingScreen.tsx`),
)
