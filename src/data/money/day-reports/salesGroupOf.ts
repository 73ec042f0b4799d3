import type { ChatApi } from '#data/chat/chat/ChatApi.ts'
import type { ChatGroup } from '#data/chat/chat/ChatGroup.ts'
import { listGroups } from '#data/chat/chat/listGroups.ts'

/** The one group in which a shop's sales are told; nothing when it isn't clear which. */
export function salesGroupOf(groups: readonly ChatGroup[], shopId: string): ChatGroup | undefined {
  const found = groups.filter(
    (group) => group.kind === 'shop' && group.operationalProfile === 'sales' && group.shopId === shopId,
  )
  return found.length === 1 ? found[0] : undefined
}

/** 'none': the shop has no such group. undefined: the list of groups could not be loaded. */
export async function findSalesGroup(chat: ChatApi, shopId: string): Promise<ChatGroup | 'none' | undefined> {
  const { value } = await listGroups(chat)
  return value && (salesGroupOf(value, shopId) ?? 'none')
}
