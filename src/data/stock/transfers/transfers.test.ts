/*
 * Tries the transfers from reading their JSON to deciding on them, against a test world that holds
 * shelves and transfers. `firm` signs somebody in and gives access to both sides, so a test can
 * act through the app and then compare what the world holds. Orders given to that world fake an
 * answer or cut a call, which is how lost answers and odd lists are brought about. Such an order
 * has to come right before the call it is meant for.
 */
import { expect, test } from 'vitest'
import { Shops } from '#backend/shops/Shops.ts'
import { newEntryId } from '#core/pending/EntryId.ts'
import type { BookingTime } from '#core/pending/FormDay.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { datesOf } from '#l10n/dates/dates.ts'
import { bottleCount, lineCount, readTransfer, readTransfers, transferDay } from './StockTransfer.ts'
import { StockTransferService } from './StockTransferService.ts'
import { TransferBooking } from './TransferBooking.ts'
import { transferDecision } from './transferDecision.ts'

const PATH = '/api/inventory/transfers'

/**
 * `bottles` and `transfers` look into the world anew at each call, so figures from before a
 * decision must be kept by the test itself. `bottles` gives those of `here` first, then those of
 * `there`.
 */
async function firm(person = '9000000003') {
  const phone = testApp()
  await signIn(phone, person)
  const [here, there] = phone.world.get(Shops).all
  const service = phone.app.get(StockTransferService)
  const bottles = (productId: string) => {
    const shelves = phone.world.holds().shelves as Record<string, Record<string, number>>
    return [here, there].map((shop) => shelves[shop!.id]![productId]!)
  }
  const transfers = () => phone.world.holds().stock_transfers as { status: string }[]
  return { ...phone, here: here!, there: there!, service, bottles, transfers }
}

test('a transfer is read however its figures were written', () => {
  const dates = datesOf(testApp().app)
  // The 7 is no object and is skipped, which leaves two items; as `item_count` is 0, `lineCount`
  // takes those 2. The text '12' counts as a number, and with neither date there is no day to
  // show.
  const one = readTransfer({
    transfer: { status: 'APPROVED', total_quantity: '12', item_count: 0, items: [{}, {}, 7] },
  })
  expect([one.status, lineCount(one), bottleCount(one), transferDay(one, dates)]).toEqual(['approved', 2, 12, ''])
  // '12.5' is no whole number and counts as 0, so the sum is 4 + 6 + 0 = 10.
  const items = [{ quantity: 4 }, { quantity: '6' }, { quantity: '12.5' }]
  // 'closed' is no status of a transfer and becomes 'pending'; 'soon' is no date, so the day comes
  // from `created_at`.
  const other = readTransfer({ status: 'closed', transfer_date: 'soon', created_at: '2025-03-05T10:00:00Z', items })
  expect([other.status, bottleCount(other), transferDay(other, dates)]).toEqual(['pending', 10, '05 Mar 2025'])
  // A single transfer that is no object throws, while a list that is none reads as empty.
  expect(() => readTransfer('done')).toThrow()
  expect([readTransfers([{ id: 7 }])[0]?.id, readTransfers('none')]).toEqual(['7', []])
})

/**
 * The half second matters: a server that notes whole seconds gives back a moment 500 ms away from
 * the one that was sent.
 */
const AT = '2026-01-15T06:30:00.500Z'

// The first row is known by its exact moment though the name differs, the second by the name
// though the moment differs. In the third neither fits, so it belongs to somebody else.
test.each([
  ['one’s own under an earlier name', 'Another Name', AT, true],
  ['one’s own of a server that notes whole seconds', undefined, '2026-01-15T06:30:00Z', true],
  ['a colleague’s of the same second', 'Asha Rao', '2026-01-15T06:30:00Z', false],
])('%s is known as such', async (_, name, transfer_date, isFound) => {
  const { app, order, here, there, service } = await firm()
  const requested_by_name = name ?? app.session.getUserName()
  // Has to be a transfer of one product, since the faked list says `item_count: 1` and the request
  // must have as many lines.
  const one = (await service.getTransfers(here.id, 'pending')).data!.find(({ items }) => items.length === 1)!
  const lines = [{ ...one.items[0]!, available: 50 }]
  const transferDate = new Date(AT) as BookingTime
  const request = { fromShopId: here.id, toShopId: there.id, lines, transferDate }
  const listed = {
    ...{ id: 'it', from_shop_id: here.id, to_shop_id: there.id, requested_by_name, transfer_date, created_at: AT },
    ...{ item_count: 1, total_quantity: one.totalQuantity },
  }
  // Some lists come without the goods.
  await order('fail', { path: PATH, method: 'GET', status: 200, body: { data: { transfers: [listed] } } })
  const items = lines.map(({ productId, quantity }) => ({ product_id: productId, quantity }))
  // `withItems` finds no goods against a line count of 1 and asks for this one by its id; the
  // goods given here equal the request's, so only the asker decides the outcome.
  await order('fail', { path: `${PATH}/it`, method: 'GET', status: 200, body: { data: { ...listed, items } } })
  const sent = { id: newEntryId(), before: [], since: transferDate, me: app.session.getUserId() }
  expect(await new TransferBooking(app).booking.look!(request, sent)).toBe(isFound)
})

test('what is approved moves once, all of it or nothing, and only the receiver’s people decide', async () => {
  const { app, order, here, service, bottles, transfers } = await firm()
  const coming = (await service.getTransfers(here.id, 'pending')).data!.filter(({ toShopId }) => toShopId === here.id)
  // Relies on the order of the test data: the first can be met, the second asks for more than the
  // sender has.
  const [good, tooMuch] = coming
  const [{ productId, quantity }] = good!.items as [(typeof coming)[0]['items'][0]]
  const [mine = 0, theirs = 0] = bottles(productId)

  const refused = transferDecision(app, tooMuch!.id)
  expect(await refused.decide('approved')).toBeUndefined()
  expect(refused.saving).toMatchObject({ state: 'refused', refusal: { said: expect.stringContaining('has only') } })

  // The call is cut, yet the decision must still come out as 'approved'.
  await order('fail', { path: PATH, method: 'POST', cut: true })
  expect(await transferDecision(app, good!.id).decide('approved')).toBe('approved')
  // Somebody has approved it already: that is what was wanted. To reject it is too late.
  expect(await transferDecision(app, good!.id).decide('approved')).toBe('approved')
  expect(await transferDecision(app, good!.id).decide('rejected', 'Late')).toBeUndefined()
  // Had the repeated approvals moved the bottles again, the difference would be a multiple of
  // `quantity`.
  expect(bottles(productId)).toEqual([mine + quantity, theirs - quantity])

  const before = transfers()
  const salesman = await firm('9000000006')
  const hisDecision = transferDecision(salesman.app, tooMuch!.id)
  expect(await hisDecision.decide('approved')).toBeUndefined()
  // The same transfer was refused above for want of bottles; the 403 shows that here it is the
  // person who is turned down.
  expect(hisDecision.saving.refusal?.statusCode).toBe(403)
  expect(before.filter(({ status }) => status === 'pending')).toHaveLength(2)
})

test('what may have been answered can’t be answered in the other way', async () => {
  const { app, order, here, service } = await firm()
  const [one] = (await service.getTransfers(here.id, 'pending')).data!.filter(({ toShopId }) => toShopId === here.id)
  // Ordered only after the list was read, as that call goes to the same path and could use up a
  // cut. No method is named and two calls are cut, which leaves the decision 'unknown'.
  await order('fail', { path: PATH, cut: true, times: 2 })
  const decision = transferDecision(app, one!.id)
  expect(await decision.decide('rejected', 'Too many')).toBeUndefined()
  expect(decision.saving.state).toBe('unknown')
  // Asked to approve, the same decision gives back 'rejected': the first answer stands, and its
  // reason is what the server holds.
  expect(await decision.decide('approved')).toBe('rejected')
  expect((await service.getTransfer(one!.id)).data).toMatchObject({ status: 'rejected', rejectReason: 'Too many' })
})
