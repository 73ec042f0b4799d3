/*
 * Puts the goods of a new request beside those of the pending transfers, for the caller to
 * compare.
 */
import type { App } from '#core/App.ts'
import type { Around } from '#core/pending/AlreadyWritten.ts'
import { notReadFirst } from '#core/pending/uponNow.ts'
import type { ApiResponse } from '#core/server/ApiResponse.ts'
import { bottlesByProduct } from '#data/stock/products/bottlesByProduct.ts'
import { type NewTransfer, StockTransferService } from './StockTransferService.ts'

/** What the receiver has still to confirm of the same two shops: two people may ask for one load. */
export async function transfersAround(
  app: App,
  { fromShopId, toShopId, lines }: Pick<NewTransfer, 'fromShopId' | 'toShopId' | 'lines'>,
): Promise<Around | ApiResponse> {
  const service = app.get(StockTransferService)
  const answer = await service.getTransfers(fromShopId, 'pending')
  // A failed look is handed on as such; an empty `there` would claim that nothing is waiting.
  if (!answer.data) return notReadFirst(answer)
  // The list has transfers to the shop as well as from it, so the direction is checked here: B to
  // A is no match for A to B.
  const open = answer.data.filter((one) => one.fromShopId === fromShopId && one.toShopId === toShopId)
  // The goods are fetched only after the filter, which spares calls for transfers of other shops.
  const there = (await service.withItems(open)).map(({ id, items, transferRef, requestedByName, createdAt: at }) => {
    return { id, goods: bottlesByProduct(items), details: [transferRef, requestedByName], at }
  })
  return { mine: { goods: bottlesByProduct(lines) }, there }
}
