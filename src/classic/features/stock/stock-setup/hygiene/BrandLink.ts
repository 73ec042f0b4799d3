import type { App } from '#core/App.ts'
import { InApp } from '#core/InApp.ts'
import { SureSave } from '#core/pending/SureSave.ts'
import type { MasterBrand } from '#data/stock/brands/searchMasterBrands.ts'
import { linkToMaster } from '#data/stock/stock-setup/setupCalls.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { stockSetupTexts } from '../texts/index.ts'
import { areGone } from './areGone.ts'

/** One product on its way to its brand. */
export class BrandLink extends InApp {
  readonly saving: SureSave
  readonly #productId: string
  #brand: MasterBrand | undefined

  constructor(app: App, productId: string) {
    super(app)
    this.#productId = productId
    this.saving = new SureSave(app)
  }

  /** Without a brand the last one once more. Answers what it is called, once the product is linked. */
  async pick(brand = this.#brand): Promise<string | undefined> {
    if (!brand) return undefined
    if (!this.saving.locked) this.#brand = brand
    let name = brand.displayName || brand.brandName
    const end = await this.saving.save(
      async (id) => {
        const answer = await linkToMaster(this.app, this.#productId, brand.brandId, id)
        name = answer.data || name
        return answer
      },
      () => areGone(this.app, [this.#productId]),
    )
    return end === 'saved' ? name || this.app.get(Bhasha).of(stockSetupTexts).masterBrand : undefined
  }
}
