/*
 * Tests the form that adds a shop, above all when the network leaves it unclear whether the shop
 * was made. Each test signs in an owner through ownerAdds, tells the test server with `order` to
 * delay or fail certain calls, and moves the clock by hand. The main rule under test is that
 * trying again must neither make a second shop nor take somebody else's for one's own. `named`
 * counts what the server really holds, while `shops` shows what the phone believes.
 */
import { expect, test } from 'vitest'
import { Shops } from '#backend/shops/Shops.ts'
import { newEntryId } from '#core/pending/EntryId.ts'
import { settle, signIn, testApp } from '#core/testApp.ts'
import { ChatGroupsController } from '#data/chat/chat/ChatGroupsController.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { type NewShop, ShopService } from '#data/people/shops/ShopService.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { AddShopState, devanagariOrFallback } from './AddShopState.ts'

const FALLBACK = 'Shop was not created'
const CREATE = { path: '/api/admin/shops', method: 'POST' }

/**
 * Gives a signed-in owner, whose list is loaded, and a form with the name filled in. The list
 * starts with 7 shops, which is why the tests expect 8 after one is added. `named` trims the typed
 * name before it compares.
 */
async function ownerAdds(name: string) {
  const phone = testApp()
  await phone.app.get(Bhasha).change('en')
  await signIn(phone, '9000000001')
  const shops = phone.app.get(ShopSelectionProvider)
  await shops.ensureLoaded()
  const form = new AddShopState(phone.app)
  form.change({ name })
  const named = () => (phone.world.holds().shops as { name: string }[]).filter((shop) => shop.name === name.trim())
  return { ...phone, shops, form, named }
}

test('a new shop is selected, has its group, and is there after a restart', async () => {
  const { app, open, shops, form } = await ownerAdds('Balaji Wines Hill Top')
  const creating = form.create()
  // A second tap while the first is still running gives nothing and must not make another shop.
  expect(await form.create()).toBeUndefined()
  const id = await creating
  expect([shops.selectedShop?.id, shops.shops.length]).toEqual([id, 8])
  const { groups } = app.get(ChatGroupsController)
  await expect.poll(() => app.get(ChatGroupsController).groups.some(({ shopId }) => shopId === id)).toBe(true)
  // The array taken before the wait is still empty, which shows that the controller puts a new one
  // in its place. That's why the poll reads it from the controller each time.
  expect(groups).toEqual([])
  const restarted = open().get(ShopSelectionProvider)
  await restarted.loadShops()
  expect(restarted.selectedShop?.id).toBe(id)
})

test('a list that was asked for before the shop was made doesn’t take it away', async () => {
  const { shops, form, order, clock } = await ownerAdds('Balaji Wines Hill Top')
  await order('delay', { ...CREATE, before: true, ms: 1000 })
  const creating = form.create()
  await settle()
  await order('delay', { path: '/api/shops', ms: 5000 })
  const loading = shops.loadShops()
  // At 1000 ms the shop is made, while the list asked for at 0 is still held back. The next move
  // goes past its 5000 ms, so an answer without the new shop comes in last and must not win.
  await clock.move(1000)
  const id = await creating
  await clock.move(5000)
  await loading
  expect([shops.selectedShop?.id, shops.shops.length]).toEqual([id, 8])
})

test('blanks are no name, and nothing is sent', async () => {
  const { form, sent } = await ownerAdds('  \t ')
  // Counted after the setup, whose own calls would otherwise be taken for the form's.
  const before = sent.length
  expect([await form.create(), form.wrong, sent.length]).toEqual([undefined, 'Shop name is required', before])
})

test('a shop whose answer got lost is found at once', async () => {
  const { form, shops, named, order } = await ownerAdds('Balaji Wines Hill Top ')
  await order('fail', { ...CREATE, cut: true })
  const id = await form.create()
  expect([id, shops.shops.length, named().length]).toEqual([shops.selectedShop?.id, 8, 1])
})

/** The first try arrives when nobody waits for its answer any more. */
async function tryLate({
  form,
  order,
  clock,
}: Pick<Awaited<ReturnType<typeof ownerAdds>>, 'form' | 'order' | 'clock'>) {
  // The call reaches the server after 60 seconds. At 50 the form has given up and its state is
  // "unknown"; the returned function moves the last 10, so that the shop is made after all.
  await order('delay', { ...CREATE, before: true, ms: 60_000 })
  const lost = form.create()
  // Lets the call go out before the clock moves, so that its delay runs from the start.
  await settle()
  await clock.move(50_000)
  expect([await lost, form.entry.saving.state]).toEqual([undefined, 'unknown'])
  return () => clock.move(10_000)
}

test.each([
  ['the server tidies its address', 'Ring  Road ', 'Ring Road'],
  ['the list names no address', 'Ring Road', ''],
])('a shop that arrives late is found, though %s', async (_, typed, listed) => {
  const phone = await ownerAdds('Balaji Wines Hill Top')
  const { form, named, world, sent } = phone
  form.change({ address: typed })
  const arrive = await tryLate(phone)
  await arrive()
  const made = world.get(Shops).all.at(-1)!
  // Changes the address on the server, so that the list no longer shows what was typed and the
  // form has to recognise its shop all the same.
  Object.assign(made, { address: listed })
  expect([await form.create(), named().length]).toEqual([made.id, 1])
  // The second create() has to find the shop that came late instead of sending it again.
  expect(sent.filter((call) => call === 'POST /api/admin/shops')).toHaveLength(1)
})

test('a shop that the phone has found is opened, though the list can’t be had a second time', async () => {
  const phone = await ownerAdds('Balaji Wines Hill Top')
  const { form, order, shops } = phone
  const arrive = await tryLate(phone)
  await arrive()
  expect(await form.entry.look()).toBe(true)
  // Looking has already found the shop. With the list failing from here on, create() can only use
  // what the phone knows.
  await order('fail', { path: '/api/shops', status: 503, times: 9 })
  expect([await form.create(), shops.shops.length]).toEqual([shops.selectedShop?.id, 8])
})

test('a shop that is named anew in vain keeps its first name, and its user reads that', async () => {
  const phone = await ownerAdds('Hill Top')
  const { form, shops } = phone
  const arrive = await tryLate(phone)
  await form.entry.look()
  await form.entry.correct()
  form.change({ name: 'Balaji Wines Hill Top' })
  await arrive()
  // The first try has arrived under its old name, so the new name is not taken: the form goes back
  // to "Hill Top" and returns no id, which lets the user read it before he goes on.
  expect([await form.create(), form.name, form.entry.known]).toEqual([undefined, 'Hill Top', 'cameAsFirst'])
  // The second call accepts the shop as it is. The list has 8, so the renamed one was never made.
  const id = await form.create()
  expect([shops.shops.length, shops.dukaanein.get(id!)]).toEqual([8, 'Hill Top'])
})

test('a half-filled shop comes back after a restart, also in doubt, and is made once', async () => {
  const phone = await ownerAdds('Balaji Wines Hill Top')
  const { form, named, open, clock } = phone
  const typed = { address: 'Ring Road', licenseNumber: 'FL/9', licenseType: 'CL', dayHour: 4 } as const
  form.change(typed)
  const arrive = await tryLate(phone)
  await clock.move(1000)

  const restarted = open()
  await restarted.get(ShopSelectionProvider).ensureLoaded()
  const again = new AddShopState(restarted)
  await again.entry.ready
  // The form comes back locked, because it is still unknown whether its first try arrived.
  expect(again).toMatchObject({ ...typed, name: form.name, entry: { saving: { locked: true } } })
  await arrive()
  expect([typeof (await again.create()), named().length]).toEqual(['string', 1])

  // Once the shop is made, its draft must be gone, or the next form would start with the old name.
  const next = new AddShopState(restarted)
  await next.entry.ready
  expect(next.name).toBe('')
})

test('a shop of the same name at another address is another one, whoever adds it', async () => {
  const { app, form, order, named } = await ownerAdds('Sharma Wines')
  const add = (address: string) =>
    app.get(ShopService).createShop({ name: 'Sharma Wines', address } as NewShop, newEntryId())
  form.change({ address: 'Hill Road' })
  await order('fail', { ...CREATE, status: 422, body: { error: 'No' } })
  expect(await form.create()).toBeUndefined()
  // The 422 was a clear refusal, so this equal shop can't be the form's own. The form must still
  // make one, which gives 2.
  await add('Hill Road')
  expect([typeof (await form.create()), named().length]).toEqual(['string', 2])

  const next = new AddShopState(app)
  next.change({ name: 'Sharma Wines', address: 'Lake Road' })
  await order('fail', { ...CREATE, status: 503 })
  expect(await next.create()).toBeUndefined()
  // After a 503 the outcome is in doubt, but this shop has another address. The form must not take
  // it for its own: 2 from before, this one and the form's make 4.
  await add('Station Road')
  expect([typeof (await next.create()), named().length]).toEqual(['string', 4])
})

// A refusal is shown in the server's words only if they are in Devanagari; an English one gives
// way to the fallback.
test.each([
  ['इस नाम की दुकान पहले से है', 'इस नाम की दुकान पहले से है'],
  ['Failed to create shop', FALLBACK],
])('the server refuses with "%s"', async (error, shown) => {
  const { form, order, named } = await ownerAdds('Balaji Wines Hill Top')
  await order('fail', { ...CREATE, status: 422, body: { error } })
  await form.create()
  expect(devanagariOrFallback(form.entry.saving.refusal?.said, FALLBACK)).toBe(shown)
  // A refusal doesn't block the form: the same entry can be sent again and makes exactly one shop.
  expect([typeof (await form.create()), named().length]).toEqual(['string', 1])
})
