import type { ChatGroup } from './ChatGroup.ts'

type Rules = Pick<ChatGroup, 'kind' | 'operationalProfile' | 'shopId'>

/** What a group is for: "sales", "discussion" … or "". */
export const groupProfile = ({ operationalProfile }: Pick<ChatGroup, 'operationalProfile'>): string =>
  operationalProfile.toLowerCase()

/** Whether a shop's accounts are kept in the group. */
export const isAccountsGroup = (group: Rules): boolean => {
  const profile = groupProfile(group)
  return profile === 'sales' || (profile === '' && group.kind === 'shop')
}

/**
 * Whether the figures of their shops may have changed since they were as `before`. A notice tells of that, and has a key.
 * Where people talk, each word would bring all figures anew: of a large shop's shelves that is half a megabyte.
 */
export const haveNewFigures = (groups: readonly ChatGroup[], before: readonly ChatGroup[]): boolean =>
  groups.some(({ id, lastSeq, lastSender, lastMetadata }) => {
    const seen = before.find((one) => one.id === id)?.lastSeq
    const isTalk = lastSeq - 1 === seen && lastSender !== '' && lastMetadata.message_key === undefined
    return lastSeq !== seen && !isTalk
  })

/** Salesmen see their direct chats and their shop's sales group; everybody else sees all groups that he belongs to. */
export const salesmanMaySee = ({ kind, operationalProfile, shopId }: Rules): boolean =>
  kind === 'dm' || (kind === 'shop' && operationalProfile === 'sales' && Boolean(shopId))

interface NamedShop {
  readonly id: string
  readonly name: string
}

/** A shop, and the group that keeps its accounts when it has one. */
export interface V2DukaanKeGroup {
  readonly shopId: string
  readonly shopName: string
  readonly group: ChatGroup | undefined
}

/** One for each shop, in the order of the shops. `groups` are those that the user may see. */
export function shopGroupsOf(shops: readonly NamedShop[], groups: readonly ChatGroup[]): V2DukaanKeGroup[] {
  const ofShops = Map.groupBy(groups, ({ shopId }) => shopId ?? '')
  return shops.map(({ id, name }) => {
    const own = ofShops.get(id) ?? []
    // Groups from before there were profiles have none.
    const isMain = own.some(groupProfile)
      ? (group: ChatGroup) => groupProfile(group) === 'sales'
      : (group: ChatGroup) => group.kind === 'shop'
    return { shopId: id, shopName: name, group: own.find(isMain) }
  })
}

/** Says nothing without the name of a shop. */
const GENERIC = new Set(['sales', 'cash', 'bank deposit', 'bank-deposit', 'deposit', 'discussion'])

/** The name by which people know a group; "" when it has none that tells it from others. */
export function groupTitle(group: Rules & Pick<ChatGroup, 'name'>, shopName: string | undefined): string {
  const { name } = group
  if (group.kind !== 'shop' || groupProfile(group) === 'ops_review') return name
  if (!shopName) return GENERIC.has(name.trim().toLowerCase()) ? '' : name
  return shopName === name ? name : `${shopName} · ${name}`
}
