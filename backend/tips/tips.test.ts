/*
 * Tests tips through the API and checks the outcome in the same world's `Tips`. Each test gets a
 * new world from `counter`, so the sample tips, pools and payouts are its starting point, and
 * changed sample amounts would change the sums expected here.
 */
import { expect, test } from 'vitest'
import { Shops } from '../shops/Shops.ts'
import { testPhone } from '../testPhone.ts'
import { World } from '../World.ts'
import { Tips } from './Tips.ts'

async function counter(as = '9000000003') {
  const world = new World()
  const phone = testPhone(world)
  await phone.signIn(as)
  return { phone, tips: world.get(Tips), shopId: world.get(Shops).all[0]!.id }
}

// The sample's first pool holds 100 + 200 + 60 + 150 = 510, and the tip added here makes it 610.
// Three equal parts of 203.33 leave one paisa over, which goes to the first member.
test('a pool is shared out to the last paisa, and nobody who isn’t eligible gets any', async () => {
  const { phone, tips, shopId } = await counter()
  await phone.call('POST /api/tips', { shop_id: shopId, amount: 100, add_to_pool: true })
  const [equal, byHours] = tips.pools
  expect(tips.totalOf(equal!)).toBe(610)
  expect(tips.sharesOf(equal!).map(({ amount }) => amount)).toEqual([203.34, 203.33, 203.33])
  const shares = tips.sharesOf(byHours!).map(({ amount }) => amount)
  expect([shares.at(-1), shares.reduce((sum, one) => sum + one, 0)]).toEqual([0, 575.5])

  const close = () => phone.call(`POST /api/tips/pools/${byHours!.id}/close`, {})
  // The second close meets an already closed pool, hence 409. The new payout comes first in the
  // list and has three shares for four members.
  expect([(await close()).status, (await close()).status]).toEqual([200, 409])
  expect(tips.payouts[0]).toMatchObject({ status: 'pending', shares: [{}, {}, {}] })
})

test('a payout goes its steps in order, and only who runs the shop takes them', async () => {
  const { phone, tips } = await counter()
  const pending = tips.payouts.find(({ status }) => status === 'pending')!
  const take = async (step: string) => (await phone.call(`POST /api/tips/payouts/${pending.id}/${step}`, {})).status
  // The calls run one after the other, left to right: paying before approval and cancelling after
  // payment are both refused.
  expect([await take('pay'), await take('approve'), await take('pay'), await take('cancel')]).toEqual([
    409, 200, 200, 409,
  ])
  await phone.signIn('9000000004')
  expect([await take('pay'), (await phone.call('GET /api/tips')).status]).toEqual([403, 200])
  await phone.signIn('9000000006')
  expect((await phone.call('GET /api/tips')).status).toBe(403)
})
