import { expect, test } from 'vitest'
import { toolsOf } from './tools.ts'

const EVERYBODY =
  'sale bill received bought products brands names transfers value register month inspector password phones help'

test.each([
  ['owner', 'photos purchases corrections report sheets finance excise audit warnings shops staff tips expenses'],
  [
    'Admin',
    'photos purchases corrections prices report sheets finance excise audit warnings shops staff tips expenses',
  ],
  [
    'manager',
    'photos purchases corrections prices report sheets finance excise audit warnings shops staff tips expenses',
  ],
  ['assistant_manager', 'photos purchases report sheets shops tips'],
  ['executive', 'shops tips'],
  ['salesman', ''],
  ['saas_admin', 'shops staff tips'],
  [undefined, ''],
])('the tools of somebody whose role is %s', (role, besides) => {
  const found = toolsOf(role).flatMap(({ tools }) => tools)
  expect(found.sort()).toEqual([...EVERYBODY.split(' '), ...besides.split(' ').filter(Boolean)].sort())
})
