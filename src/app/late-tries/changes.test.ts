/*
 * Changes one record twice, first to `mine` and then to `hers`, while the very first call for
 * `mine` is still on its way, and checks that its late arrival leaves `hers` in place. The table
 * tells for different records how to open the form with a new value and how to read what is held
 * now. The test below it drives them all through the same order of steps on one phone with a clock
 * it moves itself.
 */
import { expect, test } from 'vitest'
import { CashBook } from '#backend/cash/CashBook.ts'
import { People } from '#backend/people/People.ts'
import { ShopFormState } from '#classic/features/people/shops/ShopFormState.ts'
import { BalanceCorrection } from '#classic/features/people/team/BalanceCorrection.ts'
import { EditVariantState } from '#classic/features/stock/brands/product/EditVariantState.ts'
import { settle } from '#core/testApp.ts'
import { VendorService } from '#data/money/suppliers/VendorService.ts'
import { ShopService } from '#data/people/shops/ShopService.ts'
import { UserManagementProvider } from '#data/people/team/UserManagementProvider.ts'
import { editModelOf } from '#data/stock/brands/BrandVariantEditModel.ts'
import { MemberState } from '#features/people/team/MemberState.ts'
import { VendorFormState } from '#unopened/purchases/vendors/VendorFormState.ts'
import { during, goodsOf, LATE_MS, type Phone, supplierOf, testLatePhone } from './testLate.ts'

interface Change {
  /** Of the call that brings it. */
  readonly path: string
  readonly method?: string
  /**
   * The two must differ, or the last check could not tell a late `mine` from a kept `hers`.
   */
  readonly values: readonly [mine: string, hers: string]
  /** As somebody opens it now, and changes it to that. Answers what its button does. */
  readonly open: (phone: Phone, value: string) => Promise<() => Promise<unknown>>
  /**
   * Compared with `values` by `toBe`, so a number has to be turned into text first: 655 is read as
   * '655'. It may also answer a promise, which the test awaits.
   */
  readonly held: (phone: Phone) => unknown
}

const oldFort = async (phone: Phone) => (await goodsOf(phone)).products.find(({ name }) => name === 'Old Fort')!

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
      const form = new MemberState(phone.app, team.users.find(({ id }) => id === salesman(phone).id)!)
      form.form.setName(`Suresh ${lastName}`)
      return () => form.save()
    },
    held: (phone) => salesman(phone).lastName,
  },
  shop: {
    path: '/api/admin/shops/',
    values: ['Old road', 'New road'],
    open: async ({ app }, address) => {
      // The first shop listed has to be the one that `held` reads as `phone.shop`.
      const [shop] = (await app.get(ShopService).getShops()).data!
      const form = new ShopFormState(app, shop)
      form.change('address', address)
      return () => form.save()
    },
    held: ({ shop }) => shop.address,
  },
  balance: {
    path: '/api/finance/cash/admin/set-balance',
    method: 'POST',
    values: ['700', '1200'],
    // The form sets a whole balance and not a difference, so 700 followed by 1200 must end at
    // 1200.
    open: async (phone, balance) => {
      const form = new BalanceCorrection(phone.app, salesman(phone))
      await form.look()
      form.change({ balance, reason: 'correction' })
      return () => form.send(async () => true)
    },
    held: (phone) => `${phone.world.get(CashBook).balance(salesman(phone))}`,
  },
}

test.each(Object.entries(changes))(
  'a first try that comes late doesn’t undo what a colleague has changed since: %s',
  async (_, { path, method = 'PUT', values: [mine, hers], open, held }) => {
    const device = await testLatePhone()
    const { clock, order } = device
    const save = await open(device, mine)
    await order('delay', { path, method, before: true, ms: LATE_MS })
    // The first save ends without its change having arrived. The second is the same button of the
    // same form, and it is the one that brings `mine`.
    await during(clock, save())
    await during(clock, save())
    expect(await held(device)).toBe(mine)
    // Opened anew, so the colleague starts from `mine` as it is held now and not from what the
    // first form had loaded.
    await during(clock, (await open(device, hers))())
    expect(await held(device)).toBe(hers)
    // The delay was ordered earlier, so a full `LATE_MS` from here is past its end. `settle` then
    // lets the work of the late call finish before the last look.
    await clock.move(LATE_MS)
    await settle()
    expect(await held(device)).toBe(hers)
  },
)
