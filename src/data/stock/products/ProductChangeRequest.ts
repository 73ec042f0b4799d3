import type { App } from '#core/App.ts'
import { isJsonObject, type JsonFields, listOf } from '#core/json/JsonFields.ts'
import { toPaise } from '#core/money/rupees.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import type { Product } from '#data/stock/products/Product.ts'
import { ProductService } from '#data/stock/products/ProductService.ts'
import { normalizeBrandName } from './normalizeBrandName.ts'
import { listedDecision, type MayApprove, type RequestStatus, type StockDecision } from './StockDecision.ts'

/** A new MRP, in rupees, or a new name that somebody asks for. */
export type ProductChangeRequest = Readonly<ReturnType<typeof readProductChange>>

const readProductChange = (json: JsonFields) => ({
  id: json.anyText('id') ?? '',
  productId: json.anyText('product_id') ?? '',
  productName: json.anyText('product_name') ?? '',
  size: json.anyText('size') ?? '',
  /** When it was asked for. */
  currentMrp: json.anyNumber('current_mrp'),
  proposedMrp: json.anyNumber('proposed_mrp'),
  proposedName: json.anyText('proposed_name') || undefined,
  requestedBy: json.anyText('requested_by') || undefined,
  requestedByName: json.anyText('requested_by_name') ?? '',
  createdAt: json.anyDateTime('created_at'),
})

function readProductChanges(json: unknown): ProductChangeRequest[] {
  const list = isJsonObject(json) ? json.requests : undefined
  return Array.isArray(list) ? listOf(readProductChange, 'skip')(list) : []
}

export const getProductChanges = (server: ApiClient, status: RequestStatus = 'pending') =>
  server.get('/api/inventory/product-change-requests', {
    query: { status, page_size: '100' },
    read: readProductChanges,
  })

/** More than any firm has. */
const ALL = 4000
/** So many are searched for one by one. */
const FEW = 10

/** The products that these are about, as they are now; undefined when they can't be had. */
export async function changedProducts(
  app: App,
  requests: readonly Pick<ProductChangeRequest, 'productId' | 'productName'>[],
): Promise<ReadonlyMap<string, Product> | undefined> {
  const read = async (search?: string) =>
    (await app.get(ProductService).getProducts({ search, limit: ALL })).data?.products
  const byId = (products: readonly Product[]) => new Map(products.map((product) => [product.id, product]))
  // A firm has thousands of them, and most requests are about two or three.
  const names = [...new Set(requests.map(({ productName }) => productName))]
  const lists = names.length > FEW ? [] : await Promise.all(names.map(read))
  const found = byId(lists.flatMap((list) => list ?? []))
  if (requests.every(({ productId }) => found.has(productId))) return found
  // Some have got another name since.
  const all = lists.includes(undefined) ? undefined : await read()
  return all && byId(all)
}

/** What waits for a decision, each with its product as it is now, where that can be had. */
export async function getPendingChanges(app: App) {
  const answer = await getProductChanges(app.get(ApiClient))
  const { data = [] } = answer
  const products = await changedProducts(
    app,
    data.filter(({ productId }) => productId),
  )
  return new ApiResponse({ ...answer, data: data.map((one) => ({ ...one, now: products?.get(one.productId) })) })
}

/** Whether it is still as it was when the change was asked for. */
export function isUntouched({ currentMrp, productName, proposedName }: ProductChangeRequest, now: Product): boolean {
  if (!proposedName) return currentMrp === undefined || toPaise(currentMrp) === toPaise(now.mrp)
  return [now.name, now.displayName].some((name) => normalizeBrandName(name) === normalizeBrandName(productName))
}

/** Approving changes the product in all shops of the firm. */
export const productChangeDecision = (app: App, id: string, mayApprove?: MayApprove): StockDecision =>
  listedDecision(app, id, {
    kind: 'product-change-requests',
    method: 'post',
    mayApprove,
    list: (status) => getProductChanges(app.get(ApiClient), status),
  })
