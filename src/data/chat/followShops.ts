import { autorun, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { ChatGroupsController } from './ChatGroupsController.ts'
import { isAccountsGroup } from './groupsOfShops.ts'

interface Followed {
  /** Whether its figures are on their way. On a slow line one load after the other would keep them away for good. */
  readonly isBusy: (shopId: string) => boolean
  readonly renew: (shopId: string) => void
  /** Rises with news that come in another way. */
  readonly otherNews?: () => number
}

/**
 * Renews the figures of each shop for which colleagues have entered, approved or sent something back: mostly the news
 * in the group that keeps its accounts alone tell of it. What was said before the list of groups has come once is no news. The answer
 * ends it.
 */
export function followShops(
  app: App,
  shopIds: readonly string[],
  { isBusy, renew, otherNews = () => 0 }: Followed,
): () => void {
  const chats = app.get(ChatGroupsController)
  const lastSaid = (shopId: string) =>
    chats.groups.reduce(
      (sum, one) => (one.shopId === shopId && isAccountsGroup(one) ? sum + one.lastSeq : sum),
      otherNews(),
    )
  const known = new Map<string, number>()
  return autorun(() => {
    if (chats.loading) return
    for (const id of shopIds) {
      const [before, now] = [known.get(id), lastSaid(id)]
      const isNews = before !== undefined && before !== now
      // Heard once they have come.
      if (isNews && isBusy(id)) continue
      known.set(id, now)
      // By itself: what it reads would else count as news, too.
      if (isNews) runInAction(() => renew(id))
    }
  })
}
