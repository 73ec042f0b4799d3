/*
 * Checks that a roster is taken only when it is sound in every row, and that a change ends only
 * with an answer that confirms it. The tests start from one sound answer and spoil it a little at
 * a time, so a refusal can be traced to what was spoiled.
 */
import { expect, test } from 'vitest'
import { acceptRosterChange, readGroupRoster } from './groupRoster.ts'

const [ID, OTHER] = ['9f1b2c3d-0000-4000-8000-00000000000a', '9f1b2c3d-0000-4000-8000-00000000000b'] as const
const person = {
  user_id: ID,
  name: 'Deepa',
  application_role: 'assistant_manager',
  group_role: '',
  active: true,
  is_member: false,
  can_add: true,
  can_remove: false,
}
/**
 * Membership, role and both rights turn together, because `readPerson` refuses a member who can be
 * added and a stranger who can be removed.
 */
const member = { ...person, group_role: 'member', is_member: true, can_add: false, can_remove: true }
const roster = (more: object = {}, people: unknown[] = [person]) => ({
  roster: { group_id: 'g', can_manage: true, group_name: 'Bank', revision: 4, assistant_managers: people, ...more },
})
/**
 * Ids differ in their last four digits, 0000, 0001 and so on. Even the 1001st, ending in 1000,
 * still fits, so too many people isn't mistaken for a malformed id.
 */
const others = (count: number) =>
  Array.from({ length: count }, (_, n) => ({ ...person, user_id: ID.slice(0, -4) + String(n).padStart(4, '0') }))

test('a roster is taken whole', () => {
  expect(readGroupRoster(roster({}, [person, { ...member, user_id: OTHER }]), 'g')).toEqual({
    groupId: 'g',
    groupName: 'Bank',
    revision: 4,
    people: [
      { userId: ID, name: 'Deepa', isMember: false, canAdd: true, canRemove: false },
      { userId: OTHER, name: 'Deepa', isMember: true, canAdd: false, canRemove: true },
    ],
  })
  // Exactly 1000 rows are still accepted; the table below has 1001 refused.
  expect(readGroupRoster(roster({}, others(1000)), 'g')?.people).toHaveLength(1000)
})

test.each([
  ['another group', roster({ group_id: 'x' })],
  ['one that he may not manage', roster({ can_manage: false })],
  ['no revision', roster({ revision: 0 })],
  ['too many people', roster({}, others(1001))],
  ['somebody twice', roster({}, [person, person])],
  ['an id of no version', roster({}, [{ ...person, user_id: '9f1b2c3d-0000-0000-0000-00000000000a' }])],
  ['a flag that is a text', roster({}, [{ ...person, can_remove: 'no' }])],
  ['a member to add', roster({}, [{ ...member, can_add: true }])],
  ['a group admin to remove', roster({}, [{ ...member, group_role: 'admin' }])],
  ['a salesman to add', roster({}, [{ ...person, application_role: 'salesman' }])],
  ['a row that is none', roster({}, [person, null])],
  ['nothing', undefined],
])('it counts for nothing with %s', (_, answer) => expect(readGroupRoster(answer, 'g')).toBeUndefined())

test('only an answer that confirms this very change ends it', () => {
  // The user has seen revision 3 and the sound answer brings 4, so it counts as newer.
  const change = { userId: ID, operation: 'add', revision: 3, changeId: 'c', reason: 'r' } as const
  const answer = { client_change_id: 'c', member_user_id: ID, operation: 'add', financial_effect: 'none', ...roster() }
  expect(acceptRosterChange(answer, 'g', change)?.revision).toBe(4)
  // The last case replaces the whole roster with one at revision 3: equal to what was seen, it
  // proves no change.
  for (const wrong of [{ client_change_id: 'd' }, { financial_effect: 'some' }, roster({ revision: 3 })]) {
    expect(acceptRosterChange({ ...answer, ...wrong }, 'g', change)).toBeUndefined()
  }
})
