import { isFound } from '#core/text/isFound.ts'
import type { ChatGroup } from '#data/chat/chat/ChatGroup.ts'
import { groupProfile } from '#data/chat/chat/groupsOfShops.ts'

export interface ShareSection {
  /** "" for groups that belong to no shop. */
  readonly shopId: string
  /** Only where the user has several shops. */
  readonly title: string | undefined
  readonly groups: readonly ChatGroup[]
}

/** The groups that a search finds, below their shops, with those first to which most is sent. */
export function shareSections(
  groups: readonly ChatGroup[],
  search: string,
  shopName: (shopId: string) => string | undefined,
): readonly ShareSection[] {
  const found = groups.filter(({ name }) => isFound(search, name))
  const hasSeveralShops = new Set(groups.map(shopOf).filter(Boolean)).size > 1
  const sections = [...Map.groupBy(found, shopOf)].map(([shopId, own]) => ({
    shopId,
    title: hasSeveralShops && shopId ? shopName(shopId) || shopId : undefined,
    groups: firstOf(own, (group) => groupProfile(group).trim() === 'sales'),
  }))
  return firstOf(sections, ({ shopId }) => shopId !== '')
}

const shopOf = ({ shopId }: ChatGroup) => shopId ?? ''

/** Those that fit, then the others, each in their order. */
const firstOf = <T>(all: readonly T[], fits: (one: T) => boolean): readonly T[] => [
  ...all.filter(fits),
  ...all.filter((one) => !fits(one)),
]
