/*
 * Drives the cash routes through signed-in phones and checks them against the demo ledger. The
 * expected figures all follow from the holdings seeded there, so a change to those amounts, or to
 * the number of entries, has to be carried over here. Each test builds its own world, which is why
 * one may empty balances that another relies on.
 */
import { expect, test } from 'vitest'
import { testClock } from '#platform/clock/testClock.ts'
import { Shops } from '../shops/Shops.ts'
import { testPhone } from '../testPhone.ts'
import { World } from '../World.ts'
import { CashBook } from './CashBook.ts'

const CASH = '/api/finance/cash'

/**
 * Takes the last two digits of each demo number. The position in the list names the device, so
 * that every phone has its own.
 */
async function phones(...numbers: string[]) {
  const world = new World({ clock: testClock() })
  const all = await Promise.all(
    numbers.map(async (number, at) => {
      const phone = testPhone(world, `dev_${at}`)
      await phone.signIn(`90000000${number}`)
      return phone
    }),
  )
  return { world, phones: all, shops: world.get(Shops).all }
}

test('the first shop’s cash is where the demo’s story says, and nobody was ever below zero', async () => {
  const {
    world,
    phones: [manager],
    shops,
  } = await phones('03')
  const read = async (what: string) => (await manager!.call(`GET ${CASH}/${what}`)).json.data
  expect(await read('balance')).toMatchObject({ user_balance: 18_400 })
  const { transactions } = await read(`history?shop_id=${shops[0]!.id}&limit=200`)
  // The newest entry comes first, so its running balance must equal the balance read above.
  expect([transactions.length, transactions[0].new_balance]).toEqual([126, 18_400])
  const { team_balances: team } = await read(`team-balances?shop_id=${shops[0]!.id}`)
  expect(team.map((one: Record<string, unknown>) => [one.full_name, one.current_balance])).toEqual([
    ['Ramesh Agarwal', 3000],
    ['Vikram Rao', 18_400],
    ['Deepa Nair', 9200],
    ['Suresh Yadav', 26_500],
  ])
  // The final balances alone would not show a dip on the way. The entries are added up in book
  // order, per person over all shops, and checked after each one.
  const sums = new Map<string, number>()
  for (const { person, amount } of world.get(CashBook).entries) {
    const sum = (sums.get(person.phone) ?? 0) + amount
    expect(sum, person.phone).toBeGreaterThanOrEqual(0)
    sums.set(person.phone, sum)
  }
  expect((await manager!.call(`GET ${CASH}/holding?shop_id=${shops[1]!.id}`)).status).toBe(404)
})

test('an accepted request moves the cash once; only the person asked decides', async () => {
  const {
    phones: [manager, salesman, other],
  } = await phones('03', '06', '07')
  // The third user in this list is the manager, whose balance is the one that changes below.
  const asked = (await manager!.call(`GET ${CASH}/tenant-users`)).json.data.users[2].user_id
  const ask = (amount: number) => salesman!.call(`POST ${CASH}/request`, { requested_from_id: asked, amount })
  // Half a rupee more than he holds is enough to be refused; the message gives both sums with two
  // decimals.
  expect((await ask(18_400.5)).json).toEqual({
    code: 'cash_insufficient',
    error: 'insufficient balance: request is for 18400.50 but user has 18400.00',
  })
  const { id } = (await ask(1250.5)).json.data
  expect((await other!.call(`POST ${CASH}/requests/${id}/approve`)).status).toBe(403)
  // The list shows what awaits this person's own answer, so a request to somebody else doesn't
  // appear.
  expect((await other!.call(`GET ${CASH}/requests/pending`)).json.data.requests).toEqual([])
  const held = async () => {
    const balances = [manager, salesman].map((phone) => phone!.call(`GET ${CASH}/balance`))
    return (await Promise.all(balances)).map(({ json }) => json.data.user_balance)
  }
  expect((await manager!.call(`POST ${CASH}/requests/${id}/approve`)).status).toBe(200)
  // 18,400 − 1250.5 = 17,149.5 for the manager and 26,500 + 1250.5 = 27,750.5 for the salesman.
  expect(await held()).toEqual([17_149.5, 27_750.5])
  // The second approval must fail and also leave both balances alone, hence the same figures
  // again.
  expect((await manager!.call(`POST ${CASH}/requests/${id}/approve`)).status).toBe(409)
  expect(await held()).toEqual([17_149.5, 27_750.5])
})

test('who works in several shops names one; the owner resets what somebody holds', async () => {
  const {
    phones: [owner, executive],
  } = await phones('01', '05')
  const { users } = (await owner!.call(`GET ${CASH}/tenant-users`)).json.data
  const asked = await executive!.call(`POST ${CASH}/request`, { requested_from_id: users[2].user_id, amount: 100 })
  expect([asked.status, asked.json.code]).toEqual([400, 'cash_shop_required'])
  const reset = { user_id: users[2].user_id, new_balance: 500, reason: 'Counted' }
  // The adjustment is the new balance less the old: 500 − 18,400 = −17,900.
  expect((await owner!.call(`POST ${CASH}/admin/set-balance`, reset)).json.data).toMatchObject({ adjustment: -17_900 })
  expect((await executive!.call(`POST ${CASH}/admin/set-balance`, reset)).status).toBe(403)
  const all = { user_ids: [], new_balance: 0, reason: 'New year' }
  // An empty list of ids picks nobody out and reaches all five who hold cash, the manager with his
  // 500 among them.
  expect((await owner!.call(`POST ${CASH}/admin/bulk-reset`, all)).json.data).toEqual({ affected_users: 5 })
  expect((await owner!.call(`GET ${CASH}/tenant-users`)).json.data.users[2].current_balance).toBe(0)
})
