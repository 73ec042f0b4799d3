import type { CashSubmission } from '#data/money/cash/deposits/CashSubmission.ts'
import { useCashList } from './useCashList.ts'

interface WaitingCash {
  /** Those of all shops. */
  readonly deposits: readonly CashSubmission[]
  /** With the hand-overs and requests of this shop. */
  readonly count: number
  /** Without it a count of 0 doesn't say that nothing waits. */
  readonly isWhole: boolean
  readonly hasFailed: boolean
}

/** What waits for whoever runs a shop. A list that can't be had hides nothing of the others. */
export function useWaitingCash(shopId: string): WaitingCash {
  const deposits = useCashList((lists) => lists.pendingSubmissions())
  const handovers = useCashList((lists) => lists.collections(shopId))
  const requests = useCashList((lists) => lists.pendingRequests(shopId))
  const all = [deposits, handovers, requests]
  return {
    deposits: deposits.value ?? [],
    count: all.reduce((sum, { value = [] }) => sum + value.length, 0),
    isWhole: all.every(({ fresh }) => fresh !== undefined),
    hasFailed: all.some(({ hasFailed }) => hasFailed),
  }
}
