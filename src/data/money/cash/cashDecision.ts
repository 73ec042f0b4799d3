import type { EntryId } from '#core/pending/EntryId.ts'
import type { Look, SureSave } from '#core/pending/SureSave.ts'
import type { ApiResponse } from '#core/server/ApiResponse.ts'
import type { CashClient } from './CashClient.ts'
import type { CashCollection } from './CashCollection.ts'
import type { CashRequest } from './CashRequest.ts'

/**
 * Accepts a request or a hand-over, or refuses it with a reason. Each has a `SureSave` of its own, which the view keeps
 * for as long as it shows the entry: while it is unknown whether an answer has arrived, the opposite one may not go
 * out.
 */
export async function cashDecision(
  cash: CashClient,
  saving: SureSave,
  about: CashRequest | CashCollection,
  refusal?: string,
): Promise<'saved' | 'refused' | 'unknown' | undefined> {
  const [send, look] = 'fromUserId' in about ? ofHandover(cash, about, refusal) : ofRequest(cash, about.id, refusal)
  return saving.save(send, look)
}

/** How many lines of the ledger are searched: cash that was just accepted stands at the top. */
const NEWEST = 50

type Steps = [send: (id: EntryId) => Promise<ApiResponse>, look: Look]

const ofRequest = (cash: CashClient, id: string, refusal: string | undefined): Steps => [
  (requestId) =>
    refusal === undefined ? cash.approveRequest(id, requestId) : cash.rejectRequest(id, refusal, requestId),
  async () => {
    const isIt = (one: CashRequest) => one.id === id
    const { data } = await cash.getRequests('received')
    // If many people ask this user, the request may still be pending but no longer among the newest.
    const seen = data && (data.find(isIt) ?? (await cash.getPendingRequests()).data?.find(isIt))
    return seen && { isDone: seen.status === (refusal === undefined ? 'approved' : 'rejected') }
  },
]

const ofHandover = (cash: CashClient, { id, shopId }: CashCollection, refusal: string | undefined): Steps => [
  (requestId) =>
    refusal === undefined ? cash.approveCollection(id, requestId) : cash.rejectCollection(id, refusal, requestId),
  async () => {
    const { data } = await cash.getCollections(shopId)
    if (!data) return undefined
    if (data.some((one) => one.id === id)) return { isDone: false }
    const ledger = (await cash.getHistory(NEWEST, shopId)).data
    if (!ledger) return undefined
    const hasCome = ledger.some(({ relatedEntityId }) => relatedEntityId === id)
    // A hand-over that has expired or was refused on another phone is gone from the list, too, and some ledgers don't
    // name theirs. So a missing line doesn't prove that it wasn't accepted.
    return hasCome || refusal !== undefined ? { isDone: hasCome === (refusal === undefined) } : undefined
  },
]
