/*
 * Adds, changes and deletes shops through `ShopProvider` against a test backend, with the line cut
 * at chosen requests. Both sides are compared: `held` is what the server has, `selection` what the
 * phone shows. `office` signs in and loads the shops first, and the tests count from the seven it
 * finds.
 */
import { expect, test } from 'vitest'
import { Shops } from '#backend/shops/Shops.ts'
import { entryOf } from '#core/pending/entryOf.ts'
import { SureSave } from '#core/pending/SureSave.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { ShopProvider } from './ShopProvider.ts'

const NEW = { name: 'Balaji Wines Hill', address: '1 Hill', phone: '', licenseNumber: '', latitude: 0, longitude: 0 }

async function office() {
  const phone = testApp()
  await signIn(phone, '9000000001')
  const selection = phone.app.get(ShopSelectionProvider)
  await selection.loadShops()
  return { ...phone, selection, shops: phone.app.get(ShopProvider), held: phone.world.get(Shops).all }
}

test('a new shop whose answer got lost is there once, and selected', async () => {
  const { app, shops, selection, held, order } = await office()
  // The server takes the new shop and only its answer is lost, so another try must not add a
  // second one.
  await order('fail', { path: '/api/admin/shops', method: 'POST', cut: true })
  const { save } = entryOf(app, shops.booking)
  expect(await shops.createShop(NEW, () => save(NEW))).toMatchObject({ name: NEW.name })
  expect(held.filter(({ name }) => name === NEW.name)).toHaveLength(1)
  expect([selection.selectedShop?.name, selection.shops.length]).toEqual([NEW.name, 8])

  // It has neither sheets nor stock.
  expect(await shops.deleteShop(selection.selectedShop!.id)).toBe(true)
  // With the selected shop gone, the choice falls back to the first.
  expect([selection.selectedShop?.id, selection.shops.length]).toEqual([held[0]!.id, 7])
})

test('switched off and on over a broken line, a shop keeps its e-mail and its licence; with sheets it can’t be deleted', async () => {
  const { app, shops, selection, held, order } = await office()
  const [main] = held
  for (const isActive of [false, true]) {
    await order('fail', { path: '/api/admin/shops', method: 'PUT', cut: true })
    const seen = selection.shops[0]!
    // A colleague has changed it since, and this phone doesn't know.
    const phone = isActive ? '9811100022' : '9811100011'
    // `main` is the server's own record, so this changes it behind the phone's back. `seen` still
    // has the earlier number, which saving must not write back.
    Object.assign(main!, { phone })
    expect(await shops.updateShop({ ...seen, isActive }, seen)).toBe(true)
    expect(main).toMatchObject({ phone })
    expect(main).toMatchObject({ isActive, email: 'mainroad@example.com', licenseFile: 'licences/fl-2-1041.pdf' })
  }
  const deleting = new SureSave(app)
  // An array is filled from left to right, so `refusal` is read only after the delete has ended.
  expect([await shops.deleteShop(main!.id, deleting), deleting.refusal?.said]).toEqual([
    false,
    expect.stringContaining('deactivate it instead'),
  ])
  expect(selection.shops).toHaveLength(7)
})
