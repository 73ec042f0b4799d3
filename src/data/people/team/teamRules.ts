import { may } from '#core/access/permissions.ts'
import { ROLES, type RoleId, type RoleText, readRole } from '#core/access/roles.ts'
import { compareText } from '#core/text/compareText.ts'
import { fullNameOf, type UserItem } from './UserItem.ts'

/** Who looks at the team. */
export interface Viewer {
  readonly id?: string | undefined
  readonly role?: RoleText
}

type Member = Pick<UserItem, 'id' | 'role'>

/** As they are offered. */
const LOWEST_FIRST: readonly RoleId[] = ROLES.toReversed()

/** A role that this app doesn't know stands below all others. */
const rankOf = (role: RoleText) => LOWEST_FIRST.indexOf(readRole(role)!)

const isAbove = (viewer: RoleText, role: string) => may(viewer, 'manageFirm') && rankOf(role) < rankOf(viewer)

/** Only those who run the firm give roles, and only roles below their own. */
export const mayGiveRole = (viewer: RoleText, role: string): boolean =>
  readRole(role) !== undefined && isAbove(viewer, role)

export const rolesToGive = (viewer: RoleText): readonly string[] => LOWEST_FIRST.filter((role) => isAbove(viewer, role))

/** What a member can be, with what he is already: a role that isn't given here stays first. */
export function rolesFor(member: UserItem, viewer: RoleText): readonly string[] {
  const given = LOWEST_FIRST.filter((role) => role === member.role || isAbove(viewer, role))
  return given.some((role) => role === member.role) ? given : [member.role, ...given]
}

export const isSelf = (member: Member, { id }: Viewer): boolean => member.id === id

/** Nobody changes himself here. */
export const mayChangeMember = (member: Member, viewer: Viewer): boolean =>
  Boolean(viewer.id?.trim()) && !isSelf(member, viewer) && isAbove(viewer.role, member.role)

export const mayRemoveMember = (member: Member, viewer: Viewer): boolean =>
  may(viewer.role, 'removeMembers') && readRole(member.role) !== undefined && mayChangeMember(member, viewer)

/** By rank, then by name. */
export const inTeamOrder = (users: readonly UserItem[]): readonly UserItem[] =>
  users.toSorted(
    (a, b) => placeOf(b) - placeOf(a) || compareText(fullNameOf(a).toLowerCase(), fullNameOf(b).toLowerCase()),
  )

/** Nobody of the maker's own stands in a team. */
const placeOf = ({ role }: UserItem) => (readRole(role) === 'saas_admin' ? -1 : rankOf(role))
