import type { ChatGroup } from '#data/chat/ChatGroup.ts'

/** The one group in which a shop's sales are told; nothing when it isn't clear which. */
export function salesGroupOf(groups: readonly ChatGroup[], shopId: string): ChatGroup | undefined {
  const found = groups.filter(
    (group) => group.kind === 'shop' && group.operationalProfile === 'sales' && group.shopId === shopId,
  )
  return found.length === 1 ? found[0] : undefined
}
