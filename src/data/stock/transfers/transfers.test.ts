import { expect, test } from 'vitest'
import { Shops } from '#backend/shops/Shops.ts'
import type { BookingTime } from '#core/pending/FormDay.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { datesOf } from '#l10n/dates/dates.ts'
import {
  bottleCount,
  lineCount,
  readTransfer,
  readTransfers,
  type StockTransferLine,
  transferDay,
} from './StockTransfer.ts'
import { StockTransferService } from './StockTransferService.ts'
import { TransferRequest } from './TransferRequest.ts'
import { transferDecision } from './transferDecision.ts'

const PATH = '/api/inventory/transfers'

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
  const one = readTransfer({
    transfer: { status: 'APPROVED', total_quantity: '12', item_count: 0, items: [{}, {}, 7] },
  })
  expect([one.status, lineCount(one), bottleCount(one), transferDay(one, dates)]).toEqual(['approved', 2, 12, ''])
  const items = [{ quantity: 4 }, { quantity: '6' }, { quantity: '12.5' }]
  const other = readTransfer({ status: 'closed', transfer_date: 'soon', created_at: '2025-03-05T10:00:00Z', items })
  expect([other.status, bottleCount(other), transferDay(other, dates)]).toEqual(['pending', 10, '05 Mar 2025'])
  expect(() => readTransfer('done')).toThrow()
  expect([readTransfers([{ id: 7 }])[0]?.id, readTransfers('none')]).toEqual(['7', []])
})

test('a request whose answer is lost is found again, and no colleague’s is taken for it', async () => {
  const { app, order, clock, here, there, service, transfers } = await firm()
  const waiting = (await service.getTransfers(here.id, 'pending')).data!.find(
    ({ fromShopId }) => fromShopId === here.id,
  )!
  const [item] = waiting.items
  const line = { ...item!, available: 50 } satisfies StockTransferLine
  const asked = {
    fromShopId: here.id,
    toShopId: there.id,
    lines: [line],
    transferDate: new Date() as BookingTime,
    notes: '',
  }
  const before = transfers().length

  const answer = (fields: object) =>
    order('fail', {
      path: PATH,
      method: 'GET',
      status: 200,
      body: { data: { transfers: [{ ...waitingJson(waiting), ...fields }] } },
    })

  await order('fail', { path: PATH, method: 'POST', cut: true })
  const request = new TransferRequest(app)
  expect(await request.send(asked)).toBe('saved')
  expect(request.sent?.transferRef).toBe(`TR-${101 + before}`)
  expect(transfers()).toHaveLength(before + 1)

  // So is one whose asker has another name by now.
  const renamed = { ...asked, transferDate: new Date(clock.now().getTime() + 5000) as BookingTime }
  await order('fail', { path: PATH, method: 'POST', status: 502 })
  const [name, at] = ['Another Name', renamed.transferDate.toISOString()]
  await answer({ id: 'his', requested_by_name: name, transfer_date: at, created_at: clock.now().toISOString() })
  const his = new TransferRequest(app)
  expect([await his.send(renamed), his.sent?.id]).toEqual(['saved', 'his'])

  // The same again is meant; this time it never arrives.
  await clock.move(60_000)
  await order('fail', { path: PATH, method: 'POST', status: 502 })
  const again = new TransferRequest(app)
  await answer({ requested_by_name: 'Deepa Nair', created_at: clock.now().toISOString() })
  expect(await again.send(asked)).toBe('unknown')
  expect(await again.send(asked)).toBe('saved')
  expect(transfers()).toHaveLength(before + 2)
})

test.each([
  ['its own milliseconds', '2026-01-15T06:30:00.900Z', 'saved', 1],
  ['whole seconds', '2026-01-15T06:30:00Z', 'unknown', 0],
])(
  'a colleague’s equal request of the same second, noted with %s, doesn’t pass for one that never came',
  async (_, at, end, more) => {
    const { app, order, here, there, service, transfers } = await firm()
    const waiting = (await service.getTransfers(here.id, 'pending')).data!.find(({ items }) => items.length === 1)!
    const line = { ...waiting.items[0]!, available: 50 }
    const asked = {
      fromShopId: here.id,
      toShopId: there.id,
      lines: [line],
      transferDate: new Date('2026-01-15T06:30:00.500Z') as BookingTime,
    }
    const before = transfers().length
    const hers = { ...waitingJson(waiting), from_shop_id: here.id, to_shop_id: there.id }
    const fields = { id: 'hers', requested_by_name: 'Asha Rao', transfer_date: at, created_at: at }
    const body = { data: { transfers: [{ ...hers, ...fields }] } }
    await order('fail', { path: PATH, method: 'GET', status: 200, times: 2, body })
    await order('fail', { path: PATH, method: 'POST', status: 502 })
    const request = new TransferRequest(app)
    expect(await request.send(asked)).toBe('unknown')
    expect([await request.send(asked), transfers().length - before]).toEqual([end, more])
  },
)

const waitingJson = ({
  id,
  fromShopId,
  toShopId,
  itemCount,
  totalQuantity,
}: Awaited<ReturnType<typeof readTransfer>>) => ({
  id,
  from_shop_id: fromShopId,
  to_shop_id: toShopId,
  item_count: itemCount,
  total_quantity: totalQuantity,
})

test('what is approved moves once, all of it or nothing, and only the receiver’s people decide', async () => {
  const { app, order, here, service, bottles, transfers } = await firm()
  const coming = (await service.getTransfers(here.id, 'pending')).data!.filter(({ toShopId }) => toShopId === here.id)
  const [good, tooMuch] = coming
  const [{ productId, quantity }] = good!.items as [(typeof coming)[0]['items'][0]]
  const [mine = 0, theirs = 0] = bottles(productId)

  const refused = transferDecision(app, tooMuch!.id)
  expect(await refused.decide('approved')).toBeUndefined()
  expect(refused.saving).toMatchObject({ state: 'refused', refusal: { said: expect.stringContaining('has only') } })

  await order('fail', { path: PATH, method: 'POST', cut: true })
  expect(await transferDecision(app, good!.id).decide('approved')).toBe('approved')
  // Somebody has approved it already: that is what was wanted. To reject it is too late.
  expect(await transferDecision(app, good!.id).decide('approved')).toBe('approved')
  expect(await transferDecision(app, good!.id).decide('rejected', 'Late')).toBeUndefined()
  expect(bottles(productId)).toEqual([mine + quantity, theirs - quantity])

  const before = transfers()
  const salesman = await firm('9000000006')
  const hisDecision = transferDecision(salesman.app, tooMuch!.id)
  expect(await hisDecision.decide('approved')).toBeUndefined()
  expect(hisDecision.saving.refusal?.statusCode).toBe(403)
  expect(before.filter(({ status }) => status === 'pending')).toHaveLength(2)
})

test('what may have been answered can’t be answered in the other way', async () => {
  const { app, order, here, service } = await firm()
  const [one] = (await service.getTransfers(here.id, 'pending')).data!.filter(({ toShopId }) => toShopId === here.id)
  await order('fail', { path: PATH, cut: true, times: 2 })
  const decision = transferDecision(app, one!.id)
  expect(await decision.decide('rejected', 'Too many')).toBeUndefined()
  expect(decision.saving.state).toBe('unknown')
  expect(await decision.decide('approved')).toBe('rejected')
  expect((await service.getTransfer(one!.id)).data).toMatchObject({ status: 'rejected', rejectReason: 'Too many' })
})
