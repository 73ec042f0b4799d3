import { InApp } from '#core/InApp.ts'
import type { EntryId } from '#core/pending/EntryId.ts'
import { newEntryId } from '#core/pending/EntryId.ts'
import { isRefusal } from '#core/server/isRefusal.ts'
import { ProductService } from './ProductService.ts'

interface Wanted {
  readonly productId: string
  readonly mrp: number
  readonly id: EntryId
}

/** The prices of several products, set one after another. */
export class NewPrices extends InApp {
  readonly #service = this.app.get(ProductService)
  /** It may still arrive, and would undo the next price: so it has to be settled first. */
  #doubtful: Wanted | undefined

  /** Answers true when a manager has to agree. */
  async set(productId: string, mrp: number) {
    const earlier = this.#doubtful
    if (earlier?.productId === productId && earlier.mrp === mrp) return this.#send(earlier)
    if (earlier) {
      const answer = await this.#send(earlier)
      if (this.#doubtful) return answer
    }
    return this.#send({ productId, mrp, id: newEntryId() })
  }

  async #send(wanted: Wanted) {
    const { productId, mrp, id } = wanted
    const answer = await this.#service.updateProductPricing(productId, mrp, id)
    this.#doubtful = !answer.success && answer.mayHaveArrived && !isRefusal(answer.statusCode) ? wanted : undefined
    return answer
  }
}
