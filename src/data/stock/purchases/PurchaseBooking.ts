import { InApp } from '#core/InApp.ts'
import type { Booking, SentTry } from '#core/pending/Booking.ts'
import type { EntryId } from '#core/pending/EntryId.ts'
import { addDays } from '#core/time/businessDay.ts'
import { bottlesByProduct } from '#data/stock/products/bottlesByProduct.ts'
import { StockTaazgi } from '#data/stock/stock/StockTaazgi.ts'
import { billsAround } from './billsAround.ts'
import { type CreateStockPurchaseRequest, purchaseTotals } from './newPurchase.ts'
import type { StockPurchase } from './StockPurchase.ts'
import { StockPurchaseProvider } from './StockPurchaseProvider.ts'
import { StockPurchaseService } from './StockPurchaseService.ts'

/** A delivery that is typed or counted, on its way into the books. */
export class PurchaseBooking extends InApp {
  /** As the server has it, where that can be read. */
  purchase: StockPurchase | undefined
  readonly #purchases = this.app.get(StockPurchaseProvider)
  readonly #service = this.app.get(StockPurchaseService)

  readonly booking: Booking<CreateStockPurchaseRequest> = {
    before: async (request) => (await this.#equal(request))?.map(({ id }) => id),
    look: async (request, sent) => {
      const equal = await this.#equal(request)
      return equal && this.#take(this.#own(equal, sent), sent.id)
    },
    around: (request) => billsAround(this.app, request),
    send: async (request, id, first) => {
      const answer = await this.#service.createPurchaseRequest(request, id)
      // It is made, also where the answer can't be read.
      if (answer.success) this.#take(answer.data ?? this.#own((await this.#equal(request)) ?? [], first), id)
      return answer
    },
    onSaved: () => this.app.get(StockTaazgi).raise(),
  }

  /** Whoever made them. */
  async #equal(request: CreateStockPurchaseRequest): Promise<readonly StockPurchase[] | undefined> {
    const { shopId, receiptDate } = request
    // The server's days may begin elsewhere.
    const days = { shopId, from: addDays(receiptDate, -1), to: addDays(receiptDate, 1) }
    return (await this.#purchases.allPurchases(days))?.filter((one) => reads(one, request))
  }

  /** What equals it, and has come from this person since the first try, is it. */
  #own(equal: readonly StockPurchase[], { id, before, since, me }: SentTry): StockPurchase | undefined {
    const isNew = (one: StockPurchase) =>
      before ? !before.includes(one.id) : one.createdAt.getTime() + 1000 > since.getTime()
    return equal.find(
      (one) => (one.createdById ?? me) === me && isNew(one) && !this.#purchases.isNotedForOther(one, id),
    )
  }

  #take(purchase: StockPurchase | undefined, id: EntryId): boolean {
    if (!purchase) return false
    this.purchase = purchase
    this.#purchases.noteEntered(purchase.id, id)
    return true
  }
}

/** Whether it says the same as the form did. What a server doesn't list of it can't differ. */
function reads(purchase: StockPurchase, request: CreateStockPurchaseRequest): boolean {
  const { vendorId = '', receiptNumber = '', notes = '', items, printedTotal } = request
  const [listed, sent] = [bottlesByProduct(purchase.items), bottlesByProduct(items)]
  const lines = items.map(({ totalPrice }) => totalPrice)
  const { subtotal, total } = purchaseTotals(lines, printedTotal)
  const isNear = (one: number, other: number) => Math.abs(one - other) < 1
  return (
    (purchase.vendorId ?? '') === vendorId &&
    (purchase.receiptNumber ?? '') === receiptNumber &&
    listed.size === sent.size &&
    [...sent].every(([id, bottles]) => listed.get(id) === bottles) &&
    isNear(purchase.subtotal, subtotal) &&
    isNear(purchase.totalAmount, total) &&
    (purchase.notes ?? notes) === notes
  )
}
