/*
 * Describes a request for cash as a `Booking`: how it is sent, and how it is found again among the
 * sent requests by colleague, shop, amount and wording.
 */
import type { App } from '#core/App.ts'
import { toPaise } from '#core/money/rupees.ts'
import type { Booking } from '#core/pending/Booking.ts'
import { knownByList } from '#core/pending/knownByList.ts'
import { isSameWording } from '#core/text/isSameWording.ts'
import { CashClient, type NewCashRequest } from './CashClient.ts'

/** Asks a colleague for cash. */
export const cashRequestBooking = (app: App): Booking<NewCashRequest> => {
  const cash = app.get(CashClient)
  return {
    ...knownByList(async ({ requestedFromId, amount, shopId, reason = '' }) => {
      const { data } = await cash.getRequests('sent')
      // Stays undefined when the list couldn't be fetched, which is not the same as an empty list,
      // where no such request was found. Amounts are compared in paise.
      const same = data?.filter(
        (one) =>
          one.requestedFrom.id === requestedFromId &&
          // Without a choice the server takes the only shop.
          (!shopId || one.shopId === shopId) &&
          toPaise(one.amount) === toPaise(amount) &&
          isSameWording(one.reason, reason),
      )
      // An unknown requester has the id "", which is passed on as undefined.
      return same?.map(({ id, requester, createdAt }) => ({ id, by: requester.id || undefined, at: createdAt }))
    }),
    send: (request, id) => cash.createRequest(request, id),
  }
}
