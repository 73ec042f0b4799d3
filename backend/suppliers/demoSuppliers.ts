/*
 * Builds the demo suppliers and their ledger, with days counted back from the world's clock. For
 * each godown it books pairs of purchase and full payment, then one last load of which only an
 * advance is paid, so that exactly `due` stays open. The inner `book`, `buy` and `pay` all push
 * into one shared list. That list is sorted once at the end, newest first, as the ledger in
 * Suppliers needs it.
 */
import { toPaise } from '#core/money/rupees.ts'
import { addDays, businessToday } from '#core/time/businessDay.ts'
import { chance, demoId } from '../demo.ts'
import { drawRegisterPage } from '../media/drawRegisterPage.ts'
import { Pictures } from '../media/Pictures.ts'
import { People } from '../people/People.ts'
import { BALAJI } from '../people/tenants.ts'
import { Shops } from '../shops/Shops.ts'
import type { World } from '../World.ts'
import type { Supplier, SupplierEntry } from './Suppliers.ts'

interface Godown {
  readonly name: string
  readonly city?: string
  readonly phone?: string
  /** What is left to pay, in rupees. */
  readonly due: number
  readonly limit?: number
  /** Purchases that were paid in full. */
  readonly settled?: number
  readonly isActive?: boolean
}

const GODOWNS: readonly Godown[] = [
  { name: 'Deccan Beverages', city: 'Belagavi', phone: '+918312460011', due: 842_350, limit: 500_000, settled: 6 },
  { name: 'State Depot FL-2', city: 'Hubballi', phone: '+919880012345', due: 215_400.5, limit: 400_000, settled: 29 },
  { name: 'Sri Venkateshwara Wholesale Liquor & Beverages Agency, Hubli', city: 'Hubballi', due: 64_120, settled: 3 },
  { name: 'Ganesh Soda', due: 1850, settled: 2 },
  { name: 'Mysuru Wine House', city: 'Mysuru', phone: '+919845098450', due: 0.5, limit: 100_000, settled: 4 },
  { name: 'Cauvery Glass and Ice', city: 'Mandya', phone: '+919448011223', due: 0 },
  { name: 'Kittur Cold Drinks', city: 'Kittur', phone: '0836-2212345', due: -200, settled: 1 },
  { name: 'Old Town Traders', city: 'Dharwad', phone: '+919741055667', due: 36_000, isActive: false },
]

const WAYS = ['Cash', 'Bank Transfer', 'Cheque', 'UPI', 'Credit Card', 'NEFT']
const GOODS: readonly [product: string, brand: string, size: string, price: number][] = [
  ['Mayurgarh - 750', 'Mayurgarh', '750', 760],
  ['Bluekite 650', 'Bluekite', '650', 155],
  ['Old Fort 180', 'Old Fort', '180', 104],
]

type Entered = Readonly<Record<string, unknown>> & Pick<SupplierEntry, 'transaction_type' | 'amount'>

/** The bills here are older than the shop's purchases, which bring their own. */
const BEFORE_PURCHASES = 45

/** Eight godowns of the large firm. Each has been paid for what he brought, but for the last load. */
export function demoSuppliers(world: World): { suppliers: Supplier[]; entries: SupplierEntry[] } {
  const today = businessToday(world.clock.now())
  // Takes the first and the third person: payments are entered in the name of the one, purchases
  // in the name of the other.
  const [owner, , manager] = world.get(People).all
  const [shop] = world.get(Shops).all
  const entries: (SupplierEntry & { day: string })[] = []

  const suppliers = GODOWNS.map(({ name, city, phone, due, limit = 0, settled = 0, isActive = true }): Supplier => {
    const id = demoId(`supplier ${name}`)
    const next = chance(name)
    const book = (daysAgo: number, number: number, entry: Entered) => {
      const day = addDays(today, -daysAgo)
      // Payments carry a later hour than purchases, so on the same day the payment counts as the
      // newer entry.
      const created_at = `${day}T${entry.transaction_type === 'payment' ? '11' : '05'}:30:00.000Z`
      // `day` is a sort key only and is taken off again before the entries are returned.
      const common = { tenant_id: BALAJI.id, vendor_id: id, transaction_date: day, created_at, day: created_at }
      entries.push({ id: demoId(`${name} ${entry.transaction_type} ${number}`), ...common, ...entry })
    }
    // Every third bill also gets a picture of a delivery note; for the others `false` is spread,
    // which adds no fields.
    const buy = (daysAgo: number, number: number, amount: number) =>
      book(daysAgo, number, {
        transaction_type: 'purchase',
        description: `Bill ${number}`,
        reference_no: `B-${1100 + number}`,
        shop_id: shop!.id,
        shop_name: shop!.name,
        created_by: manager!.id,
        status: 'approved',
        ...billOf(amount, () => next()),
        ...(number % 3 === 0 && receipt(world, `${name} ${number}`, number)),
        amount,
      })
    // The number picks the way of paying in turn: 1 gives Bank Transfer, 6 gives Cash again. Odd
    // numbers get a reference such as R-7001, even ones an empty one.
    const pay = (daysAgo: number, number: number, amount: number) =>
      book(daysAgo, number, {
        transaction_type: 'payment',
        amount,
        description: 'Payment to vendor',
        reference_no: number % 2 ? `R-${7000 + number}` : '',
        payment_method: WAYS[number % WAYS.length],
        created_by: owner!.id,
      })

    for (let number = 1; number <= settled; number++) {
      // Numbers rise towards today, five days apart. With 6 settled, payment 1 lies 45 + 6 + 25 =
      // 76 days back and payment 6 lies 51 days back, each two days after its purchase. All of
      // them are thus older than the last load, which came 49 days ago.
      const [daysAgo, amount] = [BEFORE_PURCHASES + 6 + (settled - number) * 5, 4000 + Math.round(next() * 90) * 500]
      buy(daysAgo + 2, number, amount)
      pay(daysAgo, number, amount)
    }
    const last = settled + 1
    // The advance cancels out and leaves `due`: for -200 the load is 11,800 against 12,000 paid. A
    // godown with nothing due gets no last load, and without settled purchases either its ledger
    // stays empty.
    if (due !== 0) {
      const advance = 12_000
      buy(BEFORE_PURCHASES + 4, last, advance + due)
      pay(1, last, advance)
    }
    return {
      id,
      tenant_id: BALAJI.id,
      name,
      city,
      phone,
      contact_person: limit > 0 ? 'Basavaraj' : undefined,
      address: limit > 0 ? '14 Depot Road' : undefined,
      state: city && 'Karnataka',
      tax_id: limit > 0 ? '29ABCDE1234F1Z5' : undefined,
      credit_limit: limit,
      payment_terms: limit > 0 ? 'Net 15' : undefined,
      is_active: isActive,
      bank_accounts: [],
      created_at: `${addDays(today, -400)}T06:00:00.000Z`,
      updated_at: `${addDays(today, -30)}T06:00:00.000Z`,
    }
  })
  // Somebody's books came from another program, which wrote no dates.
  const undated = entries.find(({ vendor_id }) => vendor_id === suppliers[4]!.id)!
  // The list is still in the order of booking here, so this is the first purchase of the fifth
  // godown; after the sort it would be the newest entry. Only `transaction_date` is overwritten,
  // and the order, which rests on `created_at`, is not touched.
  Object.assign(undated, { transaction_date: '1900-01-01' })
  entries.sort((a, b) => (a.day < b.day ? 1 : -1))
  return { suppliers, entries: entries.map(({ day, ...entry }) => entry) }
}

/** What stands on a bill of this amount: 2 % of it is tax. The last of the goods makes up the sum. */
function billOf(amount: number, next: () => number) {
  // An amount of 10,200 splits into a subtotal of 10,000 and 200 of tax. The tax is taken as the
  // difference in paise, so both parts add up to the amount again.
  const subtotal = toPaise(amount / 1.02) / 100
  let left = toPaise(subtotal)
  const items = GOODS.map(([product_name, brand_name, size, price], at) => {
    const part = (subtotal / GOODS.length) * (0.8 + next() * 0.2)
    const isLast = at === GOODS.length - 1
    // For a subtotal of 10,000 and draws of 0.5, each part is 3,000: 3 bottles at 760 and 19 at
    // 155 leave 4,775, which the last line takes as 46 pieces. At least one piece is kept, since
    // the unit price divides by the quantity.
    const quantity = Math.max(1, isLast ? Math.round(left / 100 / price) : Math.floor(part / price))
    const paise = isLast ? left : quantity * price * 100
    left -= paise
    // Worked out back from the line's total, because the last line rarely fits its list price:
    // 4,775 for 46 pieces gives 103.80 instead of 104.
    const unit_price = toPaise(paise / 100 / quantity) / 100
    return { id: String(at), product_name, brand_name, size, quantity, unit_price, total_amount: paise / 100 }
  })
  return { subtotal, tcs_amount: (toPaise(amount) - toPaise(subtotal)) / 100, items }
}

function receipt(world: World, name: string, number: number) {
  const id = demoId(`receipt ${name}`)
  // The picture is stored under the same id that the address below contains.
  world.get(Pictures).add(BALAJI.id, drawRegisterPage(name, { title: 'Delivery note' }), id)
  return { receipt_image_url: `/api/inventory/register-photos/${id}`, receipt_number: `DN/${2000 + number}` }
}
