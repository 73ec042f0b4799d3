/*
 * Ties the three ways to end one transfer to a `StockDecision`, which is given a function to send
 * the answer and one to ask how the transfer stands now.
 */
import type { App } from '#core/App.ts'
import { StockDecision } from '#data/stock/products/StockDecision.ts'
import { StockTransferService } from './StockTransferService.ts'

/** Approving moves the bottles; after anything else they stay with the sender. */
export function transferDecision(app: App, id: string): StockDecision {
  const service = app.get(StockTransferService)
  return new StockDecision(app, {
    // Whatever is neither 'approved' nor 'rejected' cancels, and only a rejection passes its
    // reason on.
    send: (end, reason, requestId) =>
      end === 'approved'
        ? service.approveTransfer(id, requestId)
        : end === 'rejected'
          ? service.rejectTransfer(id, reason, requestId)
          : service.cancelTransfer(id, requestId),
    // `undefined` means that the status couldn't be had.
    statusNow: async () => {
      const { success, data } = await service.getTransfer(id)
      return success ? data?.status : undefined
    },
  })
}
