import { may, type RoleText, runsTheShop } from '#core/access/permissions.ts'
import { ROLES, type RoleId, readRole } from '#core/access/roles.ts'
import { compareText } from '#core/text/compareText.ts'
import { fullNameOf, type UserItem } from './UserItem.ts'

/** Who looks at the team. */
export interface Viewer {
  readonly id?: string | undefined
  readonly role?: RoleText
}

/** What somebody can be made here, in the order in which it is offered. */
const GIVEN_ROLES: readonly RoleId[] = ['salesman', 'executive', 'assistant_manager', 'manager', 'admin']

/** Only those who run the shop give roles, and only roles below their own. */
export function mayGiveRole(viewer: RoleText, role: string): boolean {
  const [own, other] = [readRole(viewer), readRole(role)]
  return runsTheShop(viewer) && own !== undefined && other !== undefined && other.level < own.level
}

export const rolesToGive = (viewer: RoleText): readonly string[] =>
  GIVEN_ROLES.filter((role) => mayGiveRole(viewer, role))

/** What a member can be, with what he is already: a role that isn't given here stays first. */
export function rolesFor(member: UserItem, viewer: RoleText): readonly string[] {
  const given = GIVEN_ROLES.filter((role) => role === member.role || mayGiveRole(viewer, role))
  return given.includes(member.role as RoleId) ? given : [member.role, ...given]
}

export const isSelf = (member: UserItem, { id }: Viewer): boolean => member.id === id

/** Nobody changes himself here. */
export const mayChangeMember = (member: UserItem, viewer: Viewer): boolean =>
  Boolean(viewer.id?.trim()) && !isSelf(member, viewer) && mayGiveRole(viewer.role, member.role)

export const mayRemoveMember = (member: UserItem, viewer: Viewer): boolean =>
  may(viewer.role, 'removeMembers') && mayChangeMember(member, viewer)

/** By rank, then by name. */
export const inTeamOrder = (users: readonly UserItem[]): readonly UserItem[] =>
  users.toSorted(
    (a, b) => rankOf(a) - rankOf(b) || compareText(fullNameOf(a).toLowerCase(), fullNameOf(b).toLowerCase()),
  )

function rankOf({ role }: UserItem): number {
  const known = readRole(role)
  // Nobody of the maker's own stands in a team.
  return known && known.id !== 'saas_admin' ? ROLES.indexOf(known) : ROLES.length
}
