/*
 * Checks how audits are read, labelled, summed, fetched and paged. The first tests call the plain
 * functions with small records. The last two sign in to a test app and prepare the server's
 * answers with `phone.order`, so that odd shapes, failures and delays can be tried.
 */
import { expect, test } from 'vitest'
import { Shops } from '#backend/shops/Shops.ts'
import { Shelves } from '#backend/stock/Shelves.ts'
import { JsonFields } from '#core/json/JsonFields.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { isOverdue, nextDueLabel, readAuditSchedule } from './AuditSchedule.ts'
import { type AuditSession, readAuditSession } from './AuditSession.ts'
import { countedTotal, hasDifference, stockFigures, totalVariance } from './auditFigures.ts'
import { itemsToCount } from './auditPages.ts'
import { PhysicalAuditService } from './PhysicalAuditService.ts'
import t from './texts/en.ts'

/**
 * Goes through the same reader as a server's answer, so that defaults and errors are the real
 * ones.
 */
const read = (json: object) => readAuditSession(new JsonFields(json))

test('unknown words are the usual ones, and one wrong date or figure makes a record unreadable', () => {
  expect(read({ status: 'done', type: 'stock' })).toMatchObject({ status: 'pending', type: 'cash' })
  expect(read({ status: 'In_Progress', type: 'COMBINED' })).toMatchObject({ status: 'in_progress', type: 'combined' })
  expect(readAuditSchedule(new JsonFields({ frequency: 'biweekly' })).frequency).toBe('bi_weekly')
  // One fault at each depth: in the session itself, in the cash counts and in the list of items.
  for (const wrong of [
    { started_at: 'soon' },
    { cash_audit: { denominations: { 500: 2.5 } } },
    { inventory_audit: { items: ['text'] } },
  ]) {
    expect(() => read(wrong)).toThrow()
  }
})

test.each([
  [undefined, 'Not scheduled', false],
  [-1, 'Overdue', true],
  [0.5, 'In 30 minutes', false],
  [1.5, 'In 1 hour', false],
  [49, 'In 2 days', false],
])('a schedule that is due in %s hours: %s', (hours, label, late) => {
  // One instant serves for building the date and for judging it. With a later `now`, half an hour
  // would round down to 29 minutes.
  const now = new Date()
  const schedule = { nextScheduledAt: hours === undefined ? undefined : new Date(now.getTime() + hours * 3_600_000) }
  expect([nextDueLabel(t, schedule, now), isOverdue(schedule, now)]).toEqual([label, late])
})

test('sums of an audit', () => {
  // 'torn' is no face and is passed over: 3 × 500 = 1500.
  expect(countedTotal({ 500: 3, torn: 7 })).toBe(1500)
  const item = { productName: '', sku: undefined, expectedQuantity: 10, actualQuantity: 7, variance: -3 }
  const stock = stockFigures([
    { ...item, productId: 'a', unitPrice: 0.1 },
    { ...item, productId: 'b', unitPrice: undefined },
  ])
  // Only 'a' has a price: 10 × 0.1 = 1 and 7 × 0.1 = 0.7, without the stray digits of floating
  // point. Both products count as checked and as off.
  expect(stock).toMatchObject({ itemsChecked: 2, itemsWithVariance: 2, totalExpectedValue: 1, totalActualValue: 0.7 })
  // The cash is 500 short and the stock 200 over, which leaves -300.
  const session = { cashAudit: { variance: -500 }, inventoryAudit: { ...stock, totalActualValue: 201 } } as AuditSession
  expect([totalVariance(session), hasDifference(session)]).toEqual([-300, true])
  expect(hasDifference({ ...session, cashAudit: undefined, inventoryAudit: undefined })).toBe(false)
  // Half a rupee is less than the whole rupees a drawer is counted in, so it is no difference.
  const paiseAlone = { ...session, cashAudit: { variance: -0.5 }, inventoryAudit: undefined } as AuditSession
  expect(hasDifference(paiseAlone)).toBe(false)
})

test('lists may come bare or named; a report is a file, or there is none', async () => {
  const phone = testApp()
  await signIn(phone, '9000000003')
  const audits = phone.app.get(PhysicalAuditService)
  const pending = '/api/audits/pending'
  // The same list as the bare body, bare under `data`, and under its own name within `data`.
  for (const body of [[{ id: 'a' }], { data: [{ id: 'a' }] }, { data: { pending: [{ id: 'a' }] } }]) {
    // With status 200 and a body, the order sets what the server answers, and nothing fails.
    await phone.order('fail', { path: pending, status: 200, body })
    expect((await audits.fetchPendingAudits()).data).toMatchObject([{ id: 'a' }])
  }
  // A list that is null is read as an empty one, not as an error.
  await phone.order('fail', { path: pending, status: 200, body: { data: { pending: null } } })
  expect((await audits.fetchPendingAudits()).data).toEqual([])

  // Takes the shop from a schedule, so that it is one the server knows.
  const { shopId } = (await audits.fetchSchedules()).data![0]!
  const shop = { id: shopId, name: 'M/s Balaji' }
  expect(await (await audits.exportReport('csv', shop)).data?.text()).toContain('"Cash variance"')
  // The slash of the shop's name has become a blank.
  expect((await audits.exportReport('pdf', shop)).data?.name).toMatch(/^audits M s Balaji \d{4}-\d\d-\d\d\.pdf$/)
  // Only the file's own path fails: the first request still gives an address, and the 500 comes
  // from the second.
  await phone.order('fail', { path: '/api/audits/reports/files' })
  expect(await audits.exportReport('csv', shop)).toMatchObject({ success: false, statusCode: 500 })
})

test('whoever counts reaches the last bottle, and a look anew keeps all that is shown', async () => {
  const phone = testApp()
  await signIn(phone, '9000000003')
  const { app, world } = phone
  const shopId = world.get(Shops).all[0]!.id
  const items = itemsToCount(app, shopId)
  await items.load()
  // The first page is full, so more may follow.
  expect([items.value?.length, items.hasMore]).toEqual([50, true])
  await items.loadMore()
  // After `loadMore` this look covers both pages. If it fetched only the first, the list would
  // shrink to 50 under whoever is counting.
  await items.load()
  expect([items.value?.length, items.hasMore]).toEqual([world.get(Shelves).of(shopId).length, false])

  // On a bad line he waits: the books of the last look would accuse somebody.
  await phone.order('delay', { path: '/api/audits/inventory-items', ms: 10_000 })
  // A fresh list, because the first one already holds products.
  const later = itemsToCount(app, shopId)
  const coming = later.load()
  await phone.clock.move(6000)
  // Six of the ten seconds have passed, and no older copy is shown in the meantime.
  expect(later.value).toBeUndefined()
  await phone.clock.move(60_000)
  // Lets the delayed load finish within the test.
  await coming
})
