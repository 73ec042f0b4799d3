import type { Product } from '#data/stock/products/Product.ts'
import { defineBody } from '#kit/stack/definePiece.tsx'
import { defineScreen } from '#kit/stack/defineScreen.ts'

/** New stock figures that people of the selected shop have asked for. */
export const stockUpdateApprovalsScreen = defineScreen(() => import(`./StockUpdateApprovalsScreen.tsx`))

/** New prices that people of the whole firm have asked for. */
export const productChangeApprovalScreen = defineScreen(() => import(`./ProductChangeApprovalScreen.tsx`))

export interface AdjustStockProps {
  readonly product: Pick<Product, 'id' | 'name'>
  /** Its bottles, as they stand around this piece. */
  readonly current: number
  /** It is booked: the sheet closes. */
  readonly onDone: () => unknown
}

/** Corrects the selected shop's bottles of one product: for the product's sheet, and whoever may `manageProducts`. */
export const AdjustStockTab = defineBody<AdjustStockProps>(() => import(`./AdjustStockTab.tsx`))
