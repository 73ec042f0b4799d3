/*
 * Opens a firm from a registration token by either of two forms and signs its owner in at once; a
 * third route tells whether an email is free. Both forms reduce their fields to the same names and
 * go through one function, which checks the token and the blocked number before anything is
 * created.
 */
import { done, fieldsOf, refuse, textOf } from '../answers.ts'
import { area } from '../area.ts'
import { People } from '../people/People.ts'
import { deviceOf } from '../people/Sessions.ts'
import { Registrations } from './Registrations.ts'
import { SignIn } from './SignIn.ts'

type Fields = Record<string, unknown>

export default area((api, world) => {
  const registrations = world.get(Registrations)
  const people = world.get(People)

  const register = (fields: Fields, names: { business: string; owner: string; shops: string[] }) => {
    const phone = registrations.phoneOf(fields.registration_token)
    // Must come before create, which spends the token: a blocked number can then use it again once
    // it is unblocked.
    world.get(SignIn).refuseBlocked(phone)
    const { owner, shops } = registrations.create(fields.registration_token, {
      name: names.business,
      ownerName: names.owner,
      email: textOf(fields, 'email'),
      address: textOf(fields, 'address'),
      shopNames: names.shops,
    })
    const created = shops.map(({ id, name }) => ({ id, name }))
    return done({ ...world.get(SignIn).login(owner, deviceOf(fields)), shops: created }, 'The account is ready')
  }

  api.post('/api/auth/register-with-firebase', async (c) => {
    const fields = await fieldsOf(c)
    needs(fields, 'registration_token', 'business_name', 'owner_name')
    // A null entry becomes an empty name rather than vanishing, so the refusal can point at its
    // position.
    const shops = Array.isArray(fields.shops) ? fields.shops.map((shop: Fields) => textOf(shop ?? {}, 'name')) : []
    const business = textOf(fields, 'business_name')
    // Without a list of shops the firm gets one shop under its own name.
    return register(fields, { business, owner: textOf(fields, 'owner_name'), shops: shops.length ? shops : [business] })
  })
  api.post('/api/auth/register', async (c) => {
    const fields = await fieldsOf(c)
    needs(fields, 'registration_token', 'company_name', 'first_name')
    // With no last name this ends in a space, and create then splits "Asha " into Asha and an
    // empty last name.
    const owner = `${textOf(fields, 'first_name')} ${textOf(fields, 'last_name')}`
    // Whoever comes this way adds his first shop himself.
    return register(fields, { business: textOf(fields, 'company_name'), owner, shops: [] })
  })
  api.get('/api/admin/validate/email', (c) => {
    const email = (c.req.query('email') ?? '').trim().toLowerCase()
    // An empty query counts as not available; stored emails are lowered too, so capitals make no
    // difference.
    return done({ available: email !== '' && !people.all.some((person) => person.email.toLowerCase() === email) })
  })
})

function needs(fields: Fields, ...keys: string[]): void {
  const missing = keys.filter((key) => !textOf(fields, key))
  if (!missing.length) return
  refuse(400, {
    error: 'Some details are missing',
    errors: Object.fromEntries(missing.map((key) => [key, 'Required'])),
  })
}
