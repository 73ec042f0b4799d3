import { compareStructural, reaction } from 'mobx'
import type { App } from '#core/App.ts'
import { ChatGroupsController } from './ChatGroupsController.ts'
import { isAccountsGroup } from './groupsOfShops.ts'

/**
 * Names each shop for which colleagues have entered, approved or sent something back: only the news in the group that
 * keeps its accounts tell of it. What was said before the list of groups has come once is no news. The answer ends it.
 */
export function followShops(app: App, shopIds: readonly string[], hear: (shopId: string) => void): () => void {
  const chats = app.get(ChatGroupsController)
  const lastSaid = (shopId: string) =>
    chats.groups.reduce((sum, one) => (one.shopId === shopId && isAccountsGroup(one) ? sum + one.lastSeq : sum), 0)
  let known: readonly number[] | undefined
  return reaction(
    () => (chats.loading ? undefined : shopIds.map(lastSaid)),
    (now) => {
      if (!now) return
      const before = known
      known = now
      for (const [at, shopId] of shopIds.entries()) if (before && before[at] !== now[at]) hear(shopId)
    },
    { equals: compareStructural, fireImmediately: true },
  )
}
