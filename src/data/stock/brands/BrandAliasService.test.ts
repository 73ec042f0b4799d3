/*
 * Checks that adding and removing shortcuts ends rightly even when an answer is lost or says no,
 * that a failed list tells why, and that odd JSON is still read. The tests that need a server sign
 * in through `open` and order a failure just before the call that should meet it. They then
 * compare the lists with what stood there before.
 */
import { expect, test } from 'vitest'
import { Shops } from '#backend/shops/Shops.ts'
import { JsonFields } from '#core/json/JsonFields.ts'
import { SureSave } from '#core/pending/SureSave.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { ShopService } from '#data/people/shops/ShopService.ts'
import { readBrandAliasList } from './BrandAlias.ts'
import { BrandAliasService } from './BrandAliasService.ts'

const PATH = '/api/sales/aliases'

/**
 * `saving` makes a new SureSave at each call, so two saves are separate entries unless a test
 * holds on to one.
 */
async function open(phone = '9000000003') {
  const device = testApp()
  await signIn(device, phone)
  const aliases = device.app.get(BrandAliasService)
  const [shop] = (await device.app.get(ShopService).getShops()).data!
  const list = async () => (await aliases.fetchBrandAliases(shop!.id)).data!
  return { ...device, aliases, shopId: shop!.id, list, saving: () => new SureSave(device.app) }
}

test('a shortcut is added once, whatever becomes of the answer, and only in its own scope', async () => {
  const { aliases, list, shopId, order, saving } = await open()
  const before = await list()
  // Taken once, before the first add: the MCD which that add creates is not among these ids, so
  // the lookup of the second add still takes it for its own.
  const known = [...before.shopAliases, ...before.tenantAliases].map(({ id }) => id)
  const { productId } = before.shopAliases[0]!
  const add = (text: string, save = saving()) => aliases.add(save, { text, productId: productId!, shopId }, known)
  await order('fail', { path: PATH, method: 'POST', cut: true })
  expect(await add('MCD')).toBe('saved')
  // The second of two tries that a browser made by itself.
  expect(await add('MCD')).toBe('saved')
  const after = await list()
  expect(after.shopAliases.filter(({ aliasName }) => aliasName === 'MCD')).toHaveLength(1)
  expect(after.tenantAliases).toEqual(before.tenantAliases)

  for (const [text, why] of [
    ['Coral Bay', '"Coral Bay" is the name of another product'],
    ['ofw', '"ofw" already stands for Old Fort'],
  ] as const) {
    // Kept in a variable, because the refusal is read from it and the corrected text must go
    // through the same one.
    const save = saving()
    expect([await add(text, save), save.refusal?.said]).toEqual(['refused', why])
    // Corrected, it is still the same entry.
    expect(await add(`${text} 2`, save)).toBe('saved')
  }
})

test('a shortcut that is gone already counts as removed, and a refusal as none', async () => {
  const { aliases, list, order, saving } = await open()
  const [first, second] = (await list()).shopAliases
  expect(await aliases.remove(saving(), first!)).toBe('saved')
  // The service turns a 404 into a conflict and looks the id up; as it stands in neither list, the
  // removal counts as done.
  expect(await aliases.remove(saving(), first!)).toBe('saved')
  // A 403 is passed on as it is, so the server's words reach the refusal.
  await order('fail', { path: PATH, method: 'DELETE', status: 403, body: { error: 'Not yours' } })
  const save = saving()
  expect([await aliases.remove(save, second!), save.refusal?.said]).toEqual(['refused', 'Not yours'])
  expect((await list()).shopAliases).toContainEqual(second)
})

test('says what went wrong with a list, and nobody sees the shortcuts of a shop that is not his', async () => {
  const { aliases, order, world } = await open('9000000006')
  const { id } = world.get(Shops).all[1]!
  expect(await aliases.fetchBrandAliases(id)).toMatchObject({ success: false, statusCode: 403 })
  await order('fail', { path: PATH, status: 422, body: { error: 'x' } })
  expect((await aliases.fetchBrandAliases()).said).toBe('x')
  // Without any words from the server there is only the general reason to go by.
  await order('fail', { path: PATH, status: 422, body: {} })
  expect((await aliases.fetchBrandAliases()).reason).toBe('refused')
})

test('reads shortcuts leniently', () => {
  // Read without an app: the entry that is no object is skipped, an object in place of a list
  // gives none, an empty shop id means all shops, and the count "3" is no number.
  const { tenantAliases, shopAliases } = readBrandAliasList(
    new JsonFields({
      tenant_aliases: ['x', { alias_name: 'MCD', shop_id: '', occurrence_count: '3' }],
      shop_aliases: {},
    }),
  )
  expect(shopAliases).toEqual([])
  expect(tenantAliases).toMatchObject([
    { id: '', aliasName: 'MCD', shopId: undefined, source: 'manual', occurrenceCount: 0 },
  ])
})
