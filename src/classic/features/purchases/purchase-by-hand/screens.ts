import type { BookingDay } from '#core/pending/FormDay.ts'
import type { IsoDay } from '#core/time/businessDay.ts'
import type { Vendor } from '#data/money/suppliers/Vendor.ts'
import type { Product } from '#data/stock/products/Product.ts'
import type { StockPurchase } from '#data/stock/purchases/StockPurchase.ts'
import type { BillFoot } from '#data/stock/smart-purchase/billFoot.ts'
import type { HandedRows } from '#data/stock/smart-purchase/handOver.ts'
import type { ParchaFile } from '#data/stock/smart-purchase/ParchaFile.ts'
import type { Stock } from '#data/stock/stock/Stock.ts'
import { defineScreen } from '#kit/stack/defineScreen.ts'
import type { PurchaseSummaryState } from './PurchaseSummaryState.ts'

/** What was read from a bill that is entered by hand after all. */
interface ReadBill extends HandedRows {
  readonly bills: readonly ParchaFile[]
  readonly gatePasses: readonly ParchaFile[]
  /** Of those pages, as the server has them. */
  readonly imageUrls: readonly string[]
  /** Under which the phone keeps that bill, to offer it again. */
  readonly draftKey: string | undefined
  readonly vendor: Pick<Vendor, 'id' | 'name'> | undefined
  /** "" when it has none. */
  readonly number: string
  readonly foot: BillFoot | undefined
  readonly printedDate: IsoDay | undefined
}

export interface ByHandInput extends Partial<ReadBill> {
  /** The goods come to this one, whichever is chosen later. */
  readonly shop: { readonly id: string; readonly name: string }
  /** "Beer", or any other. */
  readonly category: string
  readonly day: BookingDay
  readonly products: readonly Product[]
  /** By the product's id; empty when it couldn't be had. */
  readonly stock: ReadonlyMap<string, Stock>
}

/** A delivery, counted down the list of products. An older page; only such pages lead to it. */
export const purchaseByHandScreen = defineScreen<ByHandInput, 'submitted'>(() => import(`./PurchaseByHandScreen.tsx`))

/** One product of a delivery. Amounts in rupees. */
export interface PurchaseSummaryItem {
  readonly productId: string
  readonly name: string
  readonly size: string
  /** Of one bottle, as the duty is. */
  readonly costPrice: number
  readonly dutyFee: number
  readonly quantity: number
  /** Of all these bottles, where their bill says it. */
  readonly amount?: number | undefined
  /** How many the shop has already, where that is known. */
  readonly stock: number | undefined
  readonly displayName?: string | undefined
  readonly boldStart?: number | undefined
  readonly boldLength?: number | undefined
}

export interface SummaryInput {
  /** One that is entered already, to look at. */
  readonly entered?: { readonly purchase: StockPurchase; readonly day: IsoDay }
  /** What the page before this one holds. */
  readonly state?: PurchaseSummaryState
}

/** What a line costs, in rupees. */
export const worthOfLine = ({ amount, quantity, costPrice }: PurchaseSummaryItem): number =>
  amount ?? quantity * costPrice

/** A delivery before it is sent, or one that is entered already. */
export const purchaseSummaryScreen = defineScreen<SummaryInput, 'submitted'>(
  () => import(`./PurchaseSummaryScreen.tsx`),
)
