import { mapConcurrent } from '#core/async/mapConcurrent.ts'
import { InApp } from '#core/InApp.ts'
import type { EntryId } from '#core/pending/EntryId.ts'
import type { BookingTime } from '#core/pending/FormDay.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { apiPath } from '#core/server/apiPath.ts'
import { withRequestId } from '#core/server/withRequestId.ts'
import { utcInstant } from '#core/time/wireTime.ts'
import {
  lineCount,
  readTransfer,
  readTransfers,
  type StockTransfer,
  type StockTransferLine,
  type StockTransferStatus,
} from './StockTransfer.ts'

const PATH = '/api/inventory/transfers'
/** So many at once. */
export const TRANSFERS = 100

export interface NewTransfer {
  readonly fromShopId: string
  readonly toShopId: string
  /** Each with one bottle or more. */
  readonly lines: readonly StockTransferLine[]
  readonly transferDate: BookingTime
  readonly notes?: string | undefined
}

/** Requests go through `TransferBooking`, decisions through `transferDecision`: either may have arrived without an answer. */
export class StockTransferService extends InApp {
  readonly #server = this.app.get(ApiClient)

  /** Those to and from a shop, the newest first or from a later one on; of every status unless one is given. */
  getTransfers(shopId?: string, status?: StockTransferStatus, from = 0) {
    const query = {
      limit: String(TRANSFERS),
      offset: String(from),
      ...(status && { status }),
      ...(shopId && { shop_id: shopId }),
    }
    return this.#server.get(PATH, { query, read: readTransfers })
  }

  /** A list may come without their goods. One that can't be had stays as it is. */
  withItems = (listed: readonly StockTransfer[]): Promise<StockTransfer[]> =>
    mapConcurrent(listed, async (one) =>
      one.items.length >= lineCount(one) ? one : ((await this.getTransfer(one.id)).data ?? one),
    )

  getTransfer = (id: string) => this.#server.get(apiPath`/api/inventory/transfers/${id}`, { read: readTransfer })

  createTransferRequest({ fromShopId, toShopId, lines, transferDate, notes }: NewTransfer, id: EntryId) {
    const body = {
      from_shop_id: fromShopId,
      to_shop_id: toShopId,
      transfer_date: utcInstant(transferDate),
      ...(notes && { notes }),
      items: lines.map(({ productId, quantity }) => ({ product_id: productId, quantity })),
    }
    return this.#server.post(PATH, { body: withRequestId(body, id), read: readTransfer })
  }

  approveTransfer = (transfer: string, id: EntryId) => this.#decide(transfer, 'approve', {}, id)

  rejectTransfer = (transfer: string, reason: string, id: EntryId) => this.#decide(transfer, 'reject', { reason }, id)

  cancelTransfer = (transfer: string, id: EntryId) => this.#decide(transfer, 'cancel', {}, id)

  #decide = (transfer: string, step: string, said: object, id: EntryId) =>
    this.#server.post(apiPath`/api/inventory/transfers/${transfer}/${step}`, {
      body: withRequestId(said, id),
      read: readTransfer,
    })
}
