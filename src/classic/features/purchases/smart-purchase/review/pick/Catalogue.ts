import type { App } from '#core/App.ts'
import { type MasterBrand, searchMasterBrands } from '#data/stock/brands/searchMasterBrands.ts'
import { PickRows } from '#kit/pick/PickRows.ts'

const FROM_LETTERS = 2

/** What the catalogue of all brands has for a text that somebody is typing. One letter finds everything, so it asks nothing. */
export class Catalogue {
  readonly #rows: PickRows<MasterBrand>

  constructor(app: App) {
    this.#rows = new PickRows<MasterBrand>(app, {
      items: [],
      debounce: 350,
      // A search that failed shows nothing: the shop's own products stay.
      search: async (text) => (await searchMasterBrands(app, text.trim(), { limit: 12 })).data ?? [],
    })
  }

  get found(): readonly MasterBrand[] {
    return this.#rows.value ?? []
  }

  type(text: string) {
    this.#rows.type(text.trim().length >= FROM_LETTERS ? text : '')
  }

  stop = () => this.#rows.stop()
}
