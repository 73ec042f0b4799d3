import { expect, test } from 'vitest'
import { avatarColours, avatarInitials } from '#unopened/kit/names/avatarLook.ts'
import { boldPart } from './BvBrandName.tsx'
import { displayNameParts } from './DisplayNameText.tsx'

test.each([
  ['  ', '?'],
  ['ram', 'RA'],
  ['r', 'R'],
  ['Ram Kumar Singh', 'RS'],
  ['किरण', 'किर'],
])('the initials of "%s" are %s', (name, initials) => {
  expect(avatarInitials(name)).toBe(initials)
})

test('a name has one colour, however it is typed', () => {
  expect(avatarColours(' Ram Kumar ')).toBe(avatarColours('ram kumar'))
  // 'a' is 97, and 97 mod 6 is 1.
  expect(avatarColours('A').ink).toBe('#1e7a4d')
})

test.each([
  [[8, 4], 'Blue'],
  [[10, 5], 'Royal'],
  [[0, 0], 'Royal'],
  [[], 'Royal'],
] as const)('the bold part at %j is "%s"', (span, bold) => {
  const name = 'Royal   Blue'
  expect(name.slice(...boldPart(name, ...span))).toBe(bold)
})

test.each([
  [0, 12, ['', 'Royal Barrel', 'Whisky 750ml']],
  [5, 8, ['Royal', 'Barrel', 'Whisky 750ml']],
  [-3, 5, ['', 'Royal', 'Barrel Whisky 750ml']],
  [13, 99, ['Royal Barrel', 'Whisky 750ml', '']],
  [40, 10, undefined],
  [5, 1, undefined],
  [0, 0, undefined],
  [3, undefined, undefined],
] as const)('from %s, %s letters long, the strong part of a name is %j', (start, length, parts) => {
  const shown = displayNameParts('Royal Barrel Whisky 750ml', start, length)
  expect(shown && [shown.before, shown.middle, shown.after]).toEqual(parts)
})
