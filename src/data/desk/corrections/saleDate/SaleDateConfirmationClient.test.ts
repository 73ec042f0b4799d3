/*
 * Runs the confirmation of a sale date against the demo backend, with lost answers, restarts, a
 * page read anew and altered receipts. The helper answers the desk's question in the chat and can
 * open further clients on the same binding. Since progress is saved, the tests compare what a new
 * client finds with what the server holds and how many requests were sent.
 */
import { expect, test } from 'vitest'
import { saleDateBinding } from '#data/desk/questions/saleDateBinding.ts'
import { inside, testCorrections } from '../testCorrections.ts'
import { SaleDateConfirmationClient } from './SaleDateConfirmationClient.ts'

const POST = { path: '/api/sales/smart-sale/date-confirmations', method: 'POST' }

async function answered() {
  const phone = await testCorrections('9000000006')
  const { ask, say, read, held, me, world, sent } = phone
  const question = await ask('sale_date_needs_review')
  // The inner call runs first: the date replies to the question, and the confirmation replies to
  // the date.
  const confirmation = say('Sahi hai', say('14/01/2026', question))
  const binding = saleDateBinding(read(confirmation), held(), me.id)!
  // Each call opens another app, which stands for a restart and finds the steps saved before.
  const open = () => SaleDateConfirmationClient.open(phone.open(), binding, () => true)
  const confirmed = () => (world.holds().confirmed_sale_dates as unknown[]).length
  const asked = () => sent.filter((call) => call.includes('date-confirmations')).length
  return { ...phone, binding, open, confirmed, asked, client: await open() }
}

test('a date is confirmed once, also after a lost answer and a restart, and is then known without the server', async () => {
  const { client, open, order, confirmed, asked, binding } = await answered()
  await expect(client.confirm()).rejects.toMatchObject({ code: 'held' })
  // Confirming without a loaded preview fails before any request goes out.
  expect(asked()).toBe(0)
  expect(await client.load()).toMatchObject({ stage: 'ready', preview: { original_ocr_date: '2026-01-02' } })
  await order('fail', { ...POST, cut: true })
  await expect(client.confirm()).rejects.toMatchObject({ code: 'unavailable' })
  const later = await open()
  expect((await later.load()).stage).toBe('confirm_pending')
  // Both start together; the one that comes second is turned away as 'held' instead of waiting its
  // turn.
  const [first, second] = await Promise.allSettled([later, client].map((one) => one.runExclusive(() => one.confirm())))
  expect(first).toMatchObject({ value: { stage: 'confirmed', receipt: { confirmed_business_day: binding.date } } })
  expect(second).toMatchObject({ reason: { code: 'held' } })
  const before = asked()
  // The load is awaited before asked() is read, so an unchanged count shows that the saved receipt
  // was enough.
  expect([(await (await open()).load()).stage, asked(), confirmed()]).toEqual(['confirmed', before, 1])
})

test('a page that was read anew is shown anew, and can then be confirmed', async () => {
  const { client, open, order, confirmed, binding } = await answered()
  const old = await client.load()
  await order('reread', { id: binding.jobId })
  // A step saved as 'ready' is returned without asking the server, so the new reading shows up
  // only on confirming.
  expect(await client.load()).toMatchObject({ tag: old.tag })
  await expect(client.confirm()).rejects.toMatchObject({ code: 'changed' })
  const later = await open()
  await order('fail', { path: POST.path, status: 500 })
  // When the new preview cannot be fetched, the old step is kept; the next load tries again.
  expect(await later.load()).toMatchObject({ stage: 'confirm_pending', tag: old.tag })
  const fresh = await later.load()
  expect([fresh.stage, fresh.tag === old.tag, confirmed()]).toEqual(['ready', false, 0])
  expect([(await later.confirm()).stage, confirmed()]).toEqual(['confirmed', 1])
})

test('a receipt about anything else is never taken', async () => {
  const { client, codeWith } = await answered()
  await client.load()
  const cases: [string, Parameters<typeof codeWith>[0]][] = [
    ['held', (json) => (inside(json).confirmed_business_day = '2026-01-15')],
    ['held', (json) => (inside(json).recheck = null)],
    ['held', (json) => (inside(json).original_ocr_date = null)],
    ['held', (json) => (json.data = 'x')],
    ['changed', (json) => (inside(json).source_revision = 'b'.repeat(64))],
    ['changed', (json) => (inside(json).holds = null)],
    ['changed', (_, headers) => headers.set('ETag', `W/${headers.get('ETag')}`)],
  ]
  // A refused receipt leaves the step at 'confirm_pending', so the same client can confirm again
  // in the next case.
  for (const [code, change] of cases) expect(await codeWith(change, () => client.confirm()), String(change)).toBe(code)
  // In this state a missing recheck is fine, unlike in the case above with a finished recheck.
  const pending = (json: Record<string, unknown>) => {
    Object.assign(inside(json), { state: 'date_confirmed_business_validation_pending', recheck: null })
  }
  expect(await codeWith(pending, () => client.confirm())).toBe('taken')
})
