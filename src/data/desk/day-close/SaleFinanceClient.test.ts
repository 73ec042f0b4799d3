/*
 * Plays the payment of a closed sale against a test backend: enrolment, settlement, and what is
 * left on the disk when either goes wrong. Each test starts from `closedSale`, and opening another
 * client on the same manifest stands for a restart or a second window. Orders to the backend make
 * the next request fail or change the revision, and the entries in the cash book show whether
 * money was booked, and how often.
 */
import { expect, test } from 'vitest'
import { SavedReview } from '#data/desk/corrections/SavedReview.ts'
import { inside } from '#data/desk/corrections/testCorrections.ts'
import { testClose } from './testClose.ts'

const POST = { path: '/api/sales/smart-sale/sale-only-manifests', method: 'POST' }

/**
 * Walks a fresh day up to the closed sale, as the payment needs its manifest. Each `open()` makes
 * a new client, so what it knows comes from the saved step.
 */
async function closedSale() {
  const all = await testClose()
  all.lookAtRows()
  const { manifestId } = await all.walk(await all.lookUp(), 'closed')
  return { ...all, manifestId: manifestId!, open: () => all.openPayment(manifestId!) }
}

test('the payment of a sale is settled once, through lost answers and restarts', async () => {
  const { open, order, sent, cashOfSales, sheet, day } = await closedSale()
  const client = await open()
  // Nothing is saved before the first `load`, and `advance` doesn't fetch a preview by itself.
  await expect(client.advance()).rejects.toMatchObject({ code: 'held' })
  expect((await client.load()).stage).toBe('ready')
  // It comes too late to be part of the closed sale.
  await order('sheet', { shop_id: sheet.shopId, date: day, split: true })
  // The step was saved before it was sent, so after the refusal a new client finds it as
  // `enroll_pending`.
  await order('fail', { ...POST, status: 400 })
  await expect(client.advance()).rejects.toMatchObject({ code: 'held' })
  expect((await (await open()).load()).stage).toBe('enroll_pending')
  expect((await client.advance()).stage).toBe('enrolled')
  await order('fail', { ...POST, cut: true })
  await expect(client.advance()).rejects.toMatchObject({ code: 'unavailable' })
  const later = await open()
  expect((await later.load()).stage).toBe('settle_pending')
  expect((await later.advance()).stage).toBe('settled')
  // A settled payment is answered from the disk: no further request, and still one entry of cash.
  const before = sent.length
  expect((await (await open()).advance()).paymentReceipt).toBeDefined()
  expect([sent.length, cashOfSales().length]).toEqual([before, 1])
})

test('an enrolment under an old revision gets a fresh one, a settlement never', async () => {
  const { open, order, manifestId } = await closedSale()
  const client = await open()
  const old = await client.load()
  // The manifest has another revision from here on, so the saved tag is refused.
  await order('reread', { id: manifestId })
  await expect(client.advance()).rejects.toMatchObject({ code: 'changed' })
  const fresh = await (await open()).load()
  expect([fresh.stage, fresh.tag === old.tag]).toEqual(['ready', false])
  await client.advance()
  // A 409 on the settlement leaves the saved step as it is, and the next try goes out under the
  // same tag.
  await order('fail', { ...POST, status: 409 })
  await expect(client.advance()).rejects.toMatchObject({ code: 'changed' })
  expect(await client.load()).toMatchObject({ stage: 'settle_pending', tag: fresh.tag })
  expect((await client.advance()).stage).toBe('settled')
})

test('a window that is behind doesn’t settle when its user has confirmed the enrolment', async () => {
  const { app, open, cashOfSales } = await closedSale()
  const newWindow = () =>
    new SavedReview(app, { stillCurrent: () => true, open, confirm: (client) => client.advance() })
  const [first, behind] = [newWindow(), newWindow()]
  await first.load()
  await behind.load()
  await first.confirm()
  // This window still shows `ready`. Its confirmation brings it level with the other one and books
  // no cash; settling takes a second one.
  await behind.confirm()
  expect([first.saved?.stage, behind.saved?.stage, cashOfSales().length]).toEqual(['enrolled', 'enrolled', 0])
  await behind.confirm()
  expect([behind.saved?.stage, cashOfSales().length]).toEqual(['settled', 1])
})

test('amounts that don’t add up, and receipts of another sale, are not taken', async () => {
  const { open, codeWith } = await closedSale()
  const client = await open()
  type Spoil = Parameters<typeof codeWith>[0]
  const set =
    (name: string, value: unknown): Spoil =>
    (json) =>
      (inside(json)[name] = value)
  // Each of these breaks one rule of the preview: the sum, the credit of 0, the empty holds, the
  // open finances.
  const odd = [
    set('written_upi_cents', 1),
    set('written_bacha_cents', 1),
    set('holds', ['x']),
    set('finance_status', 'closed'),
  ]
  for (const spoil of odd) expect(await codeWith(spoil, () => client.load())).toBe('held')
  await client.load()
  // Doubling total, cash and UPI together keeps the sum right, so only the comparison with the
  // confirmed enrolment can notice it.
  const twice: Spoil = (json) => {
    const data = inside(json)
    for (const name of ['total_cents', 'written_nc_cents', 'written_upi_cents']) data[name] = Number(data[name]) * 2
  }
  expect(await codeWith(twice, () => client.advance())).toBe('changed')
  await client.advance()
  expect(await codeWith(set('closure_status', 'open'), () => client.advance())).toBe('held')
})
