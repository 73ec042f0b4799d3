/*
 * Tests the rules of Team through HTTP calls, each time in a fresh world with test phones signed
 * in. They cover who may change whom, what being switched off does to a session, and how somebody
 * from another firm joins. Within a test the calls build on each other, so their order matters.
 */
import { expect, test } from 'vitest'
import { Shops } from '../shops/Shops.ts'
import { testPhone } from '../testPhone.ts'
import { World } from '../World.ts'
import { People } from './People.ts'

const [OWNER, MANAGER, SALESMAN, STRANGER] = ['9000000001', '9000000003', '9000000006', '9000000010'] as const

async function office(as: string) {
  const world = new World()
  const phone = testPhone(world)
  await phone.signIn(as)
  const [main] = world.get(Shops).all
  const idOf = (number: string) => world.get(People).known(number).id
  // A body that create accepts as it stands; the tests spread it and change one thing to get a
  // refusal.
  const user = { first_name: 'Ravi', last_name: '', role: 'salesman', shop_id: main!.id, phone: '+919000000031' }
  return { world, phone, user, idOf, path: (number: string) => `/api/admin/users/${idOf(number)}` }
}

test('only people who run the shop change others, only those below them, and only some remove', async () => {
  const { phone, user, path } = await office(MANAGER)
  const asked = async (what: string, json?: unknown) => (await phone.call(what, json)).status
  // The calls run one after another. The manager fails on his equal, the owner, himself, a role
  // above his own and removal; then he may switch the salesman off, and a new salesman without a
  // shop gets 422.
  expect([
    await asked('POST /api/admin/users', { ...user, role: 'manager' }),
    await asked(`PUT ${path(OWNER)}`, { is_active: false }),
    await asked(`PUT ${path(MANAGER)}`, { role: 'salesman' }),
    await asked(`PUT ${path(SALESMAN)}`, { role: 'admin' }),
    await asked(`DELETE ${path(SALESMAN)}`),
    await asked(`PUT ${path(SALESMAN)}`, { is_active: false }),
    await asked('POST /api/admin/users', { ...user, shop_id: undefined }),
  ]).toEqual([403, 403, 403, 403, 403, 200, 422])
  // The same phone now speaks for somebody whose role has no manageTeam, so even looking at the
  // list is refused.
  await phone.signIn('9000000004')
  expect([await asked('GET /api/admin/users'), await asked('POST /api/admin/users', user)]).toEqual([403, 403])
})

test('who is switched off is signed out at his next call, and can’t sign in', async () => {
  const { phone, world, path } = await office(OWNER)
  // A second phone in the same world, so that owner and salesman are signed in side by side.
  const his = testPhone(world, 'dev_2_2')
  await his.signIn(SALESMAN)
  await phone.call(`PUT ${path(SALESMAN)}`, { is_active: false })
  // Switching him off ended the session, so his token is no longer known.
  expect((await his.call('GET /api/shops')).status).toBe(401)
  expect((await his.signIn(SALESMAN)).status).toBe(401)
  await phone.call(`PUT ${path(SALESMAN)}`, { is_active: true })
  expect((await his.signIn(SALESMAN)).status).toBe(200)
})

test('somebody of another firm joins with the proof of his own number only, and belongs to both', async () => {
  const { phone, world, user } = await office(OWNER)
  const join = (proof: string, phoneNumber = STRANGER) =>
    phone.call('POST /api/admin/users/join-existing', {
      ...user,
      phone: `+91${phoneNumber}`,
      firebase_id_token: proof,
      consent: true,
      make_default: true,
    })
  // No transfer_otp and a number held only in another firm: that is the case in which create
  // points to joining.
  const taken = await phone.call('POST /api/admin/users', { ...user, phone: `+91${STRANGER}` })
  expect([taken.status, taken.json.error_code]).toEqual([409, 'account_join_required'])
  // The proof is real but for another number than the one in the body.
  expect((await join(await phone.prove(SALESMAN))).status).toBe(403)
  expect((await join(await phone.prove(STRANGER))).status).toBe(200)

  const his = testPhone(world, 'dev_2_2')
  expect((await his.signIn(STRANGER)).json.data.tenant.name).toBe('Sri Balaji Wines')
  // The firm has more shops, but he joined as a salesman with one shop_id.
  expect((await his.call('GET /api/shops')).json.data).toHaveLength(1)
  const { people } = (await phone.call('GET /standin/world')).json
  // One record for each firm: joining added a second and left the first.
  expect(people.filter((person: { phone: string }) => person.phone === STRANGER)).toHaveLength(2)
})
