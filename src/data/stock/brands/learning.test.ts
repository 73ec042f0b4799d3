/*
 * Checks how a shop's own words for a product are learnt and how a product's label is saved.
 * `open` signs in a test device and picks the first shop and one known product; each test then
 * calls the app's code and looks at the backend's state in `world`. Failures are ordered just
 * before the call that should meet them.
 */
import { expect, test } from 'vitest'
import { BrandAliases } from '#backend/sales/BrandAliases.ts'
import { Shops } from '#backend/shops/Shops.ts'
import { Shelves } from '#backend/stock/Shelves.ts'
import { newEntryId } from '#core/pending/EntryId.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { BrandAliasService } from './BrandAliasService.ts'
import { saveDisplayName } from './saveDisplayName.ts'

async function open() {
  const device = testApp()
  await signIn(device, '9000000003')
  const { app, world } = device
  const shopId = world.get(Shops).all[0]!.id
  // A function, so that each call reads the shelves anew and sees a label saved meanwhile.
  const goods = () =>
    world
      .get(Shelves)
      .of(shopId)
      .map(({ product }) => product)
  const { id: productId } = goods().find(({ name }) => name === 'Coral Bay')!
  return { ...device, shopId, goods, productId, aliases: app.get(BrandAliasService) }
}

test('a picked product is how the next page is read, once; and nothing is called saved that isn’t', async () => {
  const { aliases, world, order, shopId, productId } = await open()
  const learn = (text: string) => aliases.learn({ text, productId, shopId })
  // The second time succeeds too, but must not add a second alias.
  expect([await learn('C Bay'), await learn('C Bay')]).toEqual([true, true])
  expect(world.get(BrandAliases).all.filter(({ text }) => text === 'C Bay')).toHaveLength(1)
  // These words stand for another product already.
  expect(await learn('OFW')).toBe(false)
  await order('fail', { path: '/api/sales/aliases', status: 204 })
  expect(await learn('CB')).toBe(false)
})

test('a label is carried by its product, and a refusal tells why', async () => {
  const { app, goods, order, productId } = await open()
  // Each save gets a new id, so none passes for a repeat of the one before.
  const save = (label: string) => saveDisplayName(app, productId, label, newEntryId())
  expect((await save('CB')).success).toBe(true)
  expect(goods().find(({ id }) => id === productId)?.displayName).toBe('CB')
  for (const [answer, why] of [
    [{ status: 422, body: { error: 'Taken' } }, { said: 'Taken' }],
    [{ status: 422, body: {} }, { reason: 'refused' }],
    [{ cut: true }, { reason: 'offline' }],
  ] as const) {
    await order('fail', { path: '/api/products', ...answer })
    expect(await save('CB')).toMatchObject({ success: false, ...why })
  }
})
