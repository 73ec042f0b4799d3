/*
 * Runs registration from the proof of a phone number to a signed-in owner, against a backend that
 * lives in the test. Before each test a new phone is made and its AuthProvider taken, so no
 * account or session passes from one test to the next. A test first gets a registration token by
 * proving the number, then registers with it. Failures are ordered for a path beforehand, and the
 * outcome is read from the result, from auth and from the phone's session.
 */
import { autorun } from 'mobx'
import { beforeEach, expect, test, vi } from 'vitest'
import { testPhone } from '#backend/testPhone.ts'
import { testApp } from '#core/testApp.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { AuthProvider } from './AuthProvider.ts'

const PHONE = '9812345678'
let phone: ReturnType<typeof testApp>
let auth: AuthProvider

beforeEach(() => {
  phone = testApp()
  auth = phone.app.get(AuthProvider)
})

/**
 * Works while the number has no account: the answer then carries a registration token. Once there
 * is an account, the same call signs in, as the test of the lost answer shows.
 */
async function proved() {
  const answer = await auth.verifyFirebaseToken(await testPhone(phone.world).prove(PHONE))
  return answer!.registrationToken!
}
const request = (registrationToken: string, ...shops: string[]) => ({
  registrationToken,
  businessName: 'Asha Wines',
  ownerName: 'Asha Patil',
  shops,
})

test('whoever sees the new owner finds his first shop chosen, also after a restart', async () => {
  const seen: unknown[] = []
  // The first run finds no user and pushes nothing, but makes mobx watch auth.user. So seen[0] is
  // the shop at the very moment the user appears; were it chosen after him, that would be
  // undefined.
  autorun(() => auth.user && seen.push(phone.app.get(ShopSelectionProvider).selectedShop?.name))
  // A listener that throws must not spoil the registration: the result is still 'hoGaya'.
  const heard = vi.fn(() => {
    throw new Error('statistics are broken')
  })
  vi.spyOn(console, 'error').mockReturnValue()
  auth.onSignedIn(heard)
  const result = await auth.registerWithFirebase(request(await proved(), 'North', 'South'))
  expect([result.kism, result.shops.length, auth.initialized]).toEqual(['hoGaya', 2, true])
  expect(seen[0]).toBe('North')
  expect(heard).toHaveBeenCalledExactlyOnceWith(auth.user, 'firebase_register')
  // A second app on the same phone stands for the restart. The session comes back first, then the
  // shops are loaded for it.
  const next = phone.open()
  await next.get(AuthProvider).restoreSession()
  await next.get(ShopSelectionProvider).loadShops()
  expect(next.get(ShopSelectionProvider).selectedShop?.name).toBe('North')
})

test('a refusal is told by its kind, and signs nobody in', async () => {
  const token = await proved()
  const register = async (...shops: string[]) => auth.registerWithFirebase(request(token, ...shops))
  // Names that differ only in case count as the same shop. The index counts from 0, so 1 is the
  // second name.
  expect(await register('North', 'north')).toMatchObject({
    kism: 'galatField',
    status: 422,
    shopListError: { galti: 'dohra', index: 1 },
  })
  // In the last case the status is 200, but the data names no user, so it is no registration:
  // 'aur', with the 200 kept.
  const cases = [
    [{ status: 400, body: { error: 'No', errors: { state: 'Required' } } }, 'galatField', { state: 'Required' }],
    [{ status: 410 }, 'tokenPurana', {}],
    [{ status: 409, body: { message: 'x' } }, 'pehleSe', {}],
    [{ status: 200, body: { data: { token: 't' } } }, 'aur', {}],
  ] as const
  for (const [fail, kism, fieldErrors] of cases) {
    await phone.order('fail', { path: '/api/auth/register-with-firebase', ...fail })
    expect(await register('North')).toMatchObject({ kism, fieldErrors, status: fail.status })
  }
  expect([auth.user, phone.app.session.owner]).toEqual([undefined, undefined])
})

test('when the answer is lost the account is there once, and the number signs in', async () => {
  const token = await proved()
  // The request gets through and only the answer is cut off. That is why there is no status, and
  // why the second try hears 409.
  await phone.order('fail', { path: '/api/auth/register-with-firebase', cut: true })
  const lost = auth.registerWithFirebase(request(token, 'North'))
  expect(await lost).toMatchObject({ kism: 'aur', status: undefined })
  expect(await auth.registerWithFirebase(request(token, 'North'))).toMatchObject({ kism: 'pehleSe', status: 409 })
  await auth.verifyFirebaseToken(await testPhone(phone.world).prove(PHONE))
  expect(auth.user?.firstName).toBe('Asha')
})

test('the older pages’ calls: a free address, and an account without a list of shops', async () => {
  expect(await auth.checkEmailAvailable('asha@example.com')).toBe(true)
  // When the check itself fails the result is undefined, which says neither free nor taken.
  await phone.order('fail', { path: '/api/admin/validate/email' })
  expect(await auth.checkEmailAvailable('asha@example.com')).toBeUndefined()
  const names = { companyName: 'Asha Wines', tenantName: 'Asha', firstName: 'Asha', lastName: 'Patil' }
  const account = { ...names, email: 'asha@example.com', phone: PHONE, registrationToken: 'wrong' }
  expect(await auth.register(account)).toBe(false)
  expect(auth.failure?.statusCode).toBe(401)
  expect(await auth.register({ ...account, registrationToken: await proved() })).toBe(true)
  // The success has also cleared the 401 that the wrong token left in failure.
  expect([auth.user?.email, auth.failure]).toEqual(['asha@example.com', undefined])
})
