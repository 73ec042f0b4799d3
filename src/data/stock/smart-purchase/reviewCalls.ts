import type { App } from '#core/App.ts'
import { JsonFields } from '#core/json/JsonFields.ts'
import { type EntryId, idNeverSentAgain } from '#core/pending/EntryId.ts'
import { PhotoWorker } from '#core/photos/PhotoWorker.ts'
import { reducePhoto } from '#core/photos/reducePhoto.ts'
import type { ApiResponse } from '#core/server/ApiResponse.ts'
import { apiPath } from '#core/server/apiPath.ts'
import type { ServerRequest } from '#core/server/ServerRequest.ts'
import { ServerTransport } from '#core/server/ServerTransport.ts'
import { serviceCall } from '#core/server/serviceCall.ts'
import { withRequestId } from '#core/server/withRequestId.ts'

// Apart from `SmartPurchaseService`, which has a bill read: these settle its rows.

const PATH = '/api/inventory/purchases/smart-purchase'

const ask = <T>(app: App, request: ServerRequest, read: (json: JsonFields) => T): Promise<ApiResponse<T>> =>
  serviceCall(
    app.get(ServerTransport),
    { once: true, ...request },
    { success: [200, 201], whole: true, read: (json) => read(new JsonFields(json)) },
  )

/** Where each product stood on the shop's last sale sheet. Empty without one, and when it can't be had. */
export async function fetchParchaOrder(app: App, shopId: string): Promise<ReadonlyMap<string, number>> {
  const request = { method: 'GET', path: `${PATH}/parcha-order`, query: { shop_id: shopId }, headSeconds: 10 } as const
  const read = (json: JsonFields) =>
    new Map(json.list('order', (one) => [one.anyText('product_id'), one.anyWhole('position') ?? 0] as const, 'skip'))
  const { data = new Map() } = await ask(app, request, read)
  data.delete(undefined)
  return data as ReadonlyMap<string, number>
}

/** What a shop has last corrected a product's cost to. */
export type ShopLearnedRate = Readonly<ReturnType<typeof readLearnedRate>>
const readLearnedRate = (json: JsonFields) => ({
  productId: json.anyText('product_id') ?? '',
  /** In rupees, of one bottle. */
  rate: json.anyNumber('rate') ?? 0,
  /** How often it was corrected. */
  corrections: json.anyWhole('corrections') ?? 0,
})

/** undefined when the shop has learned none, or it can't be had. */
export async function getShopLearnedRate(
  app: App,
  shopId: string,
  productId: string,
): Promise<ShopLearnedRate | undefined> {
  const path = apiPath`/api/inventory/shop-product-rates/${shopId}/${productId}`
  const request = { method: 'GET', path, headSeconds: 10 } as const
  return (await ask(app, request, readLearnedRate)).data
}

/** A product that the shop has now, so that bottles of it can be booked. */
export type OnboardResult = Readonly<ReturnType<typeof readOnboarded>>
const readOnboarded = (json: JsonFields) => ({
  productId: json.anyText('product_id') ?? '',
  brandName: json.anyText('brand_name') ?? '',
})

/** A brand that no catalogue has, as somebody has typed it. Amounts in rupees. */
export interface NewProductOnboardForm {
  readonly brandName: string
  readonly sizeMl: number
  readonly category: 'English' | 'Beer'
  readonly mrp: number
  readonly cost: number
}

const onboard = (app: App, call: string, json: object, id: EntryId): Promise<ApiResponse<OnboardResult>> =>
  ask(app, { method: 'POST', path: `${PATH}/${call}`, json: withRequestId(json, id), headSeconds: 20 }, readOnboarded)

/** A repeat makes a second product: `NewProducts` looks first. */
export const onboardNew = (app: App, shopId: string, form: NewProductOnboardForm, id: EntryId) => {
  const { brandName, sizeMl, category, mrp, cost } = form
  const json = { shop_id: shopId, brand_name: brandName, size_ml: sizeMl, category, mrp, cost }
  return onboard(app, 'onboard-new', json, id)
}

interface FromMaster {
  /** Of the catalogue, or a product of another shop of the firm. */
  readonly brandId: string
  readonly sizeMl: number
  /** In rupees, of one bottle. */
  readonly cost: number
}

/** A repeat makes a second product here, too. */
export const onboardFromMaster = (app: App, shopId: string, { brandId, sizeMl, cost }: FromMaster, id: EntryId) => {
  const json = { saas_brand_id: brandId, shop_id: shopId, size_ml: sizeMl, cost_price: cost }
  return onboard(app, 'onboard-from-master', json, id)
}

/** The supplier of a bill, as its user has entered him. */
export interface BillVendor {
  readonly name: string
  readonly gst: string
  readonly address: string
  readonly phone: string
}

export type VendorCreateResponse = Readonly<ReturnType<typeof readVendorCreated>>
const readVendorCreated = (json: JsonFields) => ({
  vendorId: json.anyText('vendor_id') ?? '',
  vendorName: json.anyText('vendor_name') ?? '',
  /** false: he was there before. */
  isNew: json.anyText('action') === 'created',
})

/** The server knows him again by GST number or name, so a repeat adds no second one. */
export function createBillVendor(app: App, vendor: BillVendor): Promise<ApiResponse<VendorCreateResponse>> {
  const [name, gst, address, phone] = [vendor.name, vendor.gst, vendor.address, vendor.phone].map((text) => text.trim())
  const json = {
    detected_name: name,
    ...(gst && { gst_number: gst }),
    ...(address && { address }),
    ...(phone && { phone }),
  }
  const request = {
    method: 'POST',
    path: `${PATH}/vendor`,
    json: withRequestId(json, idNeverSentAgain()),
    headSeconds: 20,
  } as const
  return ask(app, request, readVendorCreated)
}

interface PastPurchase {
  readonly shopId: string
  /** As the bill names it. */
  readonly name: string
  readonly sizeMl: number
  readonly candidates: readonly string[]
  /** Of an older bill on which the brand stands with its variety. */
  readonly photo: Blob
}

const LONGEST_SIDE = 4096

/** Without a product it has resolved nothing, whatever else it says. */
export type PastPurchaseAnswer = Readonly<ReturnType<typeof readPastPurchase>>
const readPastPurchase = (json: JsonFields) => ({
  productId: json.anyText('product_id') ?? '',
  productName: json.anyText('product_name') ?? '',
  brandResolved: json.anyText('brand_resolved') ?? '',
})

/** Which of a brand's varieties a row means, as an older bill tells. */
export async function disambigFromPastPurchase(app: App, past: PastPurchase) {
  const bounds = { width: LONGEST_SIDE, height: LONGEST_SIDE, quality: 88 }
  const photo = await reducePhoto(app.get(PhotoWorker), past.photo, bounds).catch(() => past.photo)
  const form = new FormData()
  form.append('shop_id', past.shopId)
  form.append('gp_canonical', past.name)
  form.append('size_ml', String(past.sizeMl))
  if (past.candidates.length > 0) form.append('candidate_ids', past.candidates.join(','))
  form.append('image', photo.slice(0, photo.size, 'image/jpeg'), 'past_purchase.jpg')
  return ask(app, { method: 'POST', path: `${PATH}/disambig`, form, headSeconds: 90 }, readPastPurchase)
}
