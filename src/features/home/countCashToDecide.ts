import type { App } from '#core/App.ts'
import { may } from '#core/access/permissions.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import { isRefusal } from '#core/server/isRefusal.ts'
import { CashClient } from '#data/money/cash/CashClient.ts'
import { isFor } from '#data/money/cash/CashCollection.ts'
import { DepositClient } from '#data/money/cash/deposits/DepositClient.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'

/** Cash of one shop that waits for this user's yes: handed to him, or taken to the bank. */
export interface CashToDecide {
  readonly handovers: number
  readonly deposits: number
}

const MOST = 200

/** By shop, without those where nothing waits; undefined when a server call gives no answer. */
export async function countCashToDecide(
  app: App,
  role: string,
): Promise<ReadonlyMap<string, CashToDecide> | undefined> {
  const me = app.session.getUserId()
  const provider = app.get(ShopSelectionProvider)
  await provider.ensureLoaded()
  const { shops } = provider
  const [sent, ...handed] = await Promise.all([
    may(role, 'approveDeposits')
      ? app.get(DepositClient).getSubmissions({ status: 'pending', limit: MOST })
      : ApiResponse.done([]),
    ...shops.map(({ id }) => app.get(CashClient).getCollections(id)),
  ])
  const deposits = listOf(sent)
  const handovers = handed.map((answer) => listOf(answer)?.filter((one) => isFor(one, me)).length)
  if (!deposits || handovers.includes(undefined)) return undefined
  const counts = shops.map(({ id }, at) => {
    const ofShop = deposits.filter(({ shopId }) => shopId === id).length
    return [id, { handovers: handovers[at] ?? 0, deposits: ofShop }] as const
  })
  return new Map(counts.filter(([, { handovers, deposits }]) => handovers + deposits > 0))
}

/** Nothing waits for who may not even see it. */
const listOf = <T>({ data, statusCode }: ApiResponse<readonly T[]>): readonly T[] | undefined =>
  data ?? (isRefusal(statusCode) ? [] : undefined)
