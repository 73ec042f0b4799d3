import { isRealUuid } from '#core/ids/uuid.ts'
import type { AuthService } from '#core/session/AuthService.ts'
import type { ChatGroup } from '#data/chat/chat/ChatGroup.ts'

/** Who counts, of which shop, for which group. */
export interface CashCountScope {
  readonly tenantId: string
  readonly actorId: string
  readonly groupId: string
  readonly shopId: string
}

/** The key under which the phone keeps a count that isn't sent yet. */
export const storageKey = ({ tenantId, actorId, groupId, shopId }: CashCountScope): string =>
  `cash_count_v1/${tenantId}/${actorId}/${groupId}/${shopId}`

/** Whether cash is counted in such a group at all. */
export const takesCashCounts = ({ shopId, kind, operationalProfile }: ChatGroup): boolean =>
  Boolean(shopId) && kind !== 'dm' && ['sales', 'discussion', 'cash'].includes(operationalProfile)

/** The scope of the signed-in user in this group; undefined where he can't count. */
export function cashCountScope(
  session: Pick<AuthService, 'getTenantId' | 'getUserId'>,
  group: ChatGroup,
): CashCountScope | undefined {
  const scope = {
    tenantId: session.getTenantId() ?? '',
    actorId: session.getUserId() ?? '',
    groupId: group.id,
    shopId: group.shopId ?? '',
  }
  return takesCashCounts(group) && Object.values(scope).every(isRealUuid) ? scope : undefined
}
