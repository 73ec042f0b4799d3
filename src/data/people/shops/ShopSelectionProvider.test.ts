/*
 * Checks which shops a signed-in user gets and which one stays chosen, through changes of user,
 * restarts, damaged entries, late answers and failed loads. `looking` builds a test app on its own
 * preferences, signs in one phone and waits for the first load, so that a test starts with a
 * filled provider. A restart is played by `open`, whose new provider begins with what the earlier
 * one kept. The manager has seven shops and the salesman one, so the length of the list tells
 * whose it is.
 */
import { expect, test } from 'vitest'
import { signIn, testApp } from '#core/testApp.ts'
import { testPreferences } from '#platform/preferences/testPreferences.ts'
import { ShopSelectionProvider } from './ShopSelectionProvider.ts'

const MANAGER = '9000000003'
const SALESMAN = '9000000006'
const [MAIN_ROAD, LAKE_VIEW] = ['Balaji Wines Main Road', 'Balaji Wines Lake View']

/** A phone whose user looks at his shops. */
async function looking(phone: string, kept: Record<string, string> = {}) {
  // Made here and handed in, so that a test can start with kept entries and read afterwards what
  // was written.
  const preferences = testPreferences(kept)
  const test = testApp({ preferences })
  await signIn(test, phone)
  const shops = test.app.get(ShopSelectionProvider)
  await shops.ensureLoaded()
  return { ...test, preferences, shops }
}

const chosen = (shops: ShopSelectionProvider) => shops.selectedShop?.name
const named = (shops: ShopSelectionProvider, name: string) => shops.shops.find((shop) => shop.name === name)!

test('everybody finds the shop that he chose on this phone, also after a restart', async () => {
  const test = await looking(MANAGER)
  const { app, shops, open, preferences } = test
  expect([shops.shops.length, chosen(shops)]).toEqual([7, MAIN_ROAD])
  shops.selectShop(named(shops, LAKE_VIEW))

  // The salesman signs in over the manager, who hasn't signed out. List and choice have to be
  // empty even before the salesman's own load.
  await signIn(test, SALESMAN)
  expect([shops.shops, chosen(shops), preferences.getString('selected_shop_id')]).toEqual([[], undefined, undefined])
  await shops.ensureLoaded()
  expect([shops.shops.length, chosen(shops)]).toEqual([1, MAIN_ROAD])

  await app.session.clearSession()
  await signIn(test, MANAGER)
  const restarted = open().get(ShopSelectionProvider)
  await restarted.ensureLoaded()
  expect([chosen(restarted), restarted.dukaanein.size]).toEqual([LAKE_VIEW, 7])
})

test('without a network the last known shops are there, for their owner only', async () => {
  const test = await looking(MANAGER)
  test.shops.selectShop(named(test.shops, LAKE_VIEW))
  const restarted = () => test.open().get(ShopSelectionProvider)
  // Nothing calls `ensureLoaded` here: these shops are the ones that the constructor reads from
  // the phone.
  expect([restarted().shops, chosen(restarted())]).toEqual([test.shops.shops, LAKE_VIEW])
  await test.app.session.clearSession()
  expect([restarted().shops, test.preferences.keys().filter((key) => key.includes('shop'))]).toEqual([
    [],
    [expect.stringMatching(/^selected_shop_id::.+::.+/)],
  ])
})

test('a list of shops that was kept damaged is asked for anew', async () => {
  const { shops } = await looking(MANAGER, { known_shops: '{"owner":"t' })
  expect(shops.shops).toHaveLength(7)
})

test('a choice that an older version left goes to the first who signs in, and to nobody else', async () => {
  const { shops } = await looking(MANAGER)
  const left = { selected_shop_id: named(shops, LAKE_VIEW).id }
  expect(chosen((await looking(MANAGER, left)).shops)).toBe(LAKE_VIEW)
  // The owner entry names somebody else, so the choice isn't taken over and the first shop of the
  // list is selected.
  const anothers = { ...left, 'selected_shop_id::owner': 'selected_shop_id::t::somebody' }
  expect(chosen((await looking(MANAGER, anothers)).shops)).toBe(MAIN_ROAD)
})

test('an answer for the last user changes nothing', async () => {
  const test = await looking(MANAGER)
  const { shops, order, clock } = test
  await order('delay', { path: '/api/shops', ms: 5000, times: 1 })
  // Not awaited, because the manager's request must still be under way when the salesman signs in.
  // Moving the clock by 6000 ms goes past the delay of 5000, and the late answer then finds that
  // its load is no longer the current one.
  const late = shops.loadShops()
  await signIn(test, SALESMAN)
  await shops.ensureLoaded()
  await clock.move(6000)
  await late
  expect([shops.shops.length, shops.isLoading]).toEqual([1, false])
})

test('a failed load keeps the shops that were there, and can be repeated', async () => {
  const { shops, order } = await looking(MANAGER)
  // Only one request fails, so the second load below gets its answer and clears `failure`.
  await order('fail', { path: '/api/shops', times: 1, status: 500 })
  await shops.loadShops()
  expect([shops.shops.length, shops.failure?.statusCode]).toEqual([7, 500])
  await shops.loadShops()
  expect(shops.failure).toBeUndefined()
})

test('shops are found by id, added, renamed and merged without doubles', async () => {
  const { shops, preferences } = await looking(MANAGER)
  const [first, second] = shops.shops as [(typeof shops.shops)[0], (typeof shops.shops)[0]]
  // Blank text is refused before any search. The unknown id causes no new request either, since
  // the list has loaded.
  expect([await shops.selectShopById('  '), await shops.selectShopById('nowhere')]).toEqual([false, false])
  expect([await shops.selectShopById(` ${second.id} `), shops.selectedShop]).toEqual([true, second])
  shops.replaceShop({ ...second, name: 'Renamed' })
  expect([chosen(shops), preferences.getString('selected_shop_name')]).toEqual(['Renamed', 'Renamed'])
  shops.addAndSelectShop({ ...first, id: 'new' })
  // This id is in the list already, so the merged copy takes the old place: seven shops and the
  // added one stay eight, and it is still the first.
  shops.mergeShopsAndSelectFirst([{ ...first, name: 'Merged' }])
  expect([shops.shops.length, shops.shops[0]?.name, chosen(shops)]).toEqual([8, 'Merged', 'Merged'])
})
