/*
 * Drives the audit on a test phone and then checks two sides: what the phone shows, and what the
 * backend's own records in the same world hold. A test begins by signing in through start, then
 * orders failures, cut answers or delays for chosen paths and walks through starting, counting,
 * submitting and ending. Where the books are needed, it waits with settle first, since starting an
 * audit loads them without waiting for them. Failures ordered many times over last until
 * world.switches.clear().
 */
import { expect, test } from 'vitest'
import { Audits } from '#backend/audits/Audits.ts'
import { CashBook } from '#backend/cash/CashBook.ts'
import { newEntryId } from '#core/pending/EntryId.ts'
import { SureSave } from '#core/pending/SureSave.ts'
import { settle, signIn, testApp } from '#core/testApp.ts'
import { ActiveAudit } from './ActiveAudit.ts'
import type { AuditType } from './AuditSession.ts'
import { PhysicalAuditService } from './PhysicalAuditService.ts'

const MANAGER = '9000000003'

/**
 * Signs in first, since the audit drops what it holds whenever the session changes. The shop comes
 * from the schedule at shopAt, so that a test can audit a shop other than the first.
 */
async function start(type: AuditType, shopAt = 0) {
  const phone = testApp()
  await signIn(phone, MANAGER)
  const { app, world } = phone
  const audits = world.get(Audits)
  const shopId = audits.schedules[shopAt]!.shopId
  const audit = app.get(ActiveAudit)
  const before = audits.all.length
  // The world may hold audits already, so only those added after this moment are looked at. It is
  // a function because it has to slice anew after every step.
  const begun = () => audits.all.slice(before)
  // The server does the work and only its answer is lost, so the phone has to find out by looking
  // whether the step was taken.
  const lose = (what: string, times = 1) =>
    phone.order('fail', { path: `/api/audits/sessions/${what}`, method: 'POST', cut: true, times })
  return { ...phone, audit, audits, shopId, begun, lose, request: { shopId, type } }
}

/**
 * Wants whole, non-negative rupees: 507 becomes 50 notes of ten and 7 coins of one. Both fields
 * are overwritten, so a second call replaces the first amount instead of adding to it.
 */
const typeRupees = (audit: ActiveAudit, rupees: number) => {
  audit.typeCash('note-10', String(Math.floor(rupees / 10)))
  audit.typeCash('coin-1', String(rupees % 10))
}

test('what was counted is compared with the books, and never sent without them', async () => {
  const { audit, order, request, world, begun, shopId } = await start('cash')
  await order('fail', { path: '/api/audits/expected-cash', times: 20, status: 400, body: { error: 'Not now' } })
  expect(await audit.startAudit(request)).toBe('saved')
  await settle()
  typeRupees(audit, 500)
  expect(audit.cashVariance).toBeUndefined()
  expect(await audit.knowExpectedCash()).toBe(false)
  expect(audit.error).toBe('Not now')
  // Undefined means that the step wasn't even tried, unlike 'refused' or 'unknown'; the next line
  // makes sure that the server got no cash.
  expect(await audit.submitCashAudit()).toBeUndefined()
  expect(begun()[0]!.cash).toBeUndefined()

  world.switches.clear()
  expect(await audit.knowExpectedCash()).toBe(true)
  const expected = world.get(CashBook).inShop(shopId)
  // Only whole rupees can be typed while the books may hold a fraction, so the variance is checked
  // to be under one rupee and not to be zero.
  typeRupees(audit, Math.round(expected))
  expect(Math.abs(audit.cashVariance!)).toBeLessThan(1)
  expect(await audit.submitCashAudit()).toBe('saved')
  expect(begun()[0]!.cash).toMatchObject({ expected_amount: expected, variance: audit.cashVariance })

  // What goes to the bank while he counts isn't missing, whatever the books said at his start.
  const book = world.get(CashBook)
  const { person } = book.entries.findLast((one) => one.shopId === shopId)!
  book.add({ person, shopId, amount: -5000, type: 'submission' })
  // Against the figure loaded before, this count would be about 5000 short. Asking for the books
  // again brings the lowered figure, and the variance is near zero once more.
  typeRupees(audit, Math.round(expected) - 5000)
  expect(await audit.knowExpectedCash()).toBe(true)
  expect(Math.abs(audit.cashVariance!)).toBeLessThan(1)

  // What the books said before is old once they can't be had.
  await order('fail', { path: '/api/audits/expected-cash', times: 20, status: 400 })
  // A figure was loaded successfully before, so this shows that an earlier success doesn't count
  // as knowing after a later load has failed.
  audit.renewExpectedCash()
  await settle()
  expect(await audit.knowExpectedCash()).toBe(false)
})

test('five notes and three coins of ₹10 are ₹80, and an audit of another shop counts that shop', async () => {
  const { audit, request, begun, world, audits } = await start('combined', 2)
  await audit.startAudit({ ...request, scheduleId: audits.schedules[2]!.id })
  await settle()
  expect(audit.expectedCash?.value).toBe(world.get(CashBook).inShop(request.shopId))
  audit.typeCash('note-10', '5')
  audit.typeCash('coin-10', '3')
  expect(audit.countedCash).toBe(80)
  await audit.submitCashAudit()
  expect(begun()).toMatchObject([
    { shopId: request.shopId, cash: { actual_amount: 80, denominations: { 10: 8, 5: 0 } } },
  ])
})

test('each step that loses its answer is done once, and a completed audit has ended', async () => {
  const { app, audit, request, begun, lose } = await start('combined')
  await lose('start')
  expect(await audit.startAudit(request)).toBe('saved')
  expect(begun()).toHaveLength(1)
  const { id } = begun()[0]!
  const { data: items } = await app.get(PhysicalAuditService).fetchInventoryItems(request.shopId)
  const [first, second] = items!
  // The same product is typed three times: '3' counts it, the empty text takes it out again, and
  // '0' is a real count of no bottles. Hence 1, 0, 1.
  const checked = ['3', '', '0'].map((text) => {
    audit.countProduct(first!, text)
    return audit.stock.itemsChecked
  })
  expect(checked).toEqual([1, 0, 1])
  // Exactly what was expected, so this one is checked without a variance; only the first, left at
  // 0, has one.
  audit.countProduct(second!, String(second!.expectedQuantity))
  expect(audit.stock).toMatchObject({ itemsChecked: 2, itemsWithVariance: 1 })
  await lose(`${id}/inventory`)
  expect(await audit.submitInventoryAudit()).toBe('saved')
  expect(audit.stepsLeft).toEqual(['cash'])
  await settle()
  typeRupees(audit, 70)
  await lose(`${id}/cash`)
  expect(await audit.submitCashAudit()).toBe('saved')
  expect(audit.stepsLeft).toEqual([])
  // Put right after it was submitted: the audit mustn't end with the first count.
  audit.countProduct(first!, '5')
  // The steps left compare the present count with the one submitted last: 5 against 0 reopens the
  // step, and typing 0 again closes it without sending anything.
  expect(audit.stepsLeft).toEqual(['inventory'])
  audit.countProduct(first!, '0')
  expect(audit.stepsLeft).toEqual([])
  // Submitted by mistake, and erased: no bottle is missing, and nothing was counted.
  for (const item of [first!, second!]) audit.countProduct(item, '')
  // An empty count can be submitted and replaces the earlier one on the server, but with no item
  // checked the step stays open.
  expect(await audit.submitInventoryAudit()).toBe('saved')
  expect([begun()[0]!.stock, audit.stepsLeft]).toMatchObject([{ items: [] }, ['inventory']])
  audit.countProduct(first!, '0')
  audit.countProduct(second!, String(second!.expectedQuantity))
  expect(await audit.submitInventoryAudit()).toBe('saved')
  await lose(`${id}/complete`)
  expect(await audit.completeAudit(new SureSave(app), 'Fine')).toBe('saved')
  expect(begun()).toMatchObject([
    { status: 'completed', notes: 'Fine', stock: { items: [{ actual_quantity: 0 }, {}] } },
  ])
  expect([audit.session, audit.counted.size, audit.countedCash]).toEqual([undefined, 0, 0])
})

test.each([
  ['its list alone', { items: [{ product_name: 'Fort' }] }],
  ['nothing of the count', {}],
  ['nothing but the audit', undefined],
])('bottles that the server has taken are counted, though its answer tells %s', async (_, counted) => {
  const { app, audit, request, begun, order } = await start('inventory')
  await audit.startAudit(request)
  const { data: items } = await app.get(PhysicalAuditService).fetchInventoryItems(request.shopId)
  audit.countProduct(items![0]!, '3')
  const { id, startedAt } = begun()[0]!
  const at = startedAt!.toISOString()
  const session = {
    id,
    shop_id: request.shopId,
    type: 'inventory',
    status: 'in_progress',
    scheduled_at: at,
    created_at: at,
  }
  // The answer is a success and names the right audit, so it replaces the session on the phone.
  // The step can therefore be closed only by what the phone remembers having submitted.
  const body = { success: true, data: { ...session, inventory_audit: counted } }
  await order('fail', { path: `/api/audits/sessions/${id}/inventory`, status: 200, body })
  expect([await audit.submitInventoryAudit(), audit.stepsLeft]).toEqual(['saved', []])
})

test('what is typed while a step is unclear is sent after it', async () => {
  const { audit, request, begun, order, world } = await start('cash')
  await audit.startAudit(request)
  await settle()
  typeRupees(audit, 100)
  // Lists are what the phone looks through after a lost answer. With these failing too, the step
  // can neither be proved nor disproved, and ends as 'unknown'.
  await order('fail', { path: '/api/audits/sessions', method: 'GET', times: 20 })
  await order('fail', { path: '/api/audits/sessions', method: 'POST', cut: true })
  expect(await audit.submitCashAudit()).toBe('unknown')
  typeRupees(audit, 200)
  world.switches.clear()
  // The second tap must bring 200 to the server, and not just settle the unclear 100 and report
  // that as saved.
  expect(await audit.submitCashAudit()).toBe('saved')
  expect(begun()[0]!.cash).toMatchObject({ actual_amount: 200 })
  expect(audit.session!.cashAudit!.actualAmount).toBe(200)
})

test.each(['a tap', 'the phone'])(
  'a start of which nobody knows is the only one until %s finds it, and begins then',
  async (who) => {
    const { audit, request, begun, order, world, clock } = await start('cash')
    const path = '/api/audits/sessions'
    // The delay keeps the start on its way while the lists still work, so the phone can note which
    // audits ran before. Only then are the lists made to fail; sooner, there would be nothing to
    // tell the new audit by.
    await order('delay', { path: `${path}/start`, ms: 1000 })
    await order('fail', { path: `${path}/start`, cut: true })
    const starting = audit.startAudit(request)
    await settle()
    await order('fail', { path, method: 'GET', times: 20 })
    await clock.move(1000)
    expect([await starting, audit.unsureStart]).toEqual(['unknown', request])
    world.switches.clear()
    if (who === 'the phone') expect(await audit.startSaving!.entry!.look()).toBe(true)
    // Another type is asked for on purpose: the unsure request is the one taken up again, so a
    // cash audit begins and no second one is made.
    expect(await audit.startAudit({ ...request, type: 'inventory' })).toBe('saved')
    expect([audit.type, audit.unsureStart, begun().map(({ type }) => type)]).toEqual(['cash', undefined, ['cash']])
    expect(audit.session?.id).toBe(begun()[0]!.id)
  },
)

test('an audit whose end nobody has heard of can be cancelled on the phone, and stays completed', async () => {
  const { app, audit, request, begun, order, world } = await start('cash')
  await audit.startAudit(request)
  await settle()
  await audit.submitCashAudit()
  await order('fail', { path: '/api/audits/sessions', method: 'GET', times: 20 })
  await order('fail', { path: '/api/audits/sessions', method: 'POST', cut: true })
  expect(await audit.completeAudit(new SureSave(app), '')).toBe('unknown')
  world.switches.clear()
  // Saved means here that the audit is over, not that it was cancelled: the look accepts any
  // status but running or pending.
  expect(await audit.cancelAudit(new SureSave(app))).toBe('saved')
  expect([audit.session, begun()[0]!.status]).toEqual([undefined, 'completed'])
})

test('an audit that the app didn’t outlive can be cancelled, beside the one that runs now', async () => {
  const { app, audit, request, begun, shopId } = await start('cash')
  const service = app.get(PhysicalAuditService)
  const pending = async () => (await service.fetchPendingAudits(shopId)).data!.map(({ id }) => id)
  const [scheduleId] = await pending()
  // Started through the service and not through the audit, so the phone holds no session for it,
  // as after a restart of the app.
  const { data: left } = await service.startSession({ ...request, scheduleId: scheduleId! }, newEntryId())
  await audit.startAudit(request)
  expect([audit.isLeft(left!), audit.isLeft(audit.session!), await pending()]).toEqual([
    true,
    false,
    expect.not.arrayContaining([scheduleId]),
  ])
  // The audit is passed in explicitly; without it the running one would be cancelled. What is held
  // on the phone is forgotten only when the ids match, so the current session stays.
  expect(await audit.cancelAudit(new SureSave(app), left)).toBe('saved')
  expect(begun().map(({ status }) => status)).toEqual(['cancelled', 'in_progress'])
  expect(audit.session).toBeDefined()
  expect(await pending()).toContain(scheduleId)
})

test('a refused step keeps its counts; the next person finds no audit running', async () => {
  const phone = await start('cash')
  const { audit, request, order } = phone
  await order('fail', { path: '/api/audits/sessions/start', status: 422, body: { error: 'Shop is closed' } })
  expect([await audit.startAudit(request), audit.error, audit.session]).toEqual([
    'refused',
    'Shop is closed',
    undefined,
  ])
  await audit.startAudit(request)
  typeRupees(audit, 100)
  // Signing in as somebody else clears the session and the typed cash, so that nobody submits
  // counts made by the person before.
  await signIn(phone, '9000000006')
  expect([audit.session, audit.countedCash]).toEqual([undefined, 0])
  expect((await phone.app.get(PhysicalAuditService).fetchSessions({})).statusCode).toBe(403)
})
