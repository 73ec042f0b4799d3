import { expect, test } from 'vitest'
import { JsonFields, type JsonObject } from '#core/json/JsonFields.ts'
import { readChatGroup } from '#data/chat/chat/ChatGroup.ts'
import { readChatGroupMember } from '#data/chat/chat/ChatGroupInfo.ts'
import { headerLine } from './headerLine.ts'

const words = {
  role: (role: string) => `a ${role}`,
  you: 'You',
  andMore: (names: string, count: number) => `${names} and ${count} more`,
  salesGroup: 'Sales of the shop',
  discussion: 'Team discussion',
}
const member = (name: string, role = 'manager') =>
  readChatGroupMember(new JsonFields({ user_id: name, name, role, is_me: name === 'me' }))
const people = (count: number) =>
  ['me', ...Array.from({ length: count - 1 }, (_, at) => `p${at + 1}`)].map((name) => member(name))

test.each<[string, JsonObject, object, string]>([
  ['the other one’s role', { kind: 'dm' }, { peer: member('p', 'owner'), members: people(2) }, 'a owner'],
  ['nine people', {}, { members: people(9) }, 'You, p1, p2, p3, p4, p5, p6, p7, p8'],
  ['ten people', {}, { members: people(10) }, 'You, p1, p2, p3 and 6 more'],
  ['another group of a shop', { name: 'Cash' }, { members: people(2) }, 'Cash · You, p1'],
  ['a shop’s accounts, of people', { name: 'Sales' }, { members: people(2), isAccounts: true }, 'You, p1'],
  ['several shops', { workspace: { label: 'Orders' } }, {}, 'Orders'],
  ['a shop’s accounts', {}, { isAccounts: true }, 'Sales of the shop'],
  ['a discussion', { operational_profile: 'discussion' }, {}, 'Team discussion'],
  ['anything else', { name: 'Bank' }, {}, 'Bank'],
])('below the title: %s', (_what, json, known, line) => {
  const group = readChatGroup(new JsonFields(json))
  const given = {
    group,
    name: group.name,
    title: 'Balaji Wines',
    members: [],
    me: 'me',
    peer: undefined,
    isAccounts: false,
  }
  expect(headerLine({ ...given, ...known }, words)).toBe(line)
})
