/*
 * Drives the selection state against the test app and its backend world, and checks the wording of
 * the news about new figures. The first tests follow typed opening stock through leaving, coming
 * back, failing and being added: each new state over the same input stands for the page opened
 * again. The later ones deal with stepping, typing and asking for new figures within one state.
 * Wherever a kept entry matters, its ready promise is awaited before anything is read, and settle
 * comes after leaving.
 */
import { expect, test } from 'vitest'
import { ShopBrands } from '#backend/brands/ShopBrands.ts'
import { People } from '#backend/people/People.ts'
import { Shops } from '#backend/shops/Shops.ts'
import { Load } from '#core/async/Load.ts'
import { settle, signIn, testApp } from '#core/testApp.ts'
import { BrandOnboardingService } from '#data/stock/brands/BrandOnboardingService.ts'
import type { BrandRow } from '#data/stock/brands/catalogue.ts'
import type { SaleKind } from '#data/stock/products/goodsKind.ts'
import t from '../texts/en.ts'
import { SelectionState } from './SelectionState.ts'
import { updateNews } from './updateNews.ts'

/**
 * Signs in and loads the list before the state is built, since the state takes its rows and sizes
 * from the loaded value. The input is handed out too, so that a test can build a second state with
 * the same form key.
 */
async function open() {
  const device = testApp()
  await signIn(device, '9000000003')
  const { app, world } = device
  const shopId = world.get(Shops).all[0]!.id
  const brands = new Load(app, () => app.get(BrandOnboardingService).getAvailableBrands(shopId))
  await brands.load()
  const input = { shopId, brands, category: 'Whisky', range: '750ml (Full)' }
  return { ...device, input, state: new SelectionState(app, input) }
}

test('opening stock that was typed is there again, and once it is added it isn’t', async () => {
  const { app, input, state, order } = await open()
  const { id } = state.available[0]!.variant
  // The same input gives the same form key, so this state finds what the one before it has kept.
  const again = async () => {
    const next = new SelectionState(app, input)
    await next.entry.ready
    return { next, leave: next.entry.keepOnLeaving() }
  }
  // Called while the page is open; the function it gives back is what leaving calls.
  const leave = state.entry.keepOnLeaving()
  state.type(id, '24')
  leave()
  await settle()
  // A delivery has its own bottles: these would go along, unseen.
  const delivery = new SelectionState(app, { ...input, forDelivery: true })
  await delivery.entry.ready
  expect(delivery.chosenCount).toBe(0)
  // A list of beer alone, and one of all else: what is ticked in one outlives a tick in the other.
  const tick = async (kind: SaleKind, { brand, variant }: BrandRow) => {
    // Each list holds a single brand, and the kind at the end of the form key keeps the two
    // entries apart.
    const brands = new Load(app, async () => [brand])
    await brands.load()
    const list = new SelectionState(app, { ...input, brands, forDelivery: true, kind })
    await list.entry.ready
    list.choose(variant.id)
    list.entry.keepOnLeaving()()
    await settle()
    return list.chosenCount
  }
  // A row stays if its brand differs from that of the row before it, so the first two rows left
  // belong to different brands.
  const [first, other] = state.available.filter(({ brand }, at, all) => brand !== all[at - 1]?.brand)
  await tick('English', first!)
  await tick('Beer', other!)
  // choose doesn't look the id up, so 'none' counts as well: the size ticked in the first round is
  // brought back and makes 1, this one makes 2. The tick under the other kind in between has taken
  // nothing away.
  expect(await tick('English', { ...first!, variant: { ...first!.variant, id: 'none' } })).toBe(2)
  const { next, leave: leaveNext } = await again()
  expect(next.openingOf(id)).toBe('24')
  // The request itself succeeds, yet nothing is added and there is an error. So add() gives a
  // result instead of undefined, finds the size still missing from the shop and puts its 24 back.
  const body = { success: true, data: { onboarded_brands: 0, onboarded_products: 0, errors: ['No price'] } }
  await order('fail', { path: '/api/inventory', method: 'POST', status: 200, body })
  expect(await next.add()).toMatchObject({ errors: ['No price'] })
  leaveNext()
  await settle()
  const { next: last, leave: leaveLast } = await again()
  expect(last.openingOf(id)).toBe('24')
  expect(await last.add()).toMatchObject({ onboardedProducts: 1 })
  leaveLast()
  await settle()
  // A whole success empties the choice and begins the entry anew, so nothing is left to bring
  // back.
  expect((await again()).next.chosenCount).toBe(0)
})

// add() reloads the list but doesn't wait for it when all has gone well, so a load that yields
// nothing mustn't keep the bottles.
test('what was added is offered no more, though the list can’t be had right after', async () => {
  const { app, input } = await open()
  const before = input.brands.value
  // Each load of this one gives undefined; take puts the earlier list in by hand, so there are
  // rows to choose from.
  const brands = new Load<typeof before>(app, async () => undefined)
  brands.take(before)
  const state = new SelectionState(app, { ...input, brands: brands as typeof input.brands })
  const leave = state.entry.keepOnLeaving()
  state.type(state.available[0]!.variant.id, '24')
  expect(await state.add()).toMatchObject({ onboardedProducts: 1 })
  leave()
  await settle()
  // This state reads the list from before the adding, where the size still counts as available. A
  // kept 24 would therefore be brought back, and a count of 0 shows that none was kept.
  const next = new SelectionState(app, input)
  await next.entry.ready
  expect(next.chosenCount).toBe(0)
})

// Both answers must end alike: the typed figure turns from opening stock into a new figure that
// can be asked for.
test.each([
  ['nothing', 200],
  ['a refusal', 409],
])(
  'bottles that never arrived are kept when a colleague has brought others; the next try gets %s',
  async (_, status) => {
    const { state, world, order, input } = await open()
    const { id } = state.available[0]!.variant
    state.type(id, '24')
    await order('fail', { path: '/api/inventory/saas-brands/onboard', status: 504 })
    expect(await state.add()).toBeUndefined()
    // Goes straight into the backend, past the state, which still holds its typed 24.
    world.get(ShopBrands).take(world.get(People).known('9000000003'), [input.shopId], id, 10)
    if (status !== 200) await order('fail', { path: '/api/inventory/saas-brands/onboard', status })
    // Nothing was added and the size is in the shop now, so 0 + 0 is less than the 1 that was
    // sent: it counts as a colleague's. 24 differs from the 10 in stock, so it moves to the edits,
    // and stockOf shows 24 while the books say 10.
    const { onboardedProducts, others } = (await state.add())!
    const { variant } = state.inShop.find((row) => row.variant.id === id)!
    expect([onboardedProducts, others !== '', state.stockOf(variant), variant.currentStock]).toEqual([
      0,
      true,
      '24',
      10,
    ])
  },
)

test('bottles are stepped and typed, and 0 is a choice too', async () => {
  const { state } = await open()
  const { id } = state.available[0]!.variant
  const now = () => [state.isChosen(id), state.openingOf(id)]
  // A typed 0 doesn't choose a size that isn't chosen yet; it only keeps one that is.
  state.type(id, '0')
  expect(now()).toEqual([false, '0'])
  state.type(id, '012')
  expect(now()).toEqual([true, '12'])
  // An emptied field stays empty and chosen, so that the next digit can be typed.
  state.type(id, '')
  expect(now()).toEqual([true, ''])
  state.step(id, 1)
  // 0 is still a choice; only the step below it goes to toggle and takes the size out.
  state.step(id, 0)
  expect(now()).toEqual([true, '0'])
  state.step(id, -1)
  expect(now()).toEqual([false, '0'])
  state.toggleAll()
  // No search is set, so the available rows are all there is to choose, and both counts must
  // agree.
  expect([state.hasAll, state.chosenCount]).toEqual([true, state.available.length])
  state.toggleAll()
  expect(state.chosenCount).toBe(0)
})

test('a typed figure that is the current one is no change; what the search hides isn’t sent', async () => {
  const { state, world } = await open()
  const { brand, variant } = state.inShop[0]!
  state.typeStock(variant, '7')
  // Typing the current figure removes the edit. Stepping to it, as below, doesn't compare and
  // leaves one.
  state.typeStock(variant, String(variant.currentStock))
  expect(state.editCount).toBe(0)
  state.stepStock(variant, variant.currentStock)
  expect(state.editCount).toBe(1)
  // -1 is raised to 0. The copy has the same id, so the edit is found under the real size as well.
  state.stepStock({ ...variant, currentStock: -2 }, -1)
  expect(state.stockOf(variant)).toBe('0')
  // The empty text stays in the field, but it neither counts as an edit nor is sent.
  state.typeStock(variant, '')
  expect([state.stockOf(variant), state.editCount, await state.updateStock()]).toMatchObject(['', 0, { sent: 0 }])
  state.typeStock(variant, '0')

  const asked = () => (world.holds().stock_update_requests as unknown[]).length
  const before = asked()
  state.find('no such brand')
  // Only rows that the search shows are sent; the edit of the hidden one stays for later.
  expect(await state.updateStock()).toMatchObject({ sent: 0 })
  expect([state.editCount, asked()]).toEqual([1, before])
  state.find(brand.name)
  expect(await state.updateStock()).toMatchObject({ sent: 1 })
  expect([state.editCount, asked()]).toEqual([0, before + 1])
  // 0 is a figure that waits like any other, and differs from having none.
  expect(state.figures.waitingFor({ brandName: brand.name, size: variant.size })).toBe(0)
  state.typeStock(variant, '12')
  await state.updateStock()
  expect(state.figures.waitingFor({ brandName: brand.name, size: variant.size })).toBe(12)
})

// Refused ones are named beside those sent, or alone if none was sent. For figures that never left
// or whose end is unknown the text is empty, as the page speaks of them itself.
test.each([
  [{ sent: 2, refused: 1 }, '2 requests sent for approval, 1 failed'],
  [{ sent: 1 }, '1 request sent for approval'],
  [{ refused: 1 }, '1 update failed — check product IDs'],
  [{ notSent: 1 }, ''],
  [{ unknown: 1 }, ''],
])('%j reads "%s"', (ends, text) => {
  expect(updateNews(t, { sent: 0, refused: 0, notSent: 0, unknown: 0, ...ends }).text).toBe(text)
})
