import { may } from '#core/access/permissions.ts'
import type { RoleText } from '#core/access/roles.ts'
import type { ChatGroup, ChatPdfControls } from './ChatGroup.ts'

/** A group as one person stands before it. */
export interface GroupSeen {
  readonly group: ChatGroup
  /** The newest that is known of them. */
  readonly controls: ChatPdfControls
  readonly role: RoleText
  /** All that he belongs to. */
  readonly groups: readonly ChatGroup[]
  /** Opened as the group in which a shop's accounts are kept. */
  readonly isAccounts: boolean
}

/** Whose day is shown: the shop's, with the group in which its papers lie. */
export interface DayTarget {
  readonly groupId: string
  readonly shopId: string
}

/** What a slip in a group can be: a sale, a purchase, a page of the register, a deposit. */
export type ParchaKism = 'bikri' | 'kharid' | 'register' | 'jama'

const isSame = (one: string | undefined, other: string | undefined) =>
  (one ?? '').trim().toLowerCase() === (other ?? '').trim().toLowerCase()

/** In a review group, owner and admin see the day of the sales group that it names. */
export function privateProcessingTarget({ group, controls, role, groups }: GroupSeen): DayTarget | undefined {
  const { processingCardsAllowed, processingPrivateReview, processingSourceGroupId: sourceId } = controls
  if (isSame(group.kind, 'dm') || !isSame(group.operationalProfile, 'ops_review')) return undefined
  if (!processingCardsAllowed || !processingPrivateReview || !sourceId || isSame(sourceId, group.id)) return undefined
  if (!may(role, 'seePrivateReview')) return undefined
  const source = groups.find(({ id }) => isSame(id, sourceId))
  if (!source?.shopId || source.kind !== 'shop' || !isSame(source.operationalProfile, 'sales')) return undefined
  if (group.shopId && !isSame(group.shopId, source.shopId)) return undefined
  return { groupId: source.id, shopId: source.shopId }
}

export function isProcessingHidden(seen: GroupSeen): boolean {
  const { processingCardsAllowed, processingPrivateReview } = seen.controls
  return processingCardsAllowed === false || (processingPrivateReview && !privateProcessingTarget(seen))
}

/** Whose days and sale sheets stand between the messages. */
export function dayCardsTarget(seen: GroupSeen): DayTarget | undefined {
  return seen.isAccounts || privateProcessingTarget(seen) ? closeTarget(seen) : undefined
}

/** Whose day can be closed from here. */
export function closeTarget(seen: GroupSeen): DayTarget | undefined {
  if (isProcessingHidden(seen)) return undefined
  const { id: groupId, shopId } = seen.group
  return privateProcessingTarget(seen) ?? (shopId ? { groupId, shopId } : undefined)
}

const GOODS: readonly ParchaKism[] = ['bikri', 'kharid', 'register']
const OF_PROFILE: Readonly<Record<string, readonly ParchaKism[]>> = {
  sales: GOODS,
  bank_deposit: ['jama'],
  cash: [],
  discussion: [],
}

export function slipKindsOf(kind: string, name: string, profile: string): readonly ParchaKism[] {
  const [kindName, profileName] = [kind, profile].map((text) => text.trim().toLowerCase()) as [string, string]
  if (Object.hasOwn(OF_PROFILE, profileName)) return OF_PROFILE[profileName]!
  if (kindName === 'shop') return GOODS
  return kindName === 'bank' || /bank|deposit|बैंक|जमा/.test(name.toLowerCase()) ? ['jama'] : []
}

export const canEnterPurchase = ({ kind, name, operationalProfile, shopId, workspace }: ChatGroup): boolean =>
  Boolean(shopId) && !workspace && slipKindsOf(kind, name, operationalProfile).includes('kharid')
