/*
 * Derives an avatar's kind, colour seed and photo from a chat group. The kind comes first, because
 * the seed depends on it.
 */
import type { ChatGroup } from '#data/chat/chat/ChatGroup.ts'
import type { V2AvatarKind, V2ChatAvatarProps } from './V2ChatAvatar.tsx'

type Described = Pick<ChatGroup, 'id' | 'kind' | 'shopId' | 'operationalProfile' | 'workspace' | 'avatarUrl'>

const KINDS: Readonly<Record<string, V2AvatarKind>> = {
  sales: 'shop',
  daily_sales: 'shop',
  discussion: 'team',
  team_discussion: 'team',
  daily_discussion: 'team',
  bank_deposit: 'bank',
  bank_deposits: 'bank',
  cash: 'cash',
  accounts_payments: 'accounts',
}

/** What a group looks like in every list: `<V2ChatAvatar {...avatarOfGroup(group)} name={title} />`. */
export function avatarOfGroup(
  group: Described,
  avatarUrl?: string,
): Pick<V2ChatAvatarProps, 'seed' | 'kind' | 'photo'> {
  const kind = kindOf(group)
  // A shop's group shares the colours of its shop; without a shop id it has its own.
  const seed = kind === 'shop' && group.shopId ? `shop:${group.shopId}` : `group:${group.id}`
  // With || an empty address also falls through to the next one.
  const photo = group.kind === 'dm' ? undefined : avatarUrl || group.avatarUrl || undefined
  return { kind, seed, photo }
}

function kindOf({ kind, workspace, operationalProfile }: Described): V2AvatarKind {
  if (kind === 'dm') return 'person'
  const profile = (workspace ? workspace.template : operationalProfile).trim().toLowerCase()
  // Without hasOwn a profile called "constructor" would find the one every object inherits.
  return (Object.hasOwn(KINDS, profile) && KINDS[profile]) || (kind === 'shop' ? 'shop' : 'custom')
}
