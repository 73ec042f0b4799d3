/*
 * Pins down who may do what: how a role text is read, which roles hold a permission, and which
 * pages open for them. The tables go through may and mayOpen with raw role texts, so the reading
 * of roles is tested along with the lists.
 */
import { expect, test } from 'vitest'
import { declarationDays, may, mayOpen, type Permission, runsTheShop } from './permissions.ts'
import { readRole } from './roles.ts'

test('a role is read however it is written', () => {
  expect(readRole(' Assistant Manager ')).toBe('assistant_manager')
  for (const unknown of ['', 'desk', undefined, null]) expect(readRole(unknown)).toBeUndefined()
})

/**
 * The order gives the columns of the table below; an entry moved or added here shifts each of its
 * strings.
 */
const roles = [
  'saas_admin',
  'owner',
  'admin',
  ' Manager ',
  'assistant_manager',
  'executive',
  'salesman',
  'desk',
  undefined,
]
// One character per role above: '..x......' for resetCash allows the third, admin, and refuses the
// rest, the unknown and the missing role included.
test.each<[Permission, string]>([
  ['paySuppliers', '.xxx.....'],
  ['seeBanks', '.xxxx....'],
  ['openSuppliers', '.xxxxx...'],
  ['manageFirm', 'xxxx.....'],
  ['removeMembers', 'xxx......'],
  ['attachPdfs', 'xxxxxx...'],
  ['resetCash', '..x......'],
  ['setBalances', 'xxx......'],
  ['correctOwnCash', '.x.......'],
  ['revertSales', 'x.x......'],
  ['reviewProductChanges', '..xx.....'],
])('who may: %s', (action, allowed) => {
  expect(roles.map((role) => (may(role, action) ? 'x' : '.')).join('')).toBe(allowed)
})

test('the shop is run by owner, admin and manager, who may also declare late', () => {
  expect(roles.filter(runsTheShop)).toEqual(['owner', 'admin', ' Manager '])
  expect([declarationDays('manager'), declarationDays('executive')]).toEqual([62, 7])
})

// The slash at the end of '/v2/team/' is cut off before the lookup, and '/vendors/123' falls under
// '/vendors'. '/vendorsx' matches no rule and so is open.
test.each([
  ['salesman', '/v2/team', false],
  ['salesman', '/v2/team/', false],
  [' Owner ', '/v2/dukan-jodo', true],
  ['assistant_manager', '/bank-accounts', true],
  ['executive', '/v2/deposits', false],
  ['executive', '/vendors/123', true],
  ['salesman', '/vendors/123', false],
  ['salesman', '/vendorsx', true],
  [undefined, '/home', true],
  [undefined, '/', true],
])('%s opening %s: %s', (role, path, allowed) => {
  expect(mayOpen(role, path)).toBe(allowed)
})
