/*
 * Runs the states behind the profile, the greeting and the password against a test phone. `order`
 * makes chosen calls fail, `world.holds()` shows what is stored beyond the app, and `open()` gives
 * a second app on the same phone, as after a restart. The steps within a test build on each other:
 * a later expectation often rests on what an earlier call has stored, so they can't be reordered
 * freely.
 */
import { expect, test } from 'vitest'
import { signIn, testApp } from '#core/testApp.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { sendGreetings } from '#unopened/chat/offline-queue/sendGreetings.ts'
import { TagLineProvider } from '#unopened/kit/home/TagLineProvider.ts'
import { ProfileState } from '#unopened/people/account/ProfileState.ts'
import { PasswordState } from './PasswordState.ts'

const [MANAGER, SALESMAN] = ['9000000003', '9000000006'] as const

test('a new name counts once the server has it, and is there after a restart', async () => {
  const phone = testApp()
  await signIn(phone, MANAGER)
  const auth = phone.app.get(AuthProvider)
  await auth.restoreSession()
  const state = new ProfileState(phone.app)
  state.edit()
  // The spaces around the name are there on purpose: they stay in the field while editing and must
  // be gone once the name is saved.
  state.type({ lastName: ' Sharma ', typedAddress: 'Main Road' })
  await phone.order('fail', { path: '/api/auth/profile', status: 404, body: { error: 'No such call' } })
  // A refused save changes nothing: editing stays open, the text is still as typed, spaces
  // included, and the signed-in user keeps the old name.
  expect([await state.save(), state.isEditing, state.lastName, auth.user?.lastName]).toEqual([
    undefined,
    true,
    ' Sharma ',
    'Rao',
  ])
  expect(state.saving.error).not.toBe('')
  // The same save goes through the second time without anything being typed again.
  expect([await state.save(), auth.user?.lastName, state.address]).toEqual([true, 'Sharma', 'Main Road'])
  const next = phone.open()
  await next.get(AuthProvider).restoreSession()
  expect(next.get(AuthProvider).user).toMatchObject({ firstName: 'Vikram', lastName: 'Sharma' })

  // Whoever only changes his name keeps the address that this phone doesn't know.
  const later = new ProfileState(next)
  later.edit()
  later.type({ firstName: 'Vik' })
  await later.save()
  // Looks at the stored person, not at the state, since the point is that saving one changed field
  // doesn't wipe the others.
  expect(phone.world.holds().people).toContainEqual(
    expect.objectContaining({ firstName: 'Vik', lastName: 'Sharma', address: 'Main Road' }),
  )
})

test('a greeting comes back with its person, and no other one gets it', async () => {
  const phone = testApp()
  const { app } = phone
  await signIn(phone, MANAGER)
  sendGreetings(app)
  const lines = app.get(TagLineProvider)
  await lines.setTagLine('Stay Positive')
  expect(phone.open().get(TagLineProvider).tagLine).toBe('Stay Positive')
  // The person changes under a provider that is already in use; `lines` isn't fetched again, so it
  // has to follow the sign-in by itself.
  await signIn(phone, SALESMAN)
  expect(lines.tagLine).toBe('ॐ नमः शिवाय')
  // The first person's greeting stays in his own record while somebody else is signed in.
  expect(phone.world.holds().people).toContainEqual(
    expect.objectContaining({ phone: MANAGER, tagLine: 'Stay Positive' }),
  )
  await signIn(phone, MANAGER)
  expect(lines.tagLine).toBe('Stay Positive')
})

test('each wrong password has its own text, and a right one empties the fields', async () => {
  const phone = testApp()
  await signIn(phone, MANAGER)
  const state = new PasswordState(phone.app)
  const tryWith = async (current: string, next: string, again: string) => {
    state.type('current', current)
    state.type('next', next)
    state.type('again', again)
    const isChanged = await state.change()
    // True comes back as it is. Otherwise the field errors are joined by commas in the order
    // current, next, again; if there are none, `join` gives '' and the `||` moves on to the error
    // of the request.
    return isChanged ?? (Object.values(state.errors).filter(Boolean).join() || state.changing.error)
  }
  expect(await tryWith('', '', '')).toBe(
    'Please enter current password,Please enter new password,Please confirm password',
  )
  // Seven characters, one below the limit. Both new entries are equal, so the length is the one
  // thing to complain about.
  expect(await tryWith('old', '1234567', '1234567')).toBe('Password must be at least 8 characters')
  // They differ in the case of the last letter alone: the comparison is exact.
  expect(await tryWith('old', 'abcdefgh', 'abcdefgH')).toBe('Passwords do not match')
  expect(await tryWith('old', 'abcdefgh', 'abcdefgh')).toBe('The current password is wrong')
  // A 401 on this call speaks of the typed password, not of the session: the server's own words
  // must be shown, and the person must still be signed in afterwards.
  await phone.order('fail', {
    path: '/api/auth/change-password',
    status: 401,
    times: 2,
    body: { error: 'Not your password' },
  })
  expect(await tryWith('old', 'abcdefgh', 'abcdefgh')).toBe('Not your password')
  expect(phone.app.session.owner).toBeDefined()
  // The answer is lost, not the call. The new password is in force from here on, which is why the
  // next try gives it as the current one and succeeds.
  await phone.order('fail', { path: '/api/auth/change-password', cut: true })
  expect(await tryWith('brevanto-demo', 'abcdefgh', 'abcdefgh')).toContain('may have changed already')
  expect(await tryWith('abcdefgh', 'ijklmnop', 'ijklmnop')).toBe(true)
  expect(state.typed).toEqual({ current: '', next: '', again: '' })
})
