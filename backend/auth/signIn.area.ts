/*
 * Signs people in by a proven phone number, whether the proof is an id token or a code typed in.
 * Both ways meet in one function: a blocked number is refused, a known person goes on to his login
 * or second factor, and an unknown number gets a registration token. A forced login first ends one
 * session to make room. Failures of typed codes are turned into sentences for the phone.
 */
import { done, fieldsOf, Refusal, refuse } from '../answers.ts'
import { area } from '../area.ts'
import { digitsOf, People } from '../people/People.ts'
import { deviceOf, Sessions } from '../people/Sessions.ts'
import { PhoneCodes } from './PhoneCodes.ts'
import { Registrations } from './Registrations.ts'
import { SignIn } from './SignIn.ts'

export default area((api, world) => {
  const people = world.get(People)
  const codes = world.get(PhoneCodes)
  const signIn = world.get(SignIn)
  const sessions = world.get(Sessions)

  const proved = (phone: string, fields: Record<string, unknown>): object => {
    signIn.refuseBlocked(phone)
    const person = people.withPhone(phone)
    if (person) return signIn.withNumber(person, deviceOf(fields))
    return { purpose: 'registration', registration_token: world.get(Registrations).open(phone) }
  }

  api.post('/api/auth/verify-firebase-token', async (c) => {
    const fields = await fieldsOf(c)
    const answer = proved(codes.phoneOf(fields.firebase_id_token), fields)
    // Only a finished login has a field named token. A pending second factor or a registration
    // leaves the id token unspent, and so does a refusal for too many devices, which throws before
    // this line.
    if ('token' in answer) codes.spend(fields.firebase_id_token)
    return done(answer)
  })
  api.post('/api/auth/verify-otp', async (c) => {
    const fields = await fieldsOf(c)
    return done(
      proved(
        inWords(() => codes.checkLast(fields.mobile, fields.otp)),
        fields,
      ),
    )
  })
  api.post('/api/auth/force-login-otp', async (c) => {
    const fields = await fieldsOf(c)
    const person = people.known(inWords(() => codes.checkAgain(fields.mobile, fields.otp)))
    signIn.refuseBlocked(person.phone)
    const signedIn = sessions.of(person)
    // An unknown or missing id falls back to the first session in the list; with no sessions
    // nothing is ended.
    const leaving = signedIn.find((session) => session.id === fields.session_id_to_remove) ?? signedIn[0]
    if (leaving) sessions.end(leaving)
    // Comes after the ending, so login counts one session less and a person at his limit gets in.
    return done(signIn.withNumber(person, deviceOf(fields)))
  })
  api.post('/api/auth/verify-2fa', async (c) => {
    const fields = await fieldsOf(c)
    return done(inWords(() => signIn.withSecondFactor(fields.pending_token, fields.code), 'Invalid two-factor code'))
  })
  /** `{ phone, blocked? }`: nobody can sign in with this number. */
  api.post('/standin/phone/block', async (c) => {
    // The default stands in for a missing field only; null is refused below.
    const { phone, blocked = true } = await fieldsOf(c)
    if (typeof blocked !== 'boolean') refuse(400, 'blocked is true or false')
    signIn.block(digitsOf(phone), blocked)
    return Response.json({ ok: true })
  })
})

/** The phone service refuses with a code, the server with a sentence. */
function inWords<T>(check: () => T, wrongCode = 'Invalid OTP'): T {
  try {
    // The check must run synchronously: the rejection of a returned promise would pass by this
    // catch.
    return check()
  } catch (error) {
    const code = error instanceof Refusal ? error.body.code : undefined
    if (code === 'invalid-verification-code') refuse(400, { error: wrongCode })
    if (code === 'code-expired') refuse(400, { error: 'The code has expired' })
    if (code === 'too-many-requests') refuse(429, { error: 'Too many attempts' })
    // Other refusals, such as the 409 for too many devices, and real errors go on unchanged.
    throw error
  }
}
