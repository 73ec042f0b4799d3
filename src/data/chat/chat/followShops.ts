import { autorun, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import type { ChatGroup } from './ChatGroup.ts'
import { ChatGroupsController } from './ChatGroupsController.ts'
import { haveNewFigures, isAccountsGroup } from './groupsOfShops.ts'

/** After words the figures are read once, however many follow. */
const WORDS_MS = 2 * 60_000

interface Followed {
  /** Whether its figures are on their way. On a slow line one load after the other would keep them away for good. */
  readonly isBusy: (shopId: string) => boolean
  readonly renew: (shopId: string) => void
  /** Rises with news that come in another way. */
  readonly otherNews?: () => number
}

/**
 * Renews the figures of each shop for which colleagues have entered, approved or sent something back: mostly the news in
 * the group that keeps its accounts alone tell of it. What was said before the list of groups has come once is no news.
 * The answer ends it.
 */
export function followShops(
  app: App,
  shopIds: readonly string[],
  { isBusy, renew, otherNews = () => 0 }: Followed,
): () => void {
  const { clock } = app.platform
  const chats = app.get(ChatGroupsController)
  const groupsOf = (shopId: string) => chats.groups.filter((one) => one.shopId === shopId && isAccountsGroup(one))
  const known = new Map<string, { readonly groups: readonly ChatGroup[]; readonly other: number }>()
  const later = new Map<string, () => void>()
  const cancel = (id: string) => {
    later.get(id)?.()
    later.delete(id)
  }
  const renewNow = (id: string) => {
    cancel(id)
    // By itself: what it reads would else count as news, too.
    if (!isBusy(id)) runInAction(() => renew(id))
  }
  const hasTalk = (now: readonly ChatGroup[], before: readonly ChatGroup[]) =>
    now.some(({ lastSeq }, at) => lastSeq !== before[at]?.lastSeq)
  const stop = autorun(() => {
    if (chats.loading) return
    for (const id of shopIds) {
      const before = known.get(id)
      const now = { groups: groupsOf(id), other: otherNews() }
      const isNews = before !== undefined && (now.other !== before.other || haveNewFigures(now.groups, before.groups))
      // Heard once they have come.
      if (isNews && isBusy(id)) continue
      known.set(id, now)
      if (isNews) renewNow(id)
      else if (before && !later.has(id) && hasTalk(now.groups, before.groups)) {
        // No notice tells of bottles that a supplier has brought, but whoever enters them often says so.
        const cancelTimer = clock.after(WORDS_MS, () => renewNow(id))
        later.set(id, cancelTimer)
      }
    }
  })
  return () => {
    stop()
    for (const id of later.keys()) cancel(id)
  }
}
