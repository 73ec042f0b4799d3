import { InApp } from '#core/InApp.ts'
import { objectOf } from '#core/json/JsonFields.ts'
import { type EntryId, idNeverSentAgain } from '#core/pending/EntryId.ts'
import type { SureSave } from '#core/pending/SureSave.ts'
import { ApiResponse, asObject } from '#core/server/ApiResponse.ts'
import { apiPath } from '#core/server/apiPath.ts'
import { ServerTransport } from '#core/server/ServerTransport.ts'
import { serviceCall } from '#core/server/serviceCall.ts'
import { withRequestId } from '#core/server/withRequestId.ts'
import { type BrandAlias, type BrandAliasListResult, readBrandAliasList, readCreatedAlias } from './BrandAlias.ts'

const PATH = '/api/sales/aliases'
/** Nobody waits for it: the work goes on. */
const LEARN_SECONDS = 10

/** A shortcut that comes of correcting a page. */
export interface LearnedAlias {
  readonly text: string
  readonly productId: string
  /** What the page was read as before. */
  readonly originalProductId?: string | undefined
  readonly shopId: string
}

interface NewBrandAlias {
  readonly text: string
  readonly productId: string
  /** Missing for all shops. */
  readonly shopId?: string | undefined
}

/** The short words of the shops' registers. */
export class BrandAliasService extends InApp {
  private readonly server = this.app.get(ServerTransport)

  /** The shortcuts for all shops, and for the one that is given. */
  fetchBrandAliases(shopId?: string): Promise<ApiResponse<BrandAliasListResult>> {
    const request = { method: 'GET', path: PATH, ...(shopId && { query: { shop_id: shopId } }) } as const
    return serviceCall(this.server, request, { read: objectOf(readBrandAliasList) })
  }

  /** `known`: the ids that stood in the list before. An equal one among them isn't ours. */
  add(saving: SureSave, alias: NewBrandAlias, known: readonly string[] = []) {
    const isIt = (one: BrandAlias) =>
      !known.includes(one.id) && one.productId === alias.productId && isSameText(one.aliasName, alias.text)
    return saving.save(
      (id) => this.create(alias, id),
      async () => {
        const { data } = await this.fetchBrandAliases(alias.shopId)
        return data && { isDone: (alias.shopId ? data.shopAliases : data.tenantAliases).some(isIt) }
      },
    )
  }

  /** Whether the next page is read by it. Sent twice it is the same one, so nobody has to look first. */
  async learn({ text, productId, originalProductId, shopId }: LearnedAlias): Promise<boolean> {
    const learned = { ocr_text: text, product_id: productId, original_product_id: originalProductId }
    const json = withRequestId({ ...learned, scope: 'shop', shop_id: shopId }, idNeverSentAgain())
    const request = { method: 'POST', path: PATH, json, tenant: 'needed', headSeconds: LEARN_SECONDS } as const
    const reply = await this.server.send({ ...request, once: true })
    if (!reply.answered || ![200, 201].includes(reply.status)) return false
    // The server may say yes and mean that the words stand for another product.
    const answer = asObject(reply.json)
    const there = asObject(answer?.alias)?.product_id
    return answer?.created !== false || there === productId
  }

  remove(saving: SureSave, { id, shopId }: BrandAlias) {
    return saving.save(
      () => this.delete(id),
      async () => {
        const { data } = await this.fetchBrandAliases(shopId)
        return data && { isDone: ![...data.tenantAliases, ...data.shopAliases].some((one) => one.id === id) }
      },
    )
  }

  private async create({ text, productId, shopId }: NewBrandAlias, id: EntryId): Promise<ApiResponse> {
    const alias = { ocr_text: text, product_id: productId, scope: shopId ? 'shop' : 'tenant', shop_id: shopId }
    const json = withRequestId(alias, id)
    const response = await serviceCall(
      this.server,
      { method: 'POST', path: PATH, json },
      { success: [200, 201], read: objectOf(readCreatedAlias) },
    )
    const { data } = response
    return response.success && data?.created === false ? maybeOurs({ ...response, said: data.message }) : response
  }

  private async delete(id: string): Promise<ApiResponse> {
    const response = await serviceCall(
      this.server,
      { method: 'DELETE', path: apiPath`/api/sales/aliases/${id}` },
      { read: () => true },
    )
    return response.statusCode === 404 ? maybeOurs(response) : response
  }
}

export const isSameText = (a: string, b: string): boolean => a.trim().toLowerCase() === b.trim().toLowerCase()

/** A browser may have made two tries of one, and this be the answer to the second: a conflict is looked up. */
const maybeOurs = (response: ConstructorParameters<typeof ApiResponse>[0]) =>
  new ApiResponse({ ...response, success: false, statusCode: 409 })
