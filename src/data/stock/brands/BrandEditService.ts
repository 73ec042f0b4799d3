/*
 * Fetches the choices for the product editor and stores its changes. Reads go through `#ask`;
 * answers about sizes are then decoded by `sizesIn`, which gives undefined for whatever can't be
 * used and leaves the fallback to its caller. Categories and subcategories share `#list`, which
 * hands failures on instead. `updateProduct` sends the entry's id along with the changes.
 */
import { InApp } from '#core/InApp.ts'
import { type JsonFields, listOf, type Read } from '#core/json/JsonFields.ts'
import { AppLogger } from '#core/logging/AppLogger.ts'
import type { EntryId } from '#core/pending/EntryId.ts'
import { ApiResponse, asObject } from '#core/server/ApiResponse.ts'
import { apiPath } from '#core/server/apiPath.ts'
import { failureOf } from '#core/server/failureOf.ts'
import type { ServerReply, ServerRequest } from '#core/server/ServerRequest.ts'
import { ServerTransport } from '#core/server/ServerTransport.ts'
import { withRequestId } from '#core/server/withRequestId.ts'
import { type BrandCategory, type BrandSubcategory, readBrandCategory, readBrandSubcategory } from './BrandMetadata.ts'

const SECONDS = 10

/** Offered for a category whose own sizes can't be had. */
const USUAL_SIZES = '30ml 50ml 60ml 90ml 180ml 330ml 375ml 500ml 650ml 750ml 1L 1.5L 2L'.split(' ')

/** What the editor of a product asks the server. */
export class BrandEditService extends InApp {
  readonly #server = this.app.get(ServerTransport)

  getCategories = (): Promise<ApiResponse<BrandCategory[]>> => this.#list('categories', readBrandCategory)
  getSubcategories = (): Promise<ApiResponse<BrandSubcategory[]>> => this.#list('subcategories', readBrandSubcategory)

  /** Undefined once the session is over; never a failure else. */
  async getSizesOf(categoryId: string): Promise<string[] | undefined> {
    const reply = await this.#ask('/api/inventory/category-sizes', { category_id: categoryId })
    // Has to come before `sizesIn`, which would give undefined for a 401 too and so offer the
    // usual sizes after the session is over.
    if (reply.answered && reply.status === 401) return undefined
    const sizes = sizesIn(reply, (json) => json.anyText('size') ?? '')
    // An empty list from the server stays empty; only undefined brings the usual sizes. Blank
    // names are dropped.
    return sizes ? sizes.filter(Boolean) : USUAL_SIZES
  }

  /** The sizes of all categories; none when they can't be had. */
  async getCategorySizes() {
    const read = (json: JsonFields) => ({
      categoryId: json.anyText('category_id') ?? '',
      sizeName: json.anyText('size_name') ?? '',
    })
    // A 401 ends as an empty list here, unlike in `getSizesOf`.
    return sizesIn(await this.#ask('/api/inventory/category-sizes'), read) ?? []
  }

  async updateProduct(product: string, changes: object, id: EntryId): Promise<ApiResponse> {
    const path = apiPath`/api/inventory/products/${product}`
    const json = withRequestId(changes, id)
    const reply = await this.#server.send({ method: 'PUT', path, json, headSeconds: SECONDS })
    if (!reply.answered || reply.status !== 200) return failureOf(reply)
    const body = asObject(reply.json) ?? {}
    if (body.id || body.success === true) return ApiResponse.done()
    // A plain "no" is a refusal; from anything else nobody can tell.
    return new ApiResponse({ ...failureOf(reply), statusCode: body.success === false ? 400 : undefined })
  }

  async #list<T>(what: 'categories' | 'subcategories', read: Read<T>): Promise<ApiResponse<T[]>> {
    const reply = await this.#ask(`/api/inventory/brand-${what}`)
    if (!reply.answered || reply.status !== 200) return failureOf(reply, { isRead: true })
    const body = asObject(reply.json) ?? {}
    // The first array wins: under `data`, then under the list's own name, then the whole answer.
    // With `data` an object and `categories` an array, the latter is taken.
    const list = [body.data, body[what], reply.json].find(Array.isArray)
    try {
      if (list) return ApiResponse.done(listOf(read)(list))
    } catch (error) {
      AppLogger.error(`The ${what} of brands can't be read`, error)
    }
    // Reached with status 200 but no readable list: the server's own words go first, and without
    // them the reason is "unreadable".
    const failure = failureOf<T[]>(reply, { isRead: true })
    return failure.said ? failure : new ApiResponse<T[]>({ ...failure, reason: 'unreadable' })
  }

  #ask = (path: string, query?: ServerRequest['query']) =>
    this.#server.send({ method: 'GET', path, headSeconds: SECONDS, ...(query && { query }) })
}

/**
 * Undefined means that nothing usable came, an empty array that there are no sizes; callers rely
 * on the difference.
 */
function sizesIn<T>(reply: ServerReply, read: Read<T>): T[] | undefined {
  if (!reply.answered) return undefined
  const body = asObject(reply.json) ?? {}
  // Stricter than `#list`: besides status 200 the body must say `success: true`.
  if (reply.status !== 200 || body.success !== true) return undefined
  try {
    return listOf(read)(body.data)
  } catch (error) {
    AppLogger.error('The sizes of a category can’t be read', error)
    return undefined
  }
}
