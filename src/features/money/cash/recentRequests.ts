/*
 * Joins the requests a user received and sent into one short list of those no longer waiting for
 * his answer.
 */
import type { CashRequest } from '#data/money/cash/CashRequest.ts'

const MOST = 30

/** Each request once, the newest first; those without a date come last. */
export function recentRequests(
  received: readonly CashRequest[],
  sent: readonly CashRequest[],
  waiting: readonly CashRequest[],
): readonly CashRequest[] {
  const shownAbove = new Set(waiting.map(({ id }) => id))
  // For an id in both lists the sent copy replaces the received one.
  const all = new Map([...received, ...sent].map((request) => [request.id, request]))
  const time = ({ requestDate }: CashRequest) => requestDate?.getTime() ?? 0
  return [...all.values()]
    .filter(({ id }) => !shownAbove.has(id))
    .sort((a, b) => time(b) - time(a))
    .slice(0, MOST)
}
