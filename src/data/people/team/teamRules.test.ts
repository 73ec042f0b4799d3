/*
 * Checks the rules of the team against a table with one viewer's role in each row. The ids of the
 * members equal their roles, so the expected texts read as lists of roles, and an empty text means
 * nobody.
 */
import { expect, test } from 'vitest'
import { JsonFields } from '#core/json/JsonFields.ts'
import { mayChangeMember, mayRemoveMember, rolesToGive } from './teamRules.ts'
import { readUserItem } from './UserItem.ts'

const BELOW_ADMIN = 'salesman executive assistant_manager manager'
const team = ['owner', 'admin', 'executive', 'driver'].map((role) =>
  readUserItem(new JsonFields({ id: role, username: role, role })),
)

// 'Manager' has its capital on purpose, as case must not matter. A 'driver' has an unknown role:
// an owner may change him but not remove him.
test.each([
  ['saas_admin', `${BELOW_ADMIN} admin owner`, 'owner admin executive driver', 'owner admin executive'],
  ['owner', `${BELOW_ADMIN} admin`, 'admin executive driver', 'admin executive'],
  ['Manager', 'salesman executive assistant_manager', 'executive driver', ''],
  ['assistant_manager', '', '', ''],
  ['driver', '', '', ''],
])('which roles somebody gives, and whom he changes and removes: %s', (role, given, changed, removed) => {
  // No member has the id 'me', so the rule about oneself never decides here.
  const whom = (may: typeof mayChangeMember) => team.filter((one) => may(one, { id: 'me', role })).map(({ id }) => id)
  expect([rolesToGive(role), whom(mayChangeMember), whom(mayRemoveMember)].map((all) => all.join(' '))).toEqual([
    given,
    changed,
    removed,
  ])
})
