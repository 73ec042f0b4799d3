/*
 * Runs whole closes against a test backend, the sale first and then the day's money, and spoils
 * single requests and answers on the way. `walk` repeats `takeCloseStep` until the close has come
 * to the wanted word; `client` serves the sale, `finance` the money. The backend's own records,
 * such as closed sales, cash book and sent requests, show what was really booked. The last two
 * tests cover what a phone keeps of a close and how it goes on after a refusal.
 */
import { expect, test } from 'vitest'
import { CashBook } from '#backend/cash/CashBook.ts'
import { People } from '#backend/people/People.ts'
import { DailySales, paidOf } from '#backend/sales/DailySales.ts'
import { rejectSheet, revertSheet } from '#backend/sales/decideSheet.ts'
import { sha256 } from '#core/ids/sha256.ts'
import { addDays } from '#core/time/businessDay.ts'
import { inside } from '#data/desk/corrections/testCorrections.ts'
import { isSaleClosed } from './CloseProgress.ts'
import { takeCloseStep } from './closeSteps.ts'
import { testClose } from './testClose.ts'

const SALE = '/api/sales/smart-sale/sale-only-manifests'
const held = { code: 'held' }

test('a day closes in its order: the sale once, then its payment, then the money of the night', async () => {
  const all = await testClose()
  const { lookUp, walk, client, finance, order, lookAtRows, settle, sheet, cashOfSales, world, day } = all
  // `execute` is the step to be done next here, not one that is done.
  const enrolled = await walk(await lookUp(), 'execute')
  // The rows of the sheet haven't been looked at yet, so the sale isn't booked and the sheet stays
  // pending.
  await expect(takeCloseStep(client, enrolled)).rejects.toMatchObject(held)
  expect(sheet.status).toBe('pending')
  lookAtRows()
  // The answer to the booking gets lost, and the caller can't tell whether it was done.
  await order('fail', { path: SALE, method: 'POST', cut: true })
  await expect(takeCloseStep(client, enrolled)).rejects.toMatchObject({ code: 'unavailable' })
  // Goes on from the same `enrolled` value, so `execute` is sent again under the same tag. One
  // closed sale afterwards shows that it was booked once.
  const closed = await walk(enrolled, 'closed')
  expect([sheet.status, (world.holds().closed_sales as unknown[]).length]).toEqual(['approved', 1])
  const pages = await client.fetchClosePdf(day, closed.manifestId!, closed.pdfSha256!)
  expect(await sha256(pages)).toBe(closed.pdfSha256)
  // Somebody else's phone comes to the same end, and books nothing.
  expect(await walk(await lookUp(), 'closed')).toMatchObject({ pdfSha256: closed.pdfSha256 })
  expect((world.holds().closed_sales as unknown[]).length).toBe(1)

  const { tag, enrollment } = await settle(closed)
  // The enrolment counts in paise, the cash book in rupees, hence the division by 100.
  expect(cashOfSales()).toMatchObject([{ amount: Number(enrollment.written_nc_cents) / 100 }])
  // The close of the money starts from a value put together by hand: the manifest of the sale, and
  // the execution that its enrolment names. `source_preview` is the first word of the money's
  // steps.
  const money = {
    businessDay: day,
    at: 'source_preview',
    manifestId: closed.manifestId,
    manifestTag: tag,
    executionId: String(enrollment.execution_id),
  } as const
  // The payment is settled, but the night's money isn't proved yet.
  await expect(takeCloseStep(finance, money)).rejects.toMatchObject(held)
  all.proveNight()
  const toClose = await walk(money, 'close', finance)
  // The night changes between the preview and the close that relies on it, so the close is held
  // until the night is proved again.
  all.writeNight(90_000)
  await expect(takeCloseStep(finance, toClose)).rejects.toMatchObject(held)
  all.proveNight()
  const atEnd = await walk(toClose, 'closed', finance)
  // The digest of the sale's PDF doesn't fit the PDF of the money, though both hang on the same
  // manifest.
  await expect(finance.fetchClosePdf(day, atEnd.manifestId!, closed.pdfSha256!)).rejects.toMatchObject({
    code: 'unavailable',
  })
  expect((await finance.fetchClosePdf(day, atEnd.manifestId!, atEnd.pdfSha256!)).length).toBeGreaterThan(1000)
  // The older screens read the same day.
  const night = { created_by_name: 'Vikram Rao', cash_total: 20_000, expenses: { Chai: 60 } }
  expect(world.holds().day_closings).toContainEqual(expect.objectContaining({ date: day, ...night }))
})

// The manifest outlives the sheet: `locked` is used again after the new sheet has come, without
// another enrolment.
test('a day whose only sheet was sent back since its pages were locked is closed with the one that comes instead', async () => {
  const { lookUp, walk, client, order, lookAtRows, settle, sheet, cashOfSales, world, day, me } = await testClose()
  const locked = await walk(await lookUp(), 'execute')
  lookAtRows()
  rejectSheet(world, sheet, me, 'Wrong page')
  await expect(takeCloseStep(client, locked)).rejects.toMatchObject(held)
  // The refused step has left nothing behind, so the later close starts from no sale at all.
  expect(world.holds().closed_sales).toEqual([])
  await order('sheet', { shop_id: sheet.shopId, date: day, split: true })
  await settle(await walk(locked, 'closed'))
  expect(cashOfSales()).toHaveLength(1)
})

// Cash is booked per salesman: the second one sold for 1000 and answers for the 600 of it that
// were cash.
test('two who have sold on one day get the cash of their own sheets, and a day that is taken back takes it along', async () => {
  const { lookUp, walk, settle, lookAtRows, sheet, cashOfSales, world, day } = await testClose()
  const salesman = world.get(People).known('9000000006')
  const second = { shopId: sheet.shopId, day, amount: 1000, createdById: salesman.id }
  const other = world.get(DailySales).add(second)
  lookAtRows()
  await settle(await walk(await lookUp(), 'closed'))
  expect(cashOfSales().map(({ person, amount }) => [person.phone, amount])).toEqual([
    ['9000000007', paidOf(sheet).cash],
    ['9000000006', 600],
  ])
  const held = () => world.get(CashBook).balance(salesman)
  const before = held()
  for (const sale of [sheet, other]) revertSheet(world, sale, world.get(People).known('9000000002'), 'Wrong day')
  // Taking both sheets back lowers the second salesman's balance by just his 600 and brings the
  // first one's to 0.
  expect([held(), world.get(CashBook).balance(world.get(People).known('9000000007'))]).toEqual([before - 600, 0])
})

test('who may not close, and what was not asked for, gets nothing done', async () => {
  const { lookUp, client, sent } = await testClose('9000000006')
  const close = await lookUp()
  // This person may look the day up, but the server refuses the enrolment.
  await expect(takeCloseStep(client, close, 3)).rejects.toMatchObject({ code: 'unavailable' })
  const before = sent.length
  // Just outside 1 to 64, a fraction, and no number: `takeCloseStep` refuses them before it calls
  // the client.
  for (const pages of [0, 65, 1.5, Number.NaN]) {
    await expect(takeCloseStep(client, close, pages)).rejects.toMatchObject(held)
  }
  const id = crypto.randomUUID()
  const tag = `"${'a'.repeat(64)}"`
  const { businessDay } = close
  // Enrolling sources is a step of the money, and this client was opened for the sale alone.
  await expect(client.call(businessDay, `/${id}/enroll-sources`, { method: 'POST', tag })).rejects.toMatchObject(held)
  // Upper case makes the tag malformed, so it fails as if there were none.
  const upper = { method: 'POST', tag: tag.toUpperCase() } as const
  await expect(client.call(businessDay, '/enroll', upper)).rejects.toMatchObject({ code: 'changed' })
  await expect(client.call('2026-02-30', '')).rejects.toMatchObject({ code: 'unavailable' })
  // The count hasn't moved since `before`: these attempts were stopped on the phone.
  expect(sent.length).toBe(before)
})

// Each answer is spoilt in one place and the failure's code is compared. A failed step leaves the
// `close` value as it was, so the same step can be tried again, at last with an honest answer.
test('an answer about anything else, or under another revision, is never taken', async () => {
  const { lookUp, walk, client, finance, codeWith, lookAtRows, settle, proveNight, day } = await testClose()
  lookAtRows()
  type Spoil = Parameters<typeof codeWith>[0]
  const other = 'b'.repeat(64)
  const otherTag: Spoil = (_, headers) => headers.set('ETag', `"${other}"`)
  const weak: Spoil = (_, headers) => headers.set('ETag', `W/${headers.get('ETag')}`)
  const set =
    (name: string, value: unknown): Spoil =>
    (json) =>
      (inside(json)[name] = value)
  const look = () => lookUp()
  // The client checks the module before the snapshot is read, so this is 'held' and not 'changed'.
  expect(await codeWith(set('module', 'other'), look)).toBe('held')
  expect(await codeWith(set('pages', 3), look)).toBe('changed')
  expect(await codeWith(otherTag, look)).toBe('changed')
  // A weak tag fails on its form, before it is compared with any revision.
  expect(await codeWith(weak, look)).toBe('unavailable')

  // The keys stand in the order of the steps, and the loop below relies on it: after each real
  // step `close.at` must be the next key. `'3'` for 3 fails because members are compared without
  // conversion.
  const ofSale = {
    enroll: [
      ['changed', set('expected_pages', '3')],
      ['unavailable', set('snapshot', null)],
    ],
    seal: [
      ['changed', otherTag],
      ['changed', set('state', 'sealed')],
    ],
    execute: [
      ['changed', set('manifest_revision', other)],
      ['held', set('payment_mode', 'paid')],
    ],
    close_preview: [
      ['held', set('holds', null)],
      ['held', (_, headers) => headers.delete('ETag')],
    ],
    close: [['held', set('pdf_sha256', 'x')]],
  } satisfies Record<string, [string, Spoil][]>
  let close = await lookUp()
  for (const [at, spoilt] of Object.entries(ofSale)) {
    expect(close.at).toBe(at)
    for (const [code, spoil] of spoilt as [string, Spoil][]) {
      expect(await codeWith(spoil, () => takeCloseStep(client, close, 3)), `${at} ${spoil}`).toBe(code)
    }
    close = await takeCloseStep(client, close, 3)
  }

  // The money can't begin before the payment is settled and the night is proved, so both come
  // between the two loops.
  const { tag, enrollment } = await settle(close)
  proveNight()
  const ids = { manifestId: close.manifestId, executionId: String(enrollment.execution_id) }
  let money = await walk({ businessDay: day, at: 'source_preview', manifestTag: tag, ...ids }, 'sources', finance)
  // Here each spoilt answer is 'held'. The wrong `parent_closure_id` is a valid id, but not that
  // of the closure just made.
  const ofMoney = {
    sources: otherTag,
    close_preview: set('state', 'sale_ready'),
    close: set('id', '7'),
    finance_report_preview: set('parent_closure_id', ids.executionId),
    finance_report: set('holds', ['x']),
  } satisfies Record<string, Spoil>
  for (const [at, spoil] of Object.entries(ofMoney)) {
    expect(money.at).toBe(at)
    expect(await codeWith(spoil, () => takeCloseStep(finance, money)), at).toBe('held')
    money = await takeCloseStep(finance, money)
  }
})

test('that a day’s sale is closed is known on the phone that has closed it', async () => {
  const { app, group, day, lookUp, walk, lookAtRows, progress } = await testClose()
  lookAtRows()
  const isClosed = (of = day) => isSaleClosed(app, group.form.shopId!, of)
  expect(await isClosed()).toBe(false)
  // Walking to the end isn't enough; `isSaleClosed` answers from the progress that is saved here.
  // The day before stays unknown.
  await progress().save(await walk(await lookUp(), 'closed'))
  expect([await isClosed(), await isClosed(addDays(day, -1))]).toEqual([true, false])
})

test('a step that was refused as outdated is never restored with its old revision', async () => {
  const { lookUp, walk, client, order, lookAtRows, progress } = await testClose()
  lookAtRows()
  const start = await lookUp()
  // Undefined means that there is nothing to go on with, and the close starts from the lookup.
  const restored = async () => (await progress().restore(start))?.at
  expect(await restored()).toBeUndefined()

  const toSeal = await walk(start, 'seal')
  await progress().save(toSeal)
  expect(await progress().restore(start)).toEqual(toSeal)
  await order('reread', { id: toSeal.manifestId })
  await expect(takeCloseStep(client, toSeal)).rejects.toMatchObject({ status: 409 })
  // The tag of a refused `seal` is useless, and sealing books nothing, so the progress is dropped
  // and the day enrolled anew.
  await progress().refused(toSeal)
  expect(await restored()).toBeUndefined()

  // Refused before it was booked, and after.
  const toExecute = await walk(await lookUp(), 'execute')
  // A refused `execute` keeps its place, as the sale may be booked already.
  await progress().refused(toExecute)
  expect(await restored()).toBe('execute')
  const executed = await takeCloseStep(client, toExecute)
  // `takeCloseStep` saves nothing itself, yet `restore` knows that the booking is done and goes on
  // behind it.
  expect(await restored()).toBe('close_preview')

  const toClose = await takeCloseStep(client, executed)
  await order('reread', { id: toSeal.manifestId })
  await expect(takeCloseStep(client, toClose)).rejects.toMatchObject({ status: 409 })
  await progress().refused(toClose)
  const again = await progress().restore(start)
  // A refused `close` goes back one word, to fetch a new preview under the new revision. From
  // there the close still reaches its end.
  expect(again?.at).toBe('close_preview')
  expect((await walk(again!, 'closed')).pdfSha256).toBeDefined()
})
