import { autorun, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import type { ChatGroup } from './ChatGroup.ts'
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
  const groupsOf = (shopId: string) => chats.groups.filter((one) => one.shopId === shopId && isAccountsGroup(one))
  const known = new Map<string, { readonly said: number; readonly other: number }>()
  return autorun(() => {
    if (chats.loading) return
    for (const id of shopIds) {
      const groups = groupsOf(id)
      const before = known.get(id)
      const now = { said: groups.reduce((sum, { lastSeq }) => sum + lastSeq, 0), other: otherNews() }
      // Where people talk, each word would bring all figures anew: of a large shop's shelves that is half a megabyte.
      const isTalk = before !== undefined && now.said === before.said + 1 && groups.every(isOfPerson)
      const isNews = before !== undefined && (now.other !== before.other || (now.said !== before.said && !isTalk))
      // Heard once they have come.
      if (isNews && isBusy(id)) continue
      known.set(id, now)
      // By itself: what it reads would else count as news, too.
      if (isNews) runInAction(() => renew(id))
    }
  })
}

/** Its last message. What changes figures is told by a notice, which has a key. */
const isOfPerson = ({ lastSender, lastMetadata }: ChatGroup) =>
  lastSender !== '' && lastMetadata.message_key === undefined
