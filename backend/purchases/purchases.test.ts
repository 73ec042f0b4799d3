/*
 * Runs the purchase routes against a new World in each test, and checks the answers as well as
 * what they leave on the shelves and in the suppliers' balances. `desk` builds the world, signs a
 * phone number in and returns readers for that state. The number decides who acts, and so what
 * they may do. Figures such as 24 or 3 purchases come from the data that a World starts with, and
 * change when that data does.
 */
import { expect, test } from 'vitest'
import { testPhone } from '../testPhone.ts'
import { World } from '../World.ts'

const PURCHASES = '/api/inventory/purchases'

async function desk(phone: string) {
  const world = new World()
  const person = testPhone(world)
  await person.signIn(phone)
  // Gives the data alone. Where the status matters, the tests use `person.call` instead.
  const get = async (path: string) => (await person.call(`GET ${path}`)).json.data
  // Asks the world anew at each call, so the same reader serves before and after a step.
  const bottles = (shopId: string, productId: string): number =>
    (world.holds().shelves as Record<string, Record<string, number>>)[shopId]![productId]!
  const due = (vendorId: string): number =>
    (world.holds().vendors as { id: string; outstanding_balance: number }[]).find(({ id }) => id === vendorId)!
      .outstanding_balance
  return { world, person, get, bottles, due }
}

test('a late delivery is booked once, never above what is pending, and puts its bottles on the shelf', async () => {
  const { person, get, bottles } = await desk('9000000003')
  const { purchases, total } = await get(`${PURCHASES}?status=received&has_shortage=1&limit=20&offset=0`)
  // One page holds 20 of 24 matches, which shows that the total is counted before the page is cut.
  expect([purchases.length, total]).toEqual([20, 24])
  const [{ id, shop_id, vendor_id }] = purchases
  const state = () => get(`${PURCHASES}/${id}/short-recoveries`)
  const [line] = (await state()).lines
  const before = bottles(shop_id, line.product_id)
  const body = { shop_id, vendor_id, product_id: line.product_id, quantity: 2, receipt_reference: 'GP 1' }
  // `change` is spread last, so a step can replace the key, the quantity or the reference and
  // leave the rest as it was.
  const deliver = async (change: object) => {
    const path = `${PURCHASES}/${id}/items/${line.purchase_item_id}/short-recoveries`
    return (await person.call(`POST ${path}`, { ...body, idempotency_key: 'a', ...change })).status
  }
  expect(await deliver({})).toBe(200)
  // The same key and content again: answered with 200, but not booked twice, as the shelf shows at
  // the end.
  expect(await deliver({})).toBe(200)
  // Key 'a' with another quantity is a conflict.
  expect(await deliver({ quantity: 1 })).toBe(409)
  // A new key does not help while the reference 'GP 1' is already used for this line, even though
  // 1 bottle would still fit.
  expect(await deliver({ idempotency_key: 'b', quantity: 1 })).toBe(409)
  // Key and reference are both new here, so the quantity alone decides: 2 are asked for and 1 of
  // the 3 is left.
  expect(await deliver({ idempotency_key: 'b', receipt_reference: 'GP 2' })).toBe(422)
  expect((await state()).lines[0]).toMatchObject({ short_received: 3, recovered: 2, outstanding: 1 })
  // Five attempts were made and 2 bottles came, so one of them was booked.
  expect(bottles(shop_id, line.product_id)).toBe(before + 2)
})

test('a purchase is decided once, by those who may, and counts as stock from then on', async () => {
  const { person, get, bottles, due } = await desk('9000000004')
  const { purchases } = await get(`${PURCHASES}/pending`)
  expect(purchases).toHaveLength(3)
  const [{ id, shop_id, items, vendor_id, total_amount }, other] = purchases
  // Stock and debt are noted before the approval, because a pending purchase counts in neither.
  const before = bottles(shop_id, items[0].product_id)
  const owed = due(vendor_id)
  expect((await person.call(`POST ${PURCHASES}/${id}/approve`, {})).json.data.status).toBe('approved')
  // The repeat comes before the stock and the balance are compared, so these also prove that it
  // added nothing.
  expect((await person.call(`POST ${PURCHASES}/${id}/approve`, {})).status).toBe(409)
  expect(bottles(shop_id, items[0].product_id)).toBe(before + items[0].quantity)
  expect(due(vendor_id)).toBe(owed + total_amount)
  expect((await person.call(`POST ${PURCHASES}/${other.id}/reject`, { reason: ' ' })).status).toBe(400)
  // Later calls of the same desk now run as this person. The other purchase is still open after
  // the refused rejection, so the 403 is about the role.
  await person.signIn('9000000006')
  expect((await person.call(`POST ${PURCHASES}/${other.id}/approve`, {})).status).toBe(403)
})

test('the demo shop’s refused sale sheet goes through once the bottles that were left behind are entered', async () => {
  const { person, get } = await desk('9000000003')
  const { purchases } = await get(`${PURCHASES}?status=received&has_shortage=1&limit=20&offset=0`)
  const { id, shop_id, vendor_id } = purchases[1]
  const sales = `/api/sales/daily-sales?shop_id=${shop_id}&status=pending`
  const [newest, older] = (await get(sales)).records as { id: string; items: Record<string, unknown>[] }[]
  const approve = async (sheet: string) =>
    (await person.call(`POST /api/sales/daily-records/${sheet}/approve`)).json.status
  // Each open row is sent back with the quantity it already has, which settles the row without
  // altering the sheet.
  const open = newest!.items.filter((row) => row.needs_review && !row.reviewed_at)
  for (const { id: row, quantity } of open) {
    await person.call(`PATCH /api/sales/daily-records/${newest!.id}/items/${row}`, { quantity })
  }
  // Must fail before the delivery, or the test would not show that the late bottles made the
  // difference.
  expect(await approve(older!.id)).toBe('sale_exceeds_stock')

  const { lines } = await get(`${PURCHASES}/${id}/short-recoveries`)
  const line = lines.at(-1)
  // Brings all that is still outstanding on the purchase's last line.
  await person.call(`POST ${PURCHASES}/${id}/items/${line.purchase_item_id}/short-recoveries`, {
    shop_id,
    vendor_id,
    product_id: line.product_id,
    quantity: line.outstanding,
    receipt_reference: 'GP 2',
    idempotency_key: 'c',
  })
  for (const { id: sheet } of [newest!, older!]) expect(await approve(sheet)).not.toBe('sale_exceeds_stock')
  // The loop above rules out one status only. The empty list proves that both sheets have left the
  // pending ones.
  expect((await get(sales)).records).toEqual([])
})

test('what was bought lately comes first, then what is in stock, bought before, and the rest', async () => {
  const { world, get } = await desk('9000000003')
  const { shops } = world.holds() as { shops: { id: string }[] }
  const path = `/api/inventory/products?shop_id=${shops[0]!.id}&limit=500`
  const ranks = (await get(`${path}&purchase_priority=true`)).products.map(
    (one: { purchase_priority: number }) => one.purchase_priority,
  )
  // `toSorted` without a comparer orders as text, which equals the order of numbers as long as the
  // ranks have one digit.
  expect(ranks).toEqual(ranks.toSorted())
  // With a single rank the order check would pass whatever the order was.
  expect(new Set(ranks).size).toBeGreaterThan(1)
  expect((await get(path)).products[0].purchase_priority).toBeUndefined()
})
