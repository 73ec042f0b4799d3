import { InApp } from '#core/InApp.ts'
import { isJsonObject, JsonFields } from '#core/json/JsonFields.ts'
import type { SureSave } from '#core/pending/SureSave.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import type { ApiResponse } from '#core/server/ApiResponse.ts'
import { saveRemoval } from './saveRemoval.ts'

/** What a merge would do, or has done. */
export type MergeResult = ReturnType<typeof readMerge>

function readMerge(json: unknown) {
  const fields = new JsonFields(isJsonObject(json) ? json : {})
  const count = (of: JsonFields, key: string) => {
    const value = of.json[key]
    return typeof value === 'number' ? Math.trunc(value) : 0
  }
  const kept = fields.object('canonical', (one) => one, 'skip')
  const counts = fields.object('repoint_counts', (one) => one, 'skip')
  return {
    name: kept?.anyText('name') ?? '',
    size: kept?.anyText('size') ?? '',
    duplicates: fields.list('duplicates', (one) => ({ name: one.anyText('name'), stock: count(one, 'stock') }), 'skip'),
    stockBefore: count(fields, 'stock_before'),
    stockAfter: count(fields, 'stock_after'),
    /** Sales, purchases … that name the extra rows. */
    linkedRecords: Object.keys(counts?.json ?? {}).reduce((sum, key) => sum + count(counts!, key), 0),
    message: fields.anyText('message')?.trim() ?? '',
  }
}

interface Merge {
  readonly shopId: string | undefined
  readonly canonicalId: string
  readonly duplicateIds: readonly string[]
}

/** Makes one product of several rows that are the same bottle. */
export class ProductMergeService extends InApp {
  readonly #server = this.app.get(ApiClient)

  /** Changes nothing. */
  preview = (merge: Merge) => this.#mergeProducts(merge, true)

  /** Answers what the server says of it, or nothing when it isn't done as far as anybody knows. */
  async merge(saving: SureSave, merge: Merge): Promise<string | undefined> {
    let message = ''
    const end = await saveRemoval(this.app, saving, {
      shopId: merge.shopId,
      ids: merge.duplicateIds,
      send: async () => {
        const answer = await this.#mergeProducts(merge, false)
        message = answer.data?.message ?? ''
        return answer
      },
    })
    return end === 'saved' ? message : undefined
  }

  #mergeProducts = ({ canonicalId, duplicateIds }: Merge, isDryRun: boolean): Promise<ApiResponse<MergeResult>> =>
    this.#server.post('/api/inventory/product-merge', {
      body: { canonical_id: canonicalId, duplicate_ids: duplicateIds, dry_run: isDryRun },
      read: readMerge,
    })
}
