import type { App } from '#core/App.ts'
import { toPaise } from '#core/money/rupees.ts'
import { LastingSave } from '#core/pending/LastingSave.ts'
import { CashClient, type NewCashRequest } from './CashClient.ts'

export type CashRequestSave = LastingSave<NewCashRequest>

/**
 * Asks a colleague for cash, once: a request whose answer got lost is found among those that were sent. `known`: the
 * ids of the requests that were in the form's list.
 */
export const cashRequestSave = (app: App, known?: Iterable<string>): CashRequestSave =>
  new LastingSave(app, {
    form: 'cash-request',
    // No shop in the key: after a reload another one may be chosen, and the request must be found all the same.
    place: '',
    known,
    read: (json): NewCashRequest => ({
      requestedFromId: json.required('text', 'requestedFromId'),
      amount: json.required('number', 'amount'),
      reason: json.text('reason'),
      shopId: json.text('shopId'),
    }),
    send: (request, id) => app.get(CashClient).createRequest(request, id),
    look: (request) => findRequests(app.get(CashClient), request),
  })

async function findRequests(cash: CashClient, { requestedFromId, amount, shopId }: NewCashRequest) {
  const { data } = await cash.getRequests('sent')
  const same = data?.filter(
    (one) =>
      one.requestedFrom.id === requestedFromId &&
      // Without a choice the server takes the only shop.
      (!shopId || one.shopId === shopId) &&
      toPaise(one.amount) === toPaise(amount),
  )
  return same?.map(({ id, requester, createdAt }) => ({ id, by: requester.id || undefined, at: createdAt }))
}
