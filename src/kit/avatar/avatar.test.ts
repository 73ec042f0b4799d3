/*
 * Pins down what makes an avatar recognisable: its colours, its initials, and the kind, seed and
 * photo derived from a group. The groups pass through readChatGroup first, so reading the JSON is
 * tested along with avatarOfGroup.
 */
import { expect, test } from 'vitest'
import { JsonFields } from '#core/json/JsonFields.ts'
import { readChatGroup } from '#data/chat/chat/ChatGroup.ts'
import { avatarOfGroup } from './avatarOfGroup.ts'
import { paletteIndex } from './avatarPalette.ts'
import { initialsOf } from './initialsOf.ts'

// The hash of "a" is 0xe40c292c, and modulo the eight colours that is 4. Another number of colours
// would repaint nearly everybody.
test.each([
  ['a', 4],
  ['abc', 3],
  ['user:1', 3],
])('"%s" has the colours number %i on every phone', (key, index) => {
  expect(paletteIndex(key)).toBe(index)
})

// The lone "·" is punctuation and drops out, which leaves J and C.
test.each([
  ['  ', '', ''],
  [' ravi kumar singh ', 'RK', 'rk'],
  ['ravi', 'RA', 'ra'],
  ['किरण गौड़ा', 'किगौ', 'किगौ'],
  ['Jayanagar · Cash', 'JC', 'JC'],
])('the initials of "%s" are "%s"', (name, capitals, kept) => {
  expect([initialsOf(name), initialsOf(name, { keepCase: true })]).toEqual([capitals, kept])
})

const URL = '/api/chat/media/9f1b2c3d-0000-0000-0000-00000000000a'

// Only the listed fields are compared. An empty workspace template still outweighs the profile
// "sales", so that group becomes custom.
test.each([
  [
    { kind: 'dm', avatar_url: URL },
    { kind: 'person', seed: 'group:g', photo: undefined },
  ],
  [
    { kind: 'team', operational_profile: ' Cash', avatar_url: URL },
    { kind: 'cash', seed: 'group:g', photo: URL },
  ],
  [
    { kind: 'team', operational_profile: 'constructor' },
    { kind: 'custom', seed: 'group:g' },
  ],
  [
    { kind: 'shop', operational_profile: 'new' },
    { kind: 'shop', seed: 'group:g' },
  ],
  [
    { kind: 'shop', operational_profile: 'sales', shop_id: 's' },
    { kind: 'shop', seed: 'shop:s' },
  ],
  [{ operational_profile: 'sales', workspace: { template: 'daily_discussion' } }, { kind: 'team' }],
  [{ kind: 'ops', operational_profile: 'sales', workspace: { template: '' } }, { kind: 'custom' }],
  [{ avatar_url: `https://elsewhere.example${URL}` }, { photo: undefined }],
])('the group %j looks like %j', (json, look) => {
  expect(avatarOfGroup(readChatGroup(new JsonFields({ id: 'g', ...json })))).toMatchObject(look)
})
