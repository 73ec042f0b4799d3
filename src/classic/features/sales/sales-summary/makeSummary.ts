import type { App } from '#core/App.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import type { DraftProductItem } from '#data/sales/sale-entry/SaleDraft.ts'
import type { SalesSummaryItem, SkippedItem } from '#data/sales/sale-entry/SalesSummaryItem.ts'
import {
  candidateRow,
  candidateRows,
  confirmedItems,
  readRows,
  storedRows,
  typedRows,
} from '#data/sales/sale-entry/summaryRows.ts'
import type { DailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import { dailySale } from '#data/sales/sales/dailySalesCalls.ts'
import { isReadingBooked, type ReadSaleToApply } from '#data/sales/smart-sale/checkedSale.ts'
import { productsToAdd } from '#data/sales/smart-sale/productsToAdd.ts'
import type { SmartSaleResult, SmartSaleValidation } from '#data/sales/smart-sale/SmartSaleResult.ts'
import { kindOf, type SaleKind } from '#data/stock/products/goodsKind.ts'
import type { Product } from '#data/stock/products/Product.ts'
import { ProductProvider } from '#data/stock/products/ProductProvider.ts'
import { ALL_PRODUCTS } from '#data/stock/products/ProductService.ts'
import { priceOf } from '#data/stock/products/prices.ts'
import { effectiveStock } from '#data/stock/products/shownProducts.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'

export interface ReadSource extends ReadSaleToApply {
  readonly shopName: string
  readonly result: SmartSaleResult
}

export interface TypedSource {
  readonly typed: readonly DraftProductItem[]
  readonly goods: ProductProvider
  /** What else is on the shelf. */
  readonly unsold: readonly Product[]
  /** "English", "Beer", or a category's own name. */
  readonly category: string | undefined
  readonly range: string | undefined
  /** So many bottles may be sold. */
  readonly stockOf: (productId: string) => number
  readonly notes: string
  /** A new sheet is refused for a row without a product; one that is corrected keeps it. */
  readonly isNew?: boolean
}

interface StoredSource {
  readonly kind: SaleKind
  readonly range: string
  readonly records: readonly DailySalesRecord[]
}

export type SummarySource =
  | ({ readonly of: 'reading' } & ReadSource)
  | ({ readonly of: 'typing' } & TypedSource)
  | ({ readonly of: 'books' } & StoredSource)

/** All that the page has to show, and what becomes of its rows. */
export interface Summary {
  readonly items: readonly SalesSummaryItem[]
  /** What may be added. */
  readonly candidates: readonly SalesSummaryItem[]
  /** Whose goods they are; undefined for sales of several. */
  readonly shopId?: string | undefined
  /** Of a reading: everything that the shop has or has had, by product id. A row may turn out to be any of it. */
  readonly goods?: ReadonlyMap<string, SalesSummaryItem>
  /** "Beer" or "Whisky"; '' where both are entered. */
  readonly kind: string
  readonly size: string
  readonly photos: readonly string[]
  /** Of a reading: the page itself books it. */
  readonly read?: {
    readonly sale: ReadSaleToApply
    readonly shopName: string
    readonly skipped: readonly SkippedItem[]
    readonly seconds: number | undefined
    readonly validation: SmartSaleValidation | undefined
  }
  /** What its sheet says already. */
  readonly notes?: string
  readonly needsProducts?: boolean | undefined
  /** Of a typed sale: the rows as they go back to the entry. */
  readonly confirm?: (rows: readonly SalesSummaryItem[]) => readonly DraftProductItem[]
}

/** "booked": there is nothing to check any more. */
export function makeSummary(app: App, source: SummarySource): Promise<Summary | 'booked'> {
  if (source.of === 'reading') return ofReading(app, source)
  return source.of === 'typing' ? Promise.resolve(ofTyping(app, source)) : ofBooks(app, source)
}

const kindName = (kind: SaleKind) => (kind === 'Beer' ? 'Beer' : 'Whisky')

const byId = (products: readonly Product[]) => new Map(products.map((product) => [product.id, product]))

async function ofReading(app: App, { result, shopName, ...sale }: ReadSource): Promise<Summary | 'booked'> {
  if (await isReadingBooked(app, sale.jobId)) return 'booked'
  const goods = new ProductProvider(app)
  // Without them the sale can still be checked: only names and what may be added are missing.
  await goods.loadProducts({ shopId: sale.shopId, limit: ALL_PRODUCTS })
  const products = byId(goods.products)
  const stockOf = (product: Product) => effectiveStock({ product, stock: goods.stock?.get(product.id) })
  // The long list of products may not have come, and the shelf tells its bottles all the same.
  const bottlesOn = (id: string) => goods.stock?.get(id)?.quantity ?? products.get(id)?.currentStock
  const { items, skipped } = readRows(result.extractedItems, products, bottlesOn)
  const scope = {
    category: sale.category,
    size: sale.size ?? '',
    idsInSale: new Set(items.map((row) => row.productId)),
  }
  const { processingDetails, validation } = result
  return {
    items,
    shopId: sale.shopId,
    candidates: candidateRows(productsToAdd(goods.products, scope), stockOf),
    goods: new Map(goods.products.map((product) => [product.id, candidateRow(product, stockOf(product))])),
    kind: kindName(kindOf(sale.category)),
    size: sale.size ?? '',
    photos: result.imageUrls,
    read: {
      sale,
      shopName,
      skipped,
      seconds: processingDetails && processingDetails.totalTimeMs / 1000,
      validation,
    },
  }
}

function ofTyping(app: App, source: TypedSource): Summary {
  const { typed, goods, unsold, category = '', range = '', stockOf, notes, isNew } = source
  const products = byId(goods.products)
  return {
    items: typedRows(typed, products, stockOf, app.get(Bhasha).of(olderTexts).unknown),
    shopId: goods.shopId,
    // A bottle costs what it would have cost in the entry.
    candidates: candidateRows(unsold, ({ id }) => stockOf(id), priceOf),
    kind: category && kindName(kindOf(category)),
    size: range,
    photos: [],
    notes,
    needsProducts: isNew,
    confirm: (rows) => confirmedItems(rows, typed, products),
  }
}

/** The sheets are asked for anew: lists cut long ones, and somebody may have changed them or their order. */
async function ofBooks(app: App, { kind, range, records }: StoredSource): Promise<Summary> {
  const server = app.get(ApiClient)
  const whole = await Promise.all(records.map(async (record) => (await dailySale(server, record.id)).data ?? record))
  const items = storedRows(whole, kind, range, app.get(Bhasha).of(olderTexts).unknown)
  const shown = new Set(items.map(({ recordId }) => recordId))
  const photos = whole.filter(({ id }) => shown.has(id)).flatMap(({ imageUrls }) => imageUrls)
  return { items, candidates: [], kind: kindName(kind), size: range, photos: [...new Set(photos.filter(Boolean))] }
}
