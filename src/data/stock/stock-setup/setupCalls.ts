import type { App } from '#core/App.ts'
import { JsonFields, type JsonObject, objectOf } from '#core/json/JsonFields.ts'
import type { EntryId } from '#core/pending/EntryId.ts'
import { ApiResponse, asObject } from '#core/server/ApiResponse.ts'
import { apiPath } from '#core/server/apiPath.ts'
import { messageOrError } from '#core/server/errorWords.ts'
import { failureOf } from '#core/server/failureOf.ts'
import type { ServerRequest } from '#core/server/ServerRequest.ts'
import { ServerTransport } from '#core/server/ServerTransport.ts'
import { serviceCall } from '#core/server/serviceCall.ts'
import { withRequestId } from '#core/server/withRequestId.ts'
import { readStockSetupAudit, type StockSetupAudit } from './SmartStockResult.ts'
import { readStockSetupRecord, type StockSetupRecord } from './StockSetupRecord.ts'

// Apart from `SmartStockService`: the home asks for a shop's state, and needs nothing of this.

const PATH = '/api/inventory/stocks/smart-setup'
/** Below it a figure was hard to read. */
export const USUAL_THRESHOLD = 0.7

const ask = <T>(app: App, request: ServerRequest, read: (json: JsonFields) => T) =>
  serviceCall(app.get(ServerTransport), { once: true, ...request }, { read: objectOf(read), whole: true })

/** How sure the server must be of a figure, so that nobody has to look at it. */
export async function getCalibrationThreshold(app: App): Promise<number> {
  const request = { method: 'GET', path: `${PATH}/calibration`, headSeconds: 6 } as const
  const { data = USUAL_THRESHOLD } = await ask(app, request, (json) => json.number('threshold'))
  return data
}

/** What waits for approval in a shop. */
export function getPendingRecords(app: App, shopId: string): Promise<ApiResponse<StockSetupRecord[]>> {
  const query = { page_size: '100', ...(shopId && { shop_id: shopId }), status: 'pending' }
  const request = { method: 'GET', path: `${PATH}/records`, query, headSeconds: 10 } as const
  return ask(app, request, (json) => json.list('records', readStockSetupRecord, 'skip'))
}

interface AuditQuery {
  readonly categoryId?: string | undefined
  readonly size?: string | undefined
}

/** Products and brands that need attention; undefined when it can't be said now. */
export async function getSetupAudit(app: App, of: AuditQuery = {}): Promise<StockSetupAudit | undefined> {
  const query = { ...(of.categoryId && { category_id: of.categoryId }), ...(of.size && { size: of.size }) }
  const request = { method: 'GET', path: `${PATH}/audit`, query, headSeconds: 10 } as const
  const { success, data } = await ask(app, request, (json) => json.object('audit', readStockSetupAudit))
  return success ? data : undefined
}

/** Makes a product of the shop one of the catalogue's brands. Answers the brand's name, '' when it has none. */
export const linkToMaster = (app: App, productId: string, brandId: string, id: EntryId): Promise<ApiResponse<string>> =>
  ask(
    app,
    {
      method: 'POST',
      path: apiPath`/api/inventory/products/${productId}/link-master`,
      json: withRequestId({ saas_brand_id: brandId }, id),
      headSeconds: 15,
    },
    (json) => json.anyText('master_display_name') || json.anyText('master_name') || '',
  )

/** What the server makes of products without a brand, each by itself. */
export type OrphanAutofix = Readonly<ReturnType<typeof readAutofix>>
const readAutofix = (json: JsonFields) => {
  const productId = (one: JsonFields) => one.anyText('product_id') ?? ''
  return {
    linked: json.anyList('linked', (one) => ({
      productId: productId(one),
      originalName: one.anyText('original_name') ?? '',
      masterName: one.anyText('master_name') ?? '',
      /** In percent. */
      score: one.anyNumber('score') ?? 0,
    })),
    /** Somebody has to choose their brand. */
    flagged: json.anyList('flagged', productId),
    deleted: json.anyList('deleted', productId),
  }
}

/** A trial changes nothing. */
export const autofixOrphans = (app: App, isTrial: boolean): Promise<ApiResponse<OrphanAutofix>> =>
  ask(
    app,
    {
      method: 'POST',
      path: '/api/inventory/orphans/autofix',
      query: { dry_run: String(isTrial) },
      headSeconds: 30,
    },
    readAutofix,
  )

export interface StockToApply {
  readonly shopId: string
  readonly items: readonly JsonObject[]
  readonly notes: string
  readonly categoryId?: string | undefined
  readonly size?: string | undefined
  /** "opening", "total" or "closing" */
  readonly stockColumn: string
  readonly sessionIds: readonly string[]
  readonly imageUrls: readonly string[]
}

export type StockApplied = Readonly<ReturnType<typeof readApplied>>
const readApplied = (json: JsonFields) => ({
  /** "pending_approval": nothing stands on the shelves yet. */
  status: json.anyText('status') ?? '',
  message: json.anyText('message') ?? '',
  received: json.anyWhole('items_received'),
  applied: json.anyWhole('items_applied'),
  failed: json.anyWhole('items_failed') ?? 0,
  products: json.anyWhole('products_set', 'items_applied'),
  /** Products without bottles that went. */
  removed: json.anyWhole('cleaned_up') ?? 0,
  errors: json.anyTexts('errors'),
})

/** Puts these rows into the shop's books. Only `OpeningStock` calls it: sent twice, it would undo a sale in between. */
export async function applyStock(app: App, stock: StockToApply, id: EntryId): Promise<ApiResponse<StockApplied>> {
  const reply = await app.get(ServerTransport).send({
    method: 'POST',
    path: `${PATH}/apply`,
    tenant: 'needed',
    json: withRequestId(
      {
        shop_id: stock.shopId,
        items: stock.items,
        notes: stock.notes,
        category_id: stock.categoryId || undefined,
        size: stock.size || undefined,
        stock_column: stock.stockColumn,
        session_ids: stock.sessionIds.length > 0 ? stock.sessionIds : undefined,
        image_urls: stock.imageUrls.length > 0 ? stock.imageUrls : undefined,
      },
      id,
    ),
    headSeconds: 150,
    once: true,
  })
  if (!reply.answered) return failureOf(reply)
  const { status, json } = reply
  const data = readApplied(new JsonFields(asObject(json) ?? {}))
  const isTaken = status === 200 || status === 201
  if (isTaken && data.status !== 'failed' && hasSome(data)) {
    return new ApiResponse({ success: true, statusCode: status, data })
  }
  // A 200 that has taken nothing is a clear no.
  const statusCode = isTaken ? 422 : status
  return new ApiResponse({ ...failureOf(reply, { words: messageOrError }), statusCode, data })
}

/** Whether any row is taken. An answer "partial" without one is a failure: else the checked rows would be thrown away. */
function hasSome({ status, received, applied, products }: StockApplied): boolean {
  if (status === 'pending_approval' || received === 0) return true
  const isCounted = received !== undefined || applied !== undefined
  return !isCounted || (applied ?? products ?? 0) > 0
}
