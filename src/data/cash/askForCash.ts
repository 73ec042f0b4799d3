import { toPaise } from '#core/money/rupees.ts'
import type { SureSave } from '#core/pending/SureSave.ts'
import type { CashClient, NewCashRequest } from './CashClient.ts'

/** Asks a colleague for cash, once: a request whose answer got lost is found among those that were sent. */
export function askForCash(cash: CashClient, saving: SureSave, request: NewCashRequest) {
  const { requestedFromId, amount, shopId } = request
  return saving.save(
    () => cash.createRequest(request),
    async () => {
      const { data } = await cash.getRequests('sent')
      const same = data?.filter(
        (one) =>
          one.requestedFrom.id === requestedFromId &&
          // Without a choice the server takes the only shop.
          (!shopId || one.shopId === shopId) &&
          toPaise(one.amount) === toPaise(amount),
      )
      return same?.map(({ id, requester, createdAt }) => ({ id, by: requester.id || undefined, at: createdAt }))
    },
  )
}
