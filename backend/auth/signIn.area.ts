import { done, fieldsOf, refuse } from '../answers.ts'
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
    if ('token' in answer) codes.spend(fields.firebase_id_token)
    return done(answer)
  })
  api.post('/api/auth/verify-otp', async (c) => {
    const fields = await fieldsOf(c)
    return done(proved(codes.checkLast(fields.mobile, fields.otp), fields))
  })
  api.post('/api/auth/force-login-otp', async (c) => {
    const fields = await fieldsOf(c)
    const person = people.known(codes.checkLast(fields.mobile, fields.otp))
    signIn.refuseBlocked(person.phone)
    const signedIn = sessions.of(person)
    const leaving = signedIn.find((session) => session.id === fields.session_id_to_remove) ?? signedIn[0]
    if (leaving) sessions.end(leaving)
    return done(signIn.withNumber(person, deviceOf(fields)))
  })
  api.post('/api/auth/verify-2fa', async (c) => {
    const fields = await fieldsOf(c)
    return done(signIn.withSecondFactor(fields.pending_token, fields.code, deviceOf(fields)))
  })
  /** `{ phone, blocked? }`: nobody can sign in with this number. */
  api.post('/standin/phone/block', async (c) => {
    const { phone, blocked = true } = await fieldsOf(c)
    if (typeof blocked !== 'boolean') refuse(400, 'blocked is true or false')
    signIn.block(digitsOf(phone), blocked)
    return Response.json({ ok: true })
  })
})
