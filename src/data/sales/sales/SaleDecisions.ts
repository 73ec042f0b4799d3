import { InApp } from '#core/InApp.ts'
import { toPaise } from '#core/money/rupees.ts'
import type { SureSave } from '#core/pending/SureSave.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import { approveSale, type RevertProof, rejectSale, revertDailySale } from '#data/sales/sale-entry/saleEntryCalls.ts'
import type { DailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import { CHANGED_MEANWHILE, dailySale, refusalIfChanged } from '#data/sales/sales/dailySalesCalls.ts'
import { SalesTaazgi } from '#data/sales/sales/SalesTaazgi.ts'
import { paymentOf } from './paymentOf.ts'

/** What is decided about a sale, each once, whatever becomes of the answer. Who shows sales hears of it. */
export class SaleDecisions extends InApp {
  readonly #server = this.app.get(ApiClient)
  readonly #changes = this.app.get(SalesTaazgi)

  /** Its bottles leave the shelf. `seen`: as it stands before whoever approves it. */
  approve = (saving: SureSave, seen: DailySalesRecord) =>
    this.#decide(
      saving,
      seen.id,
      async (id) => (await this.#refusalIfChanged(seen)) ?? approveSale(this.#server, seen.id, id),
      (status) => status === 'approved',
    )

  /** `path`: where that screen's sales are decided. */
  sendBack = (saving: SureSave, id: string, reason: string, path?: string) =>
    this.#decide(
      saving,
      id,
      (requestId) => rejectSale(this.#server, id, reason, requestId, path),
      (status) => status === 'rejected',
    )

  /** Takes an approval back: its bottles return to the shelf. */
  revert = (saving: SureSave, id: string, proof: RevertProof) =>
    this.#decide(
      saving,
      id,
      (requestId) => revertDailySale(this.#server, id, proof, requestId),
      (status) => status !== 'approved',
    )

  #refusalIfChanged(seen: DailySalesRecord): Promise<ApiResponse | undefined> {
    const isAsSeen = (now: DailySalesRecord) =>
      now.status !== 'pending' ||
      (toPaise(now.totalSales) === toPaise(seen.totalSales) &&
        ['', paymentOf(now)].includes(paymentOf(seen)) &&
        // Lists name only the first rows.
        seen.items.every(({ quantity }, at) => quantity === now.items[at]?.quantity))
    return refusalIfChanged(this.#server, seen.id, isAsSeen, new ApiResponse({ ...CHANGED_MEANWHILE, statusCode: 409 }))
  }

  async #decide(
    saving: SureSave,
    id: string,
    send: Parameters<SureSave['save']>[0],
    isDone: (status: string) => boolean,
  ): Promise<Awaited<ReturnType<SureSave['save']>>> {
    const end = await saving.save(send, async () => {
      const { data } = await dailySale(this.#server, id)
      return data && { isDone: isDone(data.status) }
    })
    // After a conflict the sale isn't what the list shows: a colleague has decided.
    if (end === 'saved' || saving.refusal?.statusCode === 409) this.#changes.raise()
    return end
  }
}
