/*
 * Proves that a save whose first try is held up, given up and then repeated counts once, and that
 * the latecomer doesn't put back an older value. Two tables feed two tests: `entries` has the
 * forms that add something, with a count of what is booked, and `changes` has the forms that edit,
 * with a look at the value now held. Each test opens a form on a fresh phone, orders the delay,
 * and lets `during` move the clock while the form saves. At the end the clock moves past the
 * delay, and the result must be the same as before.
 */
import { expect, test } from 'vitest'
import { CashBook } from '#backend/cash/CashBook.ts'
import { CashRequests } from '#backend/cash/CashRequests.ts'
import { png } from '#backend/media/png.ts'
import { People } from '#backend/people/People.ts'
import { Shops } from '#backend/shops/Shops.ts'
import { Shelves } from '#backend/stock/Shelves.ts'
import { Transfers } from '#backend/stock/Transfers.ts'
import { Suppliers } from '#backend/suppliers/Suppliers.ts'
import type { World } from '#backend/World.ts'
import { ShopFormState } from '#classic/features/people/shops/ShopFormState.ts'
import { CallbackState } from '#classic/features/people/support/callbacks/CallbackState.ts'
import { NewTicketState } from '#classic/features/people/support/tickets/NewTicketState.ts'
import { BalanceCorrection } from '#classic/features/people/team/BalanceCorrection.ts'
import { UserFormState } from '#classic/features/people/team/UserFormState.ts'
import { QuantityState } from '#classic/features/purchases/purchase-by-hand/QuantityState.ts'
import { SlipState } from '#classic/features/purchases/slip-entry/SlipState.ts'
import { VendorFormState } from '#classic/features/purchases/vendors/VendorFormState.ts'
import { CustomBrandState } from '#classic/features/stock/brands/product/CustomBrandState.ts'
import { EditVariantState } from '#classic/features/stock/brands/product/EditVariantState.ts'
import { TransferState } from '#classic/features/stock/transfers/TransferState.ts'
import type { BookingDay } from '#core/pending/FormDay.ts'
import { settle, signIn, testApp } from '#core/testApp.ts'
import { BankAccounts } from '#data/money/banks/BankAccounts.ts'
import { VendorService } from '#data/money/suppliers/VendorService.ts'
import { TipsState } from '#data/money/tips/TipsState.ts'
import { ShopService } from '#data/people/shops/ShopService.ts'
import { UserManagementProvider } from '#data/people/team/UserManagementProvider.ts'
import { DailySalesProvider } from '#data/sales/sales/DailySalesProvider.ts'
import { editModelOf } from '#data/stock/brands/BrandVariantEditModel.ts'
import { ExciseProvider } from '#data/stock/excise/ExciseProvider.ts'
import { ProductProvider } from '#data/stock/products/ProductProvider.ts'
import { StockAdjustment } from '#data/stock/stock/StockAdjustment.ts'
import { BankEntryState } from '#features/money/banks/BankEntryState.ts'
import { RequestFormState } from '#features/money/cash/RequestFormState.ts'
import { JamaFormState } from '#features/money/deposits/JamaFormState.ts'
import { KharchState } from '#features/money/expenses/KharchState.ts'
import { AddShopState } from '#features/people/shops/AddShopState.ts'
import { MemberState } from '#features/people/team/MemberState.ts'

type Phone = Awaited<ReturnType<typeof phone>>

/**
 * A form that is open and filled in. `save` is called again on the same form when its user stays,
 * so it has to allow a repeat after a try without an answer.
 */
interface Form {
  readonly save: () => Promise<unknown>
  /** As when its page closes. */
  readonly leave?: (() => unknown) | undefined
}

/**
 * `open` runs a second time on the same phone when the user has left and come back. It must then
 * take up the try in doubt and not begin another entry.
 */
interface Entry {
  readonly path: string
  /** As its user opens it; an empty form is filled in. */
  readonly open: (phone: Phone) => Promise<Form>
  /**
   * Taken before and after, so what the world holds from the start doesn't matter. One booking has
   * to raise it by exactly 1.
   */
  readonly booked: (world: World) => number
}

/**
 * The cast hides a wrong name from the type check, but `.length` of undefined throws, so a
 * misspelt one can't pass for an empty list.
 */
const all = (what: string) => (world: World) => (world.holds()[what] as unknown[]).length

async function phone() {
  // Inside, this name hides the function's own. The type `Phone` is taken from the function, and
  // so it has `shop` too.
  const phone = testApp()
  await signIn(phone, '9000000001')
  return { ...phone, shop: phone.world.get(Shops).all[0]! }
}

/**
 * Each call makes a new provider and loads it; `oldFort` relies on that to see a price after a
 * save. If no product had a cost price above 0, the `!` would only quiet the compiler, and the
 * caller would get undefined.
 */
const goodsOf = async ({ app, shop }: Phone) => {
  const list = new ProductProvider(app)
  await list.loadProducts({ shopId: shop.id, limit: 4000 })
  const { products, stock = new Map() } = list
  return { product: products.find(({ costPrice }) => costPrice > 0)!, products, stock }
}

const entries: Readonly<Record<string, Entry>> = {
  expense: {
    path: '/api/finance/expenses',
    open: async ({ app, shop }) => {
      const form = new KharchState(app, shop.id)
      // `start` isn't awaited. `settle` gives it time to bring back what was kept and to load the
      // heads, the first of which is needed below.
      form.start()
      await settle()
      // A form that comes back locked has the values of the try in doubt. Other values would make
      // it a different expense, so only an unlocked form is filled in. Many entries below check
      // the same.
      if (!form.saving.locked) form.change({ amount: '777', headKey: form.heads[0]!.key, note: 'Late' })
      return { save: () => form.save() }
    },
    booked: all('expenses'),
  },
  'cash request': {
    path: '/api/finance/cash/request',
    open: async ({ app, shop, world }) => {
      const form = new RequestFormState(app, { shopId: shop.id } as never)
      form.start()
      await settle()
      // The amount marks this request: `booked` counts those of 7.
      if (!form.saving.locked) form.change({ personId: world.get(People).known('9000000003').id, amount: '7' })
      return { save: () => form.send() }
    },
    // Others run out meanwhile.
    booked: (world) => world.get(CashRequests).all.filter(({ amount }) => amount === 7).length,
  },
  'bank entry': {
    path: '/api/finance/bank-accounts',
    open: async ({ app }) => {
      const { list } = app.get(BankAccounts)
      // The entry needs an account, and `list.value` is read right after, so the load has to come
      // first.
      await list.load()
      const form = new BankEntryState(app, { account: list.value![0]!, transactionType: 'deposit' })
      form.start()
      await settle()
      if (!form.saving.locked) form.change({ amount: '777' })
      return { save: () => form.save() }
    },
    booked: all('bank_entries'),
  },
  tip: {
    path: '/api/tips',
    open: async ({ app, shop }) => {
      const state = new TipsState(app, shop.id)
      const sure = state.newTip()
      // Answers what an earlier try has sent, or nothing at the first opening, when the tip of 777
      // is used instead. Sending the earlier values again keeps both tries equal.
      const sent = await sure.bringBack()
      return { save: () => state.add(sure, sent ?? { shopId: shop.id, amount: 777, addToPool: true }) }
    },
    booked: all('tips'),
  },
  deposit: {
    path: '/api/finance/cash/submit',
    open: async ({ app, shop }) => {
      const form = new JamaFormState(app, { shopId: shop.id })
      const leave = form.saveOnLeaving()
      await form.load()
      if (!form.saving.locked) {
        // A picture of 2 × 2 pixels: its 12 values are three for each.
        const photo = new Blob([await png({ width: 2, height: 2, data: new Uint8ClampedArray(12) })])
        form.change({ photo: { path: '', photo } })
        form.count(10, '3')
      }
      return { save: () => form.send(), leave }
    },
    booked: all('cash_deposits'),
  },
  supplier: {
    path: '/api/finance/vendors',
    open: async ({ app }) => {
      const form = new VendorFormState(app, undefined)
      await form.bringBack()
      if (!form.saving.locked) {
        form.change('name', 'Late Wines')
        form.change('phone', '9876543210')
      }
      return { save: () => form.save() }
    },
    booked: all('vendors'),
  },
  'licence fee': {
    path: '/api/excise/licenses/pay-fee',
    open: async ({ app }) => {
      const excise = app.get(ExciseProvider)
      await excise.licenses.load()
      const fee = { licenseId: excise.licenses.value![0]!.id, amount: 777, method: 'cash', reference: '' } as const
      // Nothing is brought back here. Both tries hand over equal values, since a new opening picks
      // the first licence again; to recognise the repeat is left to `payLicenseFee`.
      return { save: () => excise.payLicenseFee(fee) }
    },
    booked: all('excise_payments'),
  },
  'sale by hand': {
    path: '/api/sales/daily-sales',
    open: async (phone) => {
      const { app, shop } = phone
      const { products, product } = await goodsOf(phone)
      const form = new DailySalesProvider(app, { shopId: shop.id })
      // Whether the form is locked shows only after this, so the check stands behind it.
      await form.restoreDraft()
      if (!form.saving.locked) form.setItems(new Map([[product.id, 2]]), products)
      return { save: () => form.submit() }
    },
    booked: all('daily_sales'),
  },
  transfer: {
    path: '/api/inventory/transfers',
    open: async (phone) => {
      const form = new TransferState(phone.app)
      form.sendFrom(phone.shop)
      await settle()
      if (!form.request.saving.locked) {
        // The second shop receives, because the first one sends and its goods are looked up below.
        form.sendTo(phone.world.get(Shops).all[1]!)
        const { product } = await goodsOf(phone)
        form.add({ productId: product.id, productName: 'x', size: '', available: 9 })
        form.setNotes('Late')
      }
      // The arrows keep `form` as `this`, for the test calls both on the object answered here.
      return { save: () => form.send(), leave: () => form.leave() }
    },
    booked: (world) => world.get(Transfers).all.length,
  },
  'correction of a shelf': {
    path: '/api/inventory/stocks/adjust',
    open: async ({ app, world, shop }) => {
      // `booked` takes the first shelf of the first shop as well, so both must find the same one.
      const productId = world.get(Shelves).of(shop.id)[0]!.product.id
      const form = new StockAdjustment(app, { shopId: shop.id, productId })
      const sent = await form.bringBack()
      const change = { shopId: shop.id, productId, quantity: 777, type: 'add', reason: 'Found' } as const
      return { save: () => form.save(sent ?? change) }
    },
    // A shelf shows a sum and not its corrections, so it is counted in lots of 777. From 120
    // bottles one correction leads to 897, and the count goes from 0 to 1; booked twice it would
    // be 1674, and the count 2. Whatever the shelf starts with, 777 more raise it by exactly 1.
    booked: (world) => Math.floor(world.get(Shelves).of(world.get(Shops).all[0]!.id)[0]!.bottles / 777),
  },
  'bill by hand': {
    path: '/api/inventory/purchases',
    open: async (phone) => {
      const { app, shop } = phone
      const form = new SlipState(app, { shopId: shop.id, shopName: '' })
      const leave = form.start()
      await settle()
      if (!form.saving.locked) {
        const line = form.add((await goodsOf(phone)).product)
        line.setBottles(1)
        line.setRate(1000)
        form.setVendor((await app.get(VendorService).getVendors()).data![0]!)
        // One bottle at 1000 comes to 1000, and the footer gets the same.
        form.setFooter(1000)
      }
      return { save: () => form.save(), leave }
    },
    booked: all('purchases'),
  },
  'delivery by hand': {
    path: '/api/inventory/purchases',
    open: async (phone) => {
      const goods = await goodsOf(phone)
      const form = new QuantityState(phone.app, {
        shop: phone.shop,
        category: 'English',
        day: '2026-01-14' as BookingDay,
        ...goods,
      })
      const leave = form.keepOnLeaving()
      await form.bringBack()
      // Here the quantities tell whether something came back: only an empty form gets its 7.
      if (form.quantities.size === 0) form.type(form.products[0]!.id, '7')
      const summary = form.toSummary()
      // The summary is made at each opening. A supplier that it has already is kept, so that the
      // repeat doesn't change it.
      if (!summary.vendor) summary.setVendor((await phone.app.get(VendorService).getVendors()).data![0]!)
      return { save: () => summary.submit(), leave }
    },
    booked: all('purchases'),
  },
  'new brand': {
    path: '/api/inventory/brands/custom',
    open: async ({ app }) => {
      const form = new CustomBrandState(app)
      const leave = form.start()
      await settle()
      if (!form.saving.locked) {
        // The order matters: categories are read after the load, and sizes after a category is
        // picked. The first of each will do.
        await form.metadata.load()
        form.change({ name: 'Late Malt' })
        form.pickCategory(form.categories[0]!.id)
        const [variant] = form.variants
        Object.assign(variant!, { size: form.sizesFor(variant!)[0], duty: '1', cost: '700', price: '900' })
      }
      return { save: () => form.save(), leave }
    },
    // Counts shelves of the first shop by the name of their product, so this name must stay equal
    // to the one typed above.
    booked: (world) => {
      const { shop, brand } = { shop: world.get(Shops).all[0]!.id, brand: 'Late Malt' }
      return world
        .get(Shelves)
        .of(shop)
        .filter(({ product }) => product.name === brand).length
    },
  },
  'shop, older form': {
    path: '/api/admin/shops',
    open: async ({ app }) => {
      const form = new ShopFormState(app, undefined)
      const leave = form.start()
      await settle()
      if (!form.saving.locked) {
        form.change('name', 'Late Wines')
        form.change('address', 'Ring Road')
      }
      return { save: () => form.save(), leave }
    },
    booked: all('shops'),
  },
  shop: {
    path: '/api/admin/shops',
    open: async ({ app }) => {
      const form = new AddShopState(app)
      const leave = form.start()
      await settle()
      // Filled in at each opening, without asking for a lock. The values are the same both times,
      // so they alter nothing that came back.
      form.change({ name: 'Late Wines', address: 'Ring Road' })
      return { save: () => form.create(), leave }
    },
    booked: all('shops'),
  },
  member: {
    path: '/api/admin/users',
    open: async ({ app, shop }) => {
      const form = new UserFormState(app)
      const leave = form.start()
      await settle()
      if (!form.saving.locked) {
        form.change({ firstName: 'Late', lastName: 'Rao' })
        form.setPhone('+919812345678')
        form.place.setRole('salesman')
        form.place.setShop(shop.id)
      }
      return { save: () => form.save(), leave }
    },
    booked: (world) => world.get(People).all.length,
  },
  ticket: {
    path: '/api/support/tickets',
    open: async ({ app }) => {
      const form = new NewTicketState(app)
      const leave = form.start()
      await settle()
      if (!form.sending.saving.locked) form.change({ subject: 'Late', body: 'It is' })
      return { save: () => form.send(), leave }
    },
    booked: all('support_tickets'),
  },
  callback: {
    path: '/api/support/callbacks',
    open: async ({ app }) => {
      const form = new CallbackState(app)
      const leave = form.start()
      await settle()
      if (!form.sending.saving.locked) form.change({ note: 'Late' })
      return { save: () => form.send(), leave }
    },
    booked: all('support_callbacks'),
  },
}

/**
 * One field of something that exists already. The test saves `mine` twice through one form, then
 * `hers` through another that was opened afterwards.
 */
interface Change {
  /** Of the call that brings it. */
  readonly path: string
  /**
   * The test takes PUT when this is left out.
   */
  readonly method?: string
  /**
   * They must differ from each other and from what is held at the start, or a save that did
   * nothing could pass.
   */
  readonly values: readonly [mine: string, hers: string]
  /** As somebody opens it now, and changes it to that. Answers what its button does. */
  readonly open: (phone: Phone, value: string) => Promise<() => Promise<unknown>>
  /**
   * May be a promise, so the test awaits it. It has to come out as text, since it is compared with
   * `values` by `toBe`.
   */
  readonly held: (phone: Phone) => unknown
}

const oldFort = async (phone: Phone) => (await goodsOf(phone)).products.find(({ name }) => name === 'Old Fort')!

const supplierOf = ({ world }: Phone) => world.get(Suppliers).all.find(({ name }) => name === 'Deccan Beverages')!

const salesman = ({ world }: Phone) => world.get(People).known('9000000006')

const changes: Readonly<Record<string, Change>> = {
  price: {
    path: '/api/inventory/products/',
    values: ['655', '660'],
    open: async (phone, sellingPrice) => {
      const product = await oldFort(phone)
      const form = new EditVariantState(phone.app, editModelOf(product), product)
      await Promise.all([form.choices.load(), form.sizes.load()])
      form.change({ sellingPrice })
      return () => form.save()
    },
    // Read through the phone's list of products, while the other changes look into the backend's
    // world. As text, 655 equals '655'.
    held: async (phone) => `${(await oldFort(phone)).sellingPrice}`,
  },
  supplier: {
    path: '/api/finance/vendors/',
    values: ['Old road', 'New road'],
    open: async (phone, address) => {
      const { data } = await phone.app.get(VendorService).getVendorDetails(supplierOf(phone).id)
      const form = new VendorFormState(phone.app, data)
      form.change('address', address)
      return () => form.save()
    },
    held: (phone) => supplierOf(phone).address,
  },
  'name of a member': {
    path: '/api/admin/users/',
    values: ['Yadava', 'Yadavar'],
    open: async (phone, lastName) => {
      const team = phone.app.get(UserManagementProvider)
      await team.loadTeam()
      // The form takes the member as the phone's list has him, so the team is loaded first; his id
      // comes from the backend.
      const form = new MemberState(phone.app, team.users.find(({ id }) => id === salesman(phone).id)!)
      // The form gets the whole name, but `held` looks at the last name alone: 'Suresh Yadava'
      // must be split so that 'Yadava' is found there.
      form.form.setName(`Suresh ${lastName}`)
      return () => form.save()
    },
    held: (phone) => salesman(phone).lastName,
  },
  shop: {
    path: '/api/admin/shops/',
    values: ['Old road', 'New road'],
    open: async ({ app }, address) => {
      const [shop] = (await app.get(ShopService).getShops()).data!
      const form = new ShopFormState(app, shop)
      form.change('address', address)
      return () => form.save()
    },
    // This `shop` was taken when the phone was set up and isn't looked up again. A new address
    // shows only if the backend changes that same object.
    held: ({ shop }) => shop.address,
  },
  balance: {
    path: '/api/finance/cash/admin/set-balance',
    method: 'POST',
    values: ['700', '1200'],
    open: async (phone, balance) => {
      const form = new BalanceCorrection(phone.app, salesman(phone).id)
      await form.look()
      form.change({ balance, reason: 'correction' })
      // The function answers true at once, so the save doesn't wait for a person.
      return () => form.send(async () => true)
    },
    held: (phone) => `${phone.world.get(CashBook).balance(salesman(phone))}`,
  },
}

/**
 * `during` gets this far in 40 turns of 10 seconds. A save has to end sooner, or the first try
 * would no longer be under way.
 */
const LATE_MS = 400_000

/**
 * Moves the clock while `work` is pending. In each turn `settle` comes first, so that whatever is
 * ready goes on before 10 more seconds pass. There is at least one turn even for finished work,
 * because the callback of `finally` can't run before the first check. A rejection ends the loop
 * too, but isn't passed on to the caller.
 */
async function during(clock: Phone['clock'], work: Promise<unknown>): Promise<void> {
  let isOver = false
  void work.finally(() => {
    isOver = true
  })
  while (!isOver) await settle().then(() => clock.move(10_000))
}

// Each entry runs twice: with a user who stays on the form, and with one who leaves it and comes
// back.
test.each(
  Object.entries(entries).flatMap(([kind, entry]) =>
    (['stays', 'leaves'] as const).map((user) => [kind, user, entry] as const),
  ),
)('%s: the first try arrives after the second, and it is booked once, whether its user %s', async (_, user, entry) => {
  const device = await phone()
  const { world, clock, order } = device
  const first = await entry.open(device)
  // Counted after the opening, so that whatever the opening does is left out.
  const before = entry.booked(world)
  // Ordered once the form is open, so that opening it isn't held up. The wait has to come ahead of
  // the booking, or the 0 below would fail.
  await order('delay', { path: entry.path, method: 'POST', before: true, ms: LATE_MS })
  await during(clock, first.save())
  // The phone has given up, and nothing is booked. Were the first try in already, the rest would
  // test a plain repeat and no latecomer.
  expect(entry.booked(world) - before).toBe(0)
  const again = async () => {
    first.leave?.()
    // What the form keeps on leaving isn't awaited, so it gets its time here, before a new form on
    // the same phone looks for it.
    await settle()
    return entry.open(device)
  }
  const second = user === 'leaves' ? await again() : first
  await during(clock, second.save())
  // The second try is booked without waiting for the first.
  expect(entry.booked(world) - before).toBe(1)
  // However long both saves took, the first was sent before this line, so its wait surely ends
  // within another LATE_MS. `settle` then lets its effects come through, and the count must not
  // move.
  await clock.move(LATE_MS)
  await settle()
  expect(entry.booked(world) - before).toBe(1)
})

test.each(Object.entries(changes))(
  'a first try that comes late doesn’t undo what a colleague has changed since: %s',
  async (_, { path, method = 'PUT', values: [mine, hers], open, held }) => {
    const device = await phone()
    const { clock, order } = device
    // One form, and its button is pressed twice below: the second press repeats the first and is
    // no new change.
    const save = await open(device, mine)
    await order('delay', { path, method, before: true, ms: LATE_MS })
    await during(clock, save())
    // This try gets through while the first is still held up, so `mine` is what is held next.
    await during(clock, save())
    expect(await held(device)).toBe(mine)
    // The colleague's form is opened only now, so it starts from `mine`. It runs on the same
    // phone; what counts is that it is another form and a later change.
    await during(clock, (await open(device, hers))())
    expect(await held(device)).toBe(hers)
    await clock.move(LATE_MS)
    await settle()
    // With the price: 655 was saved, then 660. The delayed 655 comes last of all, and 660 has to
    // stay.
    expect(await held(device)).toBe(hers)
  },
)
