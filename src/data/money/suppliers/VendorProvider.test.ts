/*
 * Runs `VendorProvider` against a test app with a server side of its own, to show when adding a
 * supplier makes a new ledger and when it doesn't. `owner` signs in and gives each test the
 * provider, the suppliers the server holds and a count of the POSTs sent. The tests about adding
 * go through `entryOf(...).save`, so they pass through both the look in the list and the `send` of
 * `newVendor`. The last two load a `VendorAccount` and check what it keeps over further pages and
 * failed loads.
 */
import { expect, test } from 'vitest'
import { Suppliers } from '#backend/suppliers/Suppliers.ts'
import { entryOf } from '#core/pending/entryOf.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { buildVendorRequest } from './newSupplier.ts'
import { SUPPLIER_IS_THERE, VendorProvider } from './VendorProvider.ts'
import type { VendorTransaction } from './VendorTransaction.ts'

const VENDORS = '/api/finance/vendors'

/**
 * A fresh app for every test, so that suppliers added and calls counted in one test don't show in
 * another.
 */
async function owner() {
  const phone = testApp()
  await signIn(phone, '9000000001')
  const { app, world, sent } = phone
  const vendors = app.get(VendorProvider)
  // Counts by the start of the call, so a POST to a path below this one, such as a bank account,
  // would count too.
  const posts = () => sent.filter((call) => call.startsWith(`POST ${VENDORS}`)).length
  return { ...phone, vendors, suppliers: world.get(Suppliers), posts }
}

test('a supplier whose answer was lost is found in the list, not added again', async () => {
  const { app, vendors, suppliers, posts, order } = await owner()
  // The request gets through and its answer is cut off: the supplier is on the server, but the app
  // doesn't know it yet.
  await order('fail', { path: VENDORS, method: 'POST', cut: true })
  const request = buildVendorRequest({ name: 'Om Depot', phone: '', city: '', gst: '' })
  expect(await entryOf(app, vendors.newVendor).save(request)).toBe('saved')
  // One supplier and one POST: the entry was settled by looking in the list, not by sending it
  // again.
  expect([suppliers.all.filter(({ name }) => name === 'Om Depot').length, posts()]).toEqual([1, 1])
  // Polled, because `onSaved` starts the reload without waiting for it.
  await expect.poll(() => vendors.list.value?.some(({ name }) => name === 'Om Depot')).toBe(true)
})

test('a supplier who is there already gets no second ledger, however his phone number is written', async () => {
  const { app, vendors, suppliers, posts } = await owner()
  // The two spaces in the name are typed on purpose: `buildVendorRequest` makes one of them.
  const typed = { name: 'Deccan  Beverages', phone: '831 246 0011', city: 'Belagavi', gst: '' }
  const add = (change = {}) => entryOf(app, vendors.newVendor).save(buildVendorRequest({ ...typed, ...change }))
  // An empty phone and city become undefined, which contradicts nothing on record, so both tries
  // count as saved with no POST.
  expect([await add(), await add({ phone: '', city: '' }), posts()]).toEqual(['saved', 'saved', 0])
  // Whoever adds him to a bill means him.
  const { id } = suppliers.all.find(({ name }) => name === 'Deccan Beverages')!
  expect((await vendors.savedAs(buildVendorRequest(typed)))?.id).toBe(id)
  // Same name and number but another city: he is found, yet not as sent, so the entry is refused
  // rather than changing him or adding a second.
  expect([await add({ city: 'Belgaum' }), posts()]).toEqual(['refused', 0])
  // As the older form sends him.
  const { save, saving } = entryOf(app, vendors.newVendor)
  // Bypasses `buildVendorRequest`, so the number arrives with its leading 0 and without +91, and
  // must still be recognised.
  const older = (change = {}) => save({ name: 'Deccan Beverages', phone: '083124 60011', is_active: true, ...change })
  expect([await older({ contact_person: 'Om' }), saving.refusal?.code]).toEqual(['refused', SUPPLIER_IS_THERE])
  expect([await older(), posts()]).toEqual(['saved', 0])
  // Another firm of that name has its own number.
  expect([await add({ phone: '98765 43210' }), posts()]).toEqual(['saved', 1])
  expect(suppliers.all.filter(({ name }) => name === 'Deccan Beverages').length).toBe(2)
})

test('a second firm of one name is added once something tells it apart', async () => {
  const { app, vendors, suppliers } = await owner()
  const typed = { name: 'State Depot', phone: '', city: 'Belagavi', gst: '' }
  // Each call begins a new entry unless a form is handed in. The third firm needs one form
  // throughout, as its later tries follow on from the first refusal.
  const add = (change = {}, { save } = entryOf(app, vendors.newVendor)) =>
    save(buildVendorRequest({ ...typed, ...change }))
  expect(await add()).toBe('saved')
  expect(await add({ city: 'Gokak' })).toBe('saved')
  const form = entryOf(app, vendors.newVendor)
  // Nobody can say which of them he means, until he types a number after that was said.
  const third = { city: '', gst: '29AAKCN4821M1ZP' }
  expect([await add(third, form), form.saving.refusal?.code]).toEqual(['refused', SUPPLIER_IS_THERE])
  const own = { ...third, phone: '98765 43210' }
  // Neither depot has a number on record that this one could differ from, so the number alone
  // doesn't tell them apart. `isOther` does, and `plainRequest` takes it out before anything is
  // sent.
  expect(await add(own, form)).toBe('refused')
  expect(await form.save({ ...buildVendorRequest({ ...typed, ...own }), isOther: true })).toBe('saved')
  expect(suppliers.all.filter(({ name }) => name === 'State Depot')).toHaveLength(3)
})

test('a ledger goes on behind its newest lines', async () => {
  const { vendors, suppliers } = await owner()
  const { id, tenant_id } = suppliers.all[0]!
  // Sixty lines over twenty days, so three share each time: 0, 20 and 40 all fall on 10 January.
  // Paging has to cope with equal times.
  for (let at = 0; at < 60; at++) {
    const created_at = `2020-01-${10 + (at % 20)}T05:00:00.000Z`
    suppliers.book({ id: `old ${at}`, tenant_id, vendor_id: id, transaction_type: 'purchase', amount: 1, created_at })
  }
  const account = vendors.of(id)
  await account.load()
  // Counts different ids, so a line that came with two pages can't make up for one that is
  // missing.
  const shown = () => new Set((account.ledger.value as readonly VendorTransaction[]).map((line) => line.id)).size
  const before = shown()
  await account.older.loadMore()
  // The first page holds `LEDGER_PAGE` lines, 50. All together are the 34 that were there and the
  // 60 booked here: 94.
  expect([before, shown()]).toEqual([50, 94])
})

test('only a 404 means that a supplier is gone; a failed reload takes nothing away', async () => {
  const { order, vendors, suppliers } = await owner()
  const account = vendors.of(suppliers.all[0]!.id)
  await account.load()
  await order('fail', { path: VENDORS, method: 'GET', status: 503, times: 9 })
  await account.load()
  // Name and ledger are still those of the first load; `hasFailed` alone tells of the second.
  expect([account.known?.name, account.hasFailed, account.ledger.value?.length]).toEqual(['Deccan Beverages', true, 34])
  const gone = testApp()
  // Somebody else asks for the same id, and for him there is no such supplier.
  await signIn(gone, '9000000010')
  const stranger = gone.app.get(VendorProvider).of(suppliers.all[0]!.id)
  await stranger.load()
  expect(stranger.value).toBe('gone')
})
