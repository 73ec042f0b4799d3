/*
 * Fetches and changes the list of assistant managers for a group, and checks the answers before
 * they are used. The two calls hand on the raw JSON; `readGroupRoster` turns it into data or into
 * undefined, and `acceptRosterChange` first compares it with the change that was asked for. The
 * revision ties them together: it goes out with a change, and has to be higher in the answer.
 */
import { isUuid } from '#core/ids/uuid.ts'
import { isJsonObject, type JsonObject } from '#core/json/JsonFields.ts'
import { apiPath } from '#core/server/apiPath.ts'
import type { ChatApi, ChatApiResult } from './ChatApi.ts'

/** The assistant managers of a firm, and whether they belong to one of its groups. */
export interface GroupRosterData {
  readonly groupId: string
  readonly groupName: string
  readonly revision: number
  readonly people: readonly GroupRosterPerson[]
}

/**
 * `canAdd` and `canRemove` are never both true: the first needs somebody outside the group, the
 * second a member.
 */
export interface GroupRosterPerson {
  readonly userId: string
  readonly name: string
  readonly isMember: boolean
  readonly canAdd: boolean
  readonly canRemove: boolean
}

export type RosterOperation = 'add' | 'remove'

interface RosterChange {
  readonly userId: string
  readonly operation: RosterOperation
  /** Of the roster that the user has seen. */
  readonly revision: number
  /** The server does nothing twice under one id. */
  readonly changeId: string
  readonly reason: string
}

/**
 * A longer list is refused as a whole, not cut short.
 */
const MOST_PEOPLE = 1000
const SECONDS = 12

/**
 * Leaves the answer unchecked, so it has to pass through `readGroupRoster` or `acceptRosterChange`
 * before its rows are used.
 */
const whole = (answer: { json: JsonObject }) => answer.json

export const fetchOperationalRoster = (api: ChatApi, groupId: string): Promise<ChatApiResult<JsonObject>> =>
  api.call({ method: 'GET', path: apiPath`/api/chat/groups/${groupId}/operational-roster`, seconds: SECONDS }, whole)

export function changeOperationalRoster(
  api: ChatApi,
  groupId: string,
  { userId, operation, revision, changeId, reason }: RosterChange,
): Promise<ChatApiResult<JsonObject>> {
  // The operation is the last part of the path and isn't repeated in the body.
  const path = apiPath`/api/chat/groups/${groupId}/operational-roster/${operation}`
  const json = { member_user_id: userId, expected_revision: revision, client_change_id: changeId, reason }
  return api.call({ method: 'POST', path, json, seconds: SECONDS, recognised: true }, whole)
}

/** Who may see a shop's money is at stake: an answer that isn't sound in every row counts for nothing. */
export function readGroupRoster(answer: unknown, groupId: string): GroupRosterData | undefined {
  const roster = isJsonObject(answer) ? answer.roster : undefined
  if (!isJsonObject(roster) || roster.group_id !== groupId || roster.can_manage !== true) return undefined
  const { group_name: groupName, revision, assistant_managers: rows } = roster
  if (typeof groupName !== 'string' || !isRevision(revision)) return undefined
  if (!Array.isArray(rows) || rows.length > MOST_PEOPLE) return undefined
  const people = rows.map(readPerson).filter((person) => person !== undefined)
  // One comparison finds both unreadable rows and repeated people. Of three rows with one null,
  // two ids are left, and 2 isn't 3; the same person twice gives one id for two rows.
  if (new Set(people.map(({ userId }) => userId)).size !== rows.length) return undefined
  return { groupId, groupName, revision, people }
}

/** The roster after a change, when the answer confirms exactly this change. */
export function acceptRosterChange(
  answer: unknown,
  groupId: string,
  { changeId, userId, operation, revision }: RosterChange,
): GroupRosterData | undefined {
  if (!isJsonObject(answer)) return undefined
  const isConfirmed =
    answer.client_change_id === changeId &&
    answer.member_user_id === userId &&
    answer.operation === operation &&
    answer.financial_effect === 'none'
  const roster = isConfirmed ? readGroupRoster(answer, groupId) : undefined
  // An equal revision isn't enough: after a change to revision 4, only 5 or more is taken.
  return roster && roster.revision > revision ? roster : undefined
}

/**
 * Zero, fractions and numbers sent as text are refused.
 */
const isRevision = (value: unknown): value is number => Number.isInteger(value) && (value as number) > 0

function readPerson(row: unknown): GroupRosterPerson | undefined {
  if (!isJsonObject(row)) return undefined
  const { user_id: userId, name, application_role: role, group_role: groupRole } = row
  const { active, is_member: isMember, can_add: canAdd, can_remove: canRemove } = row
  if (!isUuid(userId) || typeof name !== 'string' || !name.trim() || typeof role !== 'string') return undefined
  if (groupRole !== '' && groupRole !== 'member' && groupRole !== 'admin') return undefined
  // Has to come before the rights are judged: a text such as 'no' would count as true there.
  if (![active, isMember, canAdd, canRemove].every((flag) => typeof flag === 'boolean')) return undefined
  // Only an active assistant manager outside the group can be added. A claim to the contrary
  // refuses the row, and with it the whole roster.
  if (canAdd && !(active && !isMember && role === 'assistant_manager')) return undefined
  // Group admins belong to the group, but can't be removed through this roster.
  if (canRemove && !(isMember && groupRole === 'member')) return undefined
  return { userId, name, isMember: isMember === true, canAdd: canAdd === true, canRemove: canRemove === true }
}
