/*
 * Checks the team from request bodies up to the provider, against the test app signed in as an
 * owner. Bodies are compared as JSON text, and the service is asked directly about numbers and
 * codes. The provider is tested for its counts, its filters, a number that is taken, and a session
 * that ends during a load. Failures are ordered from the test server just before the call that is
 * to meet them.
 */
import { expect, test } from 'vitest'
import { newEntryId } from '#core/pending/EntryId.ts'
import { ApiException } from '#core/server/ApiException.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { PhoneConflictException } from './PhoneConflictException.ts'
import { UserManagementProvider } from './UserManagementProvider.ts'
import { UserManagementService } from './UserManagementService.ts'
import { createUserBody, updateUserBody } from './userRequests.ts'

/**
 * Each call makes an app of its own, so ordered failures and changed lists don't reach the next
 * test.
 */
async function owner() {
  const tools = testApp()
  await signIn(tools, '9000000001')
  return { ...tools, service: tools.app.get(UserManagementService), team: tools.app.get(UserManagementProvider) }
}

const user = { username: 'x', firstName: 'X', lastName: '', role: 'salesman', isActive: true }

test('an empty list of shops is left out for a new member, and takes all shops from an old one', () => {
  // Comparing the text shows what really travels: `JSON.stringify` leaves out undefined fields,
  // and the order of the keys counts too.
  expect(JSON.stringify(createUserBody({ ...user, email: '', shopIds: [] }))).toBe(
    '{"username":"x","first_name":"X","last_name":"","role":"salesman","is_active":true}',
  )
  expect(JSON.stringify(updateUserBody({ shopIds: [] }))).toBe('{"shop_ids":[]}')
})

test('a number is checked with its country, and handed over by a code', async () => {
  const { service, order } = await owner()
  expect(await service.validatePhone('+919000000010')).toMatchObject({ available: false, needsTransfer: true })
  expect(await service.validatePhone('+919000000099')).toMatchObject({ available: true })
  expect(await service.validateEmail('ramesh@example.com')).toMatchObject({ available: false })
  await order('fail', { path: '/api/admin/validate', status: 503, times: 9 })
  // The same number was free a moment ago. A 503 must reject and not pass for an answer about the
  // number.
  await expect(service.validatePhone('+919000000099')).rejects.toThrow(ApiException)
  expect(await service.sendTransferOtp('+919000000010')).toMatch(/^\w+$/)
  await order('fail', { path: '/api/admin/users/send-transfer-otp', status: 501 })
  await expect(service.sendTransferOtp('+919000000010')).rejects.toMatchObject({ answer: { isBackendSmsOff: true } })
})

test('the list is counted, searched and filtered; a number with an account says whose it is', async () => {
  const { team, order } = await owner()
  await Promise.all([team.loadUsers(), team.loadStats()])
  // The roles add up to 10 of 11: the owner is in the total but has no count of his own.
  expect(team.stats).toEqual({
    total: 11,
    active: 10,
    inactive: 1,
    admin: 1,
    manager: 1,
    executive: 1,
    salesman: 6,
    assistant_manager: 1,
  })
  team.setSearchQuery('AGARWAL')
  expect(team.filteredUsers).toHaveLength(2)
  // The search is still set, so both conditions apply and the two found before shrink to one.
  team.setRoleFilter('owner')
  expect(team.filteredUsers.map(({ firstName }) => firstName)).toEqual(['Ramesh'])

  const existing_user = { name: 'Meena', tenant: 'Lakshmi' }
  const body = { error_code: 'phone_already_registered', existing_user }
  await order('fail', { path: '/api/admin/users', method: 'POST', status: 409, body })
  // `catch` turns the rejection into a value. Had the call gone through, this would be a boolean
  // and the next check would fail.
  const conflict = await team.createUser({ ...user, phone: '+919000000010' }, newEntryId()).catch((failure) => failure)
  expect(conflict).toBeInstanceOf(PhoneConflictException)
  expect(conflict).toMatchObject({ phone: '+919000000010', existingName: 'Meena', existingTenant: 'Lakshmi' })
})

test('what one person has asked for is not shown to the next', async () => {
  const { team, app } = await owner()
  // Not awaited yet: the session has to end while the pages are still on their way.
  const loading = team.loadTeam()
  await app.session.clearSession()
  await loading
  expect([team.users, team.isLoading]).toEqual([[], false])
})
