/*
 * Collects the payments to a supplier that a new one might repeat, so that the two can be compared
 * before it is sent. It reads the first page of the ledger, the newest fifty lines, and gives back
 * either the comparison or the answer that stopped it.
 */
import type { App } from '#core/App.ts'
import type { Around } from '#core/pending/AlreadyWritten.ts'
import { isColleagues } from '#core/pending/isColleagues.ts'
import { notReadFirst } from '#core/pending/uponNow.ts'
import type { ApiResponse } from '#core/server/ApiResponse.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { addDays, businessToday } from '#core/time/businessDay.ts'
import { VendorService } from './VendorService.ts'

interface Payment {
  readonly id: string
  readonly vendorId: string
  readonly amount: number
  /** Of the cheque or the transfer. */
  readonly reference: string
}

/** What was paid to the supplier since yesterday. */
export async function paymentsAround(
  app: App,
  { id: own, vendorId, amount, reference }: Payment,
): Promise<Around | ApiResponse> {
  const answer = await app.get(VendorService).getVendorTransactions(vendorId)
  // Not everybody who may pay may see the ledger.
  const ledger = answer.data ?? (answer.statusCode === 403 || answer.statusCode === 404 ? [] : undefined)
  // Any other failure ends here: an empty list would claim that nothing was paid.
  if (!ledger) return notReadFirst(answer)
  const me = app.session.getUserId()
  // Taken from the server's clock, as the phone's own may be wrong.
  const yesterday = addDays(app.get(ServerClock).today, -1)
  // Compares days, not hours: a payment from early yesterday still counts. The payment's own id is
  // left out, or it would look like its own double.
  const there = ledger
    .filter(({ id, type, createdAt }) => type === 'payment' && id !== own && businessToday(createdAt) >= yesterday)
    .map(({ id, amount, referenceNo, createdBy, createdByName, createdAt: at }) => {
      const details = [referenceNo, createdByName]
      return { id, amount, number: referenceNo, details, at, isOwn: !isColleagues(createdBy, me) }
    })
  return { mine: { amount, number: reference }, there }
}
