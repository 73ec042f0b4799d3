import type { CashSubmission } from '#data/cash/deposits/CashSubmission.ts'
import { useCashList } from './useCashList.ts'

interface WaitingCash {
  /** Those of all shops. */
  readonly deposits: readonly CashSubmission[]
  /** With the hand-overs and requests of this shop. */
  readonly count: number
}

/** What waits for whoever runs a shop. A list that can't be had hides nothing of the others. */
export function useWaitingCash(shopId: string): WaitingCash {
  const deposits = useCashList((lists) => lists.pendingSubmissions()).value ?? []
  const handovers = useCashList((lists) => lists.collections(shopId)).value ?? []
  const requests = useCashList((lists) => lists.pendingRequests(shopId)).value ?? []
  return { deposits, count: deposits.length + handovers.length + requests.length }
}
