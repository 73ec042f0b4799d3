import { expect, test } from 'vitest'
import { Shops } from '#backend/shops/Shops.ts'
import { newEntryId } from '#core/pending/EntryId.ts'
import { settle, signIn, testApp } from '#core/testApp.ts'
import { ChatGroupsController } from '#data/chat/chat/ChatGroupsController.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { type NewShop, ShopService } from '#data/people/shops/ShopService.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { AddShopState } from './AddShopState.ts'

const CREATE = { path: '/api/admin/shops', method: 'POST' }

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
  expect(await form.create()).toBeUndefined()
  const id = await creating
  expect([shops.selectedShop?.id, shops.shops.length]).toEqual([id, 8])
  const { groups } = app.get(ChatGroupsController)
  await expect.poll(() => app.get(ChatGroupsController).groups.some(({ shopId }) => shopId === id)).toBe(true)
  expect(groups).toEqual([])
  const restarted = open().get(ShopSelectionProvider)
  await restarted.loadShops()
  expect(restarted.selectedShop?.id).toBe(id)
})

test('a list that was asked for before the shop was made doesn’t take it away', async () => {
  const { shops, form, order, clock } = await ownerAdds('Balaji Wines Hill Top')
  await order('delay', { path: '/api/shops', ms: 5000 })
  const loading = shops.loadShops()
  const id = await form.create()
  await clock.move(5000)
  await loading
  expect([shops.selectedShop?.id, shops.shops.length]).toEqual([id, 8])
})

test('blanks are no name, and nothing is sent', async () => {
  const { form, sent } = await ownerAdds('  \t ')
  const before = sent.length
  expect([await form.create(), form.making.error, sent.length]).toEqual([undefined, 'Shop name is required', before])
})

test('a shop whose answer got lost is found at once', async () => {
  const { form, shops, named, order } = await ownerAdds('Balaji Wines Hill Top ')
  await order('fail', { ...CREATE, cut: true })
  const id = await form.create()
  expect([id, shops.shops.length, named().length]).toEqual([shops.selectedShop?.id, 8, 1])
})

test('as long as nobody knows what the first press has done, no other one sends anything, also from a new form', async () => {
  const { app, world, form, shops, named, order, sent } = await ownerAdds('Balaji Wines Hill Top')
  await order('fail', { ...CREATE, cut: true })
  await order('fail', { path: '/api/shops', status: 400, times: 9 })
  const failed = [undefined, 'Shop was not created — please check and try again', false]
  expect([await form.create(), form.making.error, form.making.busy]).toEqual(failed)
  expect([await form.create(), form.making.error, form.making.busy]).toEqual(failed)
  world.switches.clear()
  // What still fails would be the answer to the same question.
  await shops.loadShops()
  const again = new AddShopState(app)
  again.change({ name: form.name })
  expect([await again.create(), named().length]).toEqual([shops.selectedShop?.id, 1])
  expect(sent.filter((call) => call === 'POST /api/admin/shops')).toHaveLength(1)
})

test.each([
  ['the server tidies its address', 'Ring  Road ', 'Ring Road'],
  ['the list names no address', 'Ring Road', ''],
])('a shop whose answer got lost is found, though %s', async (_, typed, listed) => {
  const { app, form, named, order, world } = await ownerAdds('Balaji Wines Hill Top')
  form.change({ address: typed })
  await order('fail', { ...CREATE, cut: true })
  await order('fail', { path: '/api/shops', status: 400, times: 9 })
  expect(await form.create()).toBeUndefined()
  world.switches.clear()
  const { all } = world.get(Shops)
  Object.assign(all.at(-1)!, { address: listed })
  const again = new AddShopState(app)
  again.change({ name: form.name, address: typed })
  expect([await again.create(), named().length]).toEqual([all.at(-1)!.id, 1])
})

test('a shop that is named anew after a lost answer is the same one', async () => {
  const { form, shops, order, clock } = await ownerAdds('Hill Top')
  await order('delay', { ...CREATE, before: true, ms: 60_000 })
  const lost = form.create()
  await settle()
  await clock.move(50_000)
  expect(await lost).toBeUndefined()
  await clock.move(10_000)
  form.change({ name: 'Balaji Wines Hill Top' })
  const id = await form.create()
  await shops.loadShops()
  expect([shops.shops.length, shops.dukaanein.get(id!)]).toEqual([8, 'Balaji Wines Hill Top'])
})

test('a half-filled shop comes back after a restart, also after a lost answer, and is made once', async () => {
  const { form, named, order, world, open, clock } = await ownerAdds('Balaji Wines Hill Top')
  form.start()
  const typed = { address: 'Ring Road', licenseNumber: 'FL/9', licenseType: 'CL', dayHour: 4 } as const
  form.change(typed)
  await order('fail', { ...CREATE, cut: true })
  await order('fail', { path: '/api/shops', status: 400, times: 9 })
  expect(await form.create()).toBeUndefined()
  await clock.move(1000)
  world.switches.clear()

  const restarted = open()
  await restarted.get(ShopSelectionProvider).ensureLoaded()
  const again = new AddShopState(restarted)
  again.start()
  await expect.poll(() => again.name).toBe(form.name)
  expect(again).toMatchObject(typed)
  expect([typeof (await again.create()), named().length]).toEqual(['string', 1])

  const next = new AddShopState(restarted)
  next.start()
  await settle()
  expect(next.name).toBe('')
})

test('a shop of the same name at another address is another one, whoever adds it', async () => {
  const { app, form, order, named } = await ownerAdds('Sharma Wines')
  const add = (address: string) =>
    app.get(ShopService).createShop({ name: 'Sharma Wines', address } as NewShop, newEntryId())
  form.change({ address: 'Hill Road' })
  await order('fail', { ...CREATE, status: 422, body: { error: 'No' } })
  expect(await form.create()).toBeUndefined()
  await add('Hill Road')
  expect([typeof (await form.create()), named().length]).toEqual(['string', 2])

  const next = new AddShopState(app)
  next.change({ name: 'Sharma Wines', address: 'Lake Road' })
  await order('fail', { ...CREATE, status: 503 })
  expect(await next.create()).toBeUndefined()
  await add('Station Road')
  expect([typeof (await next.create()), named().length]).toEqual(['string', 4])
})

test.each([
  ['इस नाम की दुकान पहले से है', 'इस नाम की दुकान पहले से है'],
  ['Failed to create shop', 'Shop was not created — please check and try again'],
])('the server refuses with "%s"', async (error, shown) => {
  const { form, order, named } = await ownerAdds('Balaji Wines Hill Top')
  await order('fail', { ...CREATE, status: 422, body: { error } })
  await form.create()
  expect(form.making.error).toBe(shown)
  expect([typeof (await form.create()), named().length, form.making.error]).toEqual(['string', 1, ''])
})
