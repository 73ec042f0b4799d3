import type { App } from '#core/App.ts'
import { type MasterBrand, searchMasterBrands } from '#data/stock/brands/searchMasterBrands.ts'
import { PickRows } from '#kit/pick/PickRows.ts'

export interface MasterNamesFilter {
  readonly size?: string | undefined
  readonly categoryId?: string | undefined
}

export interface MasterName extends MasterBrand {
  /** It came without a search. */
  readonly isPopular: boolean
}

/** What the catalogue has for a name that is being typed; for none yet, the popular brands. Other filters, another one. */
export const masterNames = (app: App, filter: MasterNamesFilter): PickRows<MasterName> =>
  new PickRows(app, {
    debounce: 180,
    search: async (typed) => {
      const text = typed.trim()
      const found = await searchMasterBrands(app, text, { ...filter, limit: text ? 12 : 15 })
      return found.success ? (found.data ?? []).map((brand) => ({ ...brand, isPopular: !text })) : found
    },
  })
