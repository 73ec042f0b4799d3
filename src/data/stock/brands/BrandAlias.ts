/*
 * Turns the server's JSON about aliases into plain records. The list answer and the answer to a
 * creation both pass their entries through `readBrandAlias`, so an alias has the same shape
 * wherever it comes from, and a missing field becomes a default or undefined.
 */
import type { JsonFields } from '#core/json/JsonFields.ts'

/** What the registers of a shop, or of all, call a product: photographed pages are read by it. */
export interface BrandAlias {
  readonly id: string
  readonly aliasName: string
  readonly canonicalBrandName: string
  readonly productId: string | undefined
  /** Missing for one that holds in all shops. */
  readonly shopId: string | undefined
  readonly source: string
  readonly occurrenceCount: number
  readonly lastUsedAt: Date | undefined
}

export interface BrandAliasListResult {
  readonly tenantAliases: readonly BrandAlias[]
  readonly shopAliases: readonly BrandAlias[]
}

export interface BrandAliasCreateResult {
  readonly created: boolean
  /** Why it wasn't. */
  readonly message: string | undefined
  readonly alias: BrandAlias | undefined
}

export const readBrandAliasList = (e: JsonFields): BrandAliasListResult => ({
  tenantAliases: e.anyList('tenant_aliases', readBrandAlias),
  shopAliases: e.anyList('shop_aliases', readBrandAlias),
})

/**
 * `BrandAliasService` turns `created: false` into a conflict and carries `message` along as the
 * reason.
 */
export const readCreatedAlias = (e: JsonFields): BrandAliasCreateResult => ({
  created: e.isTrue('created'),
  message: e.nonEmptyText('message'),
  alias: e.object('alias', readBrandAlias, 'skip'),
})

const readBrandAlias = (e: JsonFields): BrandAlias => {
  // Counts only when it is a JSON number: 2.7 becomes 2, while the text "3" or a missing field
  // becomes 0.
  const count = e.value('occurrence_count')
  return {
    id: e.anyText('id') ?? '',
    aliasName: e.anyText('alias_name') ?? '',
    canonicalBrandName: e.anyText('canonical_brand_name') ?? '',
    productId: e.nonEmptyText('product_id'),
    shopId: e.nonEmptyText('shop_id'),
    source: e.anyText('source') ?? 'manual',
    occurrenceCount: typeof count === 'number' ? Math.trunc(count) : 0,
    lastUsedAt: e.anyDateTime('last_used_at'),
  }
}
