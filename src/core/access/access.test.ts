import { autorun } from 'mobx'
import { expect, test, vi } from 'vitest'
import { PermissionProvider } from './PermissionProvider.ts'
import { type Action, declarationDays, may, mayOpen, runsTheShop } from './permissions.ts'
import { RolePermissionService, readRole } from './roles.ts'

const { assignableRoles, canManageUser, canDeleteUser } = RolePermissionService

test('a role is read however it is written', () => {
  expect(readRole(' Assistant Manager ')?.id).toBe('assistant_manager')
  for (const unknown of ['', 'desk', undefined, null]) expect(readRole(unknown)).toBeUndefined()
})

test('people assign, manage and delete only those below them', () => {
  const ids = (role: string) => assignableRoles(readRole(role)).map(({ id }) => id)
  expect(ids('manager')).toEqual(['assistant_manager', 'executive', 'salesman'])
  expect(ids('owner')[0]).toBe('admin')
  expect([ids('salesman'), ids('desk')]).toEqual([[], []])

  const [owner, admin, manager, salesman] = ['owner', 'admin', 'manager', 'salesman'].map(readRole)
  expect(canManageUser(manager, manager)).toEqual({
    allowed: false,
    reason: 'Cannot manage users with equal or higher role level. Your role: Manager, Target: Manager',
  })
  expect(canManageUser(manager, undefined).allowed).toBe(true)
  expect(canManageUser(undefined, salesman)).toMatchObject({ reason: 'Not authenticated' })
  expect(canDeleteUser(manager, salesman)).toMatchObject({ reason: 'Only administrators can delete users' })
  expect(canDeleteUser(admin, undefined)).toMatchObject({ reason: 'Target user role not specified' })
  expect(canDeleteUser(admin, owner)).toMatchObject({ reason: expect.stringContaining("role 'Owner'") })
  expect(canDeleteUser(owner, admin).allowed).toBe(true)
})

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
test.each<[Action, string]>([
  ['paySuppliers', '.xxx.....'],
  ['seeBanks', '.xxxx....'],
  ['openSuppliers', '.xxxxx...'],
  ['removeMembers', '.xx......'],
  ['attachPdfs', 'xxxxxx...'],
  ['resetCash', '..x......'],
  ['setBalances', '.xx......'],
  ['revertSales', 'x.x......'],
  ['reviewProductChanges', '..xx.....'],
])('who may: %s', (action, allowed) => {
  expect(roles.map((role) => (may(role, action) ? 'x' : '.')).join('')).toBe(allowed)
})

test('the shop is run by owner, admin and manager, who may also declare late', () => {
  expect(roles.filter(runsTheShop)).toEqual(['owner', 'admin', ' Manager '])
  expect([declarationDays('manager'), declarationDays('executive')]).toEqual([62, 7])
})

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

test('the provider tells a change of user once, and forgets him', () => {
  const provider = new PermissionProvider()
  const seen = vi.fn()
  autorun(() => seen(provider.initialised, provider.canManageUsers, provider.isAdmin, provider.tenantId))
  provider.applyUser('Manager', 't1')
  provider.applyUser('manager', 't1')
  expect(provider.canManageUser(readRole('salesman')).allowed).toBe(true)
  provider.clearUser()
  provider.clearUser()
  expect(seen.mock.calls).toEqual([
    [false, false, false, undefined],
    [true, true, false, 't1'],
    [false, false, false, undefined],
  ])
})
