import { fieldsOf, refuse } from '../answers.ts'
import { area } from '../area.ts'
import { digitsOf, People } from '../people/People.ts'
import { PhoneCodes } from './PhoneCodes.ts'
import { SignIn } from './SignIn.ts'

export default area((api, world) => {
  const codes = world.get(PhoneCodes)
  /** `{ phone }`: the service sends a code … */
  api.post('/standin/phone/send', async (c) => {
    const { phone } = await fieldsOf(c)
    if (!/^\+91\d{10}$/.test(String(phone))) refuse(400, { code: 'invalid-phone-number' })
    return Response.json({ verification_id: codes.send(digitsOf(phone)) })
  })
  /** `{ verification_id, code }`: … and proves by it whose number it is. */
  api.post('/standin/phone/check', async (c) => {
    const { verification_id, code } = await fieldsOf(c)
    return Response.json({ id_token: codes.prove(codes.check(verification_id, code)) })
  })
  /** `?phone=` or `?email=`: the last code that was sent there. `&recovery=1`: a new one for who has lost his second factor. */
  api.get('/standin/code', (c) => {
    const { email, phone, recovery } = c.req.query()
    if (recovery) return Response.json({ code: world.get(SignIn).newRecoveryCode(world.get(People).known(phone)) })
    const code = codes.last(email ?? digitsOf(phone)) ?? refuse(404, 'No code was sent there')
    return Response.json({ code })
  })
})
