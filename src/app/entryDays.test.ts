/*
 * Plays entry forms on a test phone whose clock is moved between opening, filling and sending, and
 * checks under which day of January 2026 the entry is booked. `phoneAt` builds the phone and wraps
 * `world.fetch`, so the day is read off the request that the server accepted, not off the form.
 * The records hold the steps of each form, and `lastingDay` runs them in order against the clock.
 * `each` pairs the forms with tables of times, one table for each rule about when a day is fixed.
 */
import { expect, test, vi } from 'vitest'
import { png } from '#backend/media/png.ts'
import { Shops } from '#backend/shops/Shops.ts'
import { QuantityState } from '#classic/features/purchases/purchase-by-hand/QuantityState.ts'
import { PurchaseSetupState } from '#classic/features/purchases/purchase-setup/PurchaseSetupState.ts'
import { SlipState } from '#classic/features/purchases/slip-entry/SlipState.ts'
import { PurchaseEntryState } from '#classic/features/purchases/smart-purchase/PurchaseEntryState.ts'
import { AiEntryState } from '#classic/features/sales/ai-sales-entry/AiEntryState.ts'
import { SaleEntryState } from '#classic/features/sales/sales-entry/SaleEntryState.ts'
import { SetupState } from '#classic/features/sales/sales-entry/SetupState.ts'
import { ResultState } from '#classic/features/sales/smart-sale/result/ResultState.ts'
import { StartState } from '#classic/features/sales/smart-sale/StartState.ts'
import { TransferState } from '#classic/features/stock/transfers/TransferState.ts'
import { JsonFields } from '#core/json/JsonFields.ts'
import { settle, signIn, testApp } from '#core/testApp.ts'
import { businessToday } from '#core/time/businessDay.ts'
import { dayOf } from '#core/time/readTime.ts'
import { BankAccounts } from '#data/money/banks/BankAccounts.ts'
import { VendorService } from '#data/money/suppliers/VendorService.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { readSmartSaleResult } from '#data/sales/smart-sale/SmartSaleResult.ts'
import { ProductService } from '#data/stock/products/ProductService.ts'
import { parchaFile } from '#data/stock/smart-purchase/ParchaFile.ts'
import { BankEntryState } from '#features/money/banks/BankEntryState.ts'
import { JamaFormState } from '#features/money/deposits/JamaFormState.ts'
import { KharchState } from '#features/money/expenses/KharchState.ts'
import { testClock } from '#platform/clock/testClock.ts'

/** Under which each call names its day. */
const DAYS = /^(expense|deposit|record|receipt|transfer|transaction|invoice)_date$|^date$/

/**
 * Takes the day and time without the month, as `15T23:50`. The fixed offset of +05:30 makes the
 * result independent of the zone of the machine that runs the test.
 */
async function phoneAt(time: string) {
  const clock = testClock(new Date(`2026-01-${time}+05:30`))
  const phone = testApp({ clock })
  // The world gets the phone's own clock function, so one `clock.move` moves the time for both
  // sides.
  phone.world.clock.now = clock.now
  await signIn(phone, '9000000001')
  const { app, world } = phone
  await app.get(ShopSelectionProvider).loadShops()
  const { fetch } = world
  /** By the last entry that the server has taken. */
  let booked: string | undefined
  // Put in place after the sign-in and the loading of the shops, so that those requests cannot set
  // `booked`.
  world.fetch = async (request, onSent) => {
    // A body can be read only once, so the copy must be made before the request is handed on.
    const copy = request.clone()
    const answer = await fetch(request, onSent)
    if (request.method !== 'POST' || !answer.ok) return answer
    const isForm = request.headers.get('Content-Type')?.startsWith('multipart')
    // Both kinds of body become pairs of name and value. A body that is not JSON becomes an empty
    // list, so it leaves `booked` as it was.
    const fields = isForm ? [...(await copy.formData())] : Object.entries(await copy.json().catch(() => ({})))
    const day = fields.find(([name]) => DAYS.test(name))?.[1]
    // A field may hold a time as well as a day; `dayOf` brings it down to the day that the tables
    // are compared with. A later accepted entry replaces an earlier one.
    if (day) booked = dayOf(String(day), businessToday)
    return answer
  }
  const shop = world.get(Shops).all[0]!
  const products = (await app.get(ProductService).getAll(shop.id))!
  const stock = new Map((await app.get(ProductService).getStock(shop.id)).data!.map((one) => [one.productId, one]))
  // The transfer below offers 5 pieces as available, so the product must have more than that in
  // stock. It must have a cost price too.
  const goods = products.find(({ id, costPrice = 0 }) => costPrice > 0 && (stock.get(id)?.quantity ?? 0) > 5)!
  const photo = new Blob([await png({ width: 2, height: 2, data: new Uint8ClampedArray(12) })], { type: 'image/png' })
  // `booked` is a function because the value is still undefined here; a plain field would keep
  // that for good.
  return { ...phone, clock, shop, goods, stock, products, photo, booked: () => booked }
}

type Phone = Awaited<ReturnType<typeof phoneAt>>
/** Opens the form, or the page that chooses its day. What it answers sends the entry. */
type Opened = (phone: Phone) => Promise<() => Promise<unknown>>

/** Opens the form of an `Entry`. What it answers fills it in, and answers what sends it. */
type Empty = (phone: Phone) => Promise<() => Promise<() => Promise<unknown>>>

/**
 * Each entry has three stages: open, fill, send. They are apart so that the clock can move between
 * them, which shows whether opening or filling fixes the day.
 */
const entries: Record<string, Empty> = {
  expense: async ({ app, shop }) => {
    const form = new KharchState(app, shop.id)
    // Head and mode are chosen while opening and must not fix the day. Opened at 03:50, given its
    // amount at 04:10 and sent then, the expense is of the 16th.
    form.change({ headKey: 'rent', mode: 'upi' })
    return async () => {
      form.change({ amount: '250' })
      // The method is handed over without its form and later called bare, so it must not depend on
      // being called as `form.save()`.
      return form.save
    }
  },
  transfer: async ({ app, world, shop, goods }) => {
    const form = new TransferState(app)
    // The two shops are set at opening; only the added product counts as the beginning of the
    // entry.
    form.sendFrom(shop)
    form.sendTo(world.get(Shops).all[1]!)
    return async () => {
      form.add({ productId: goods.id, productName: goods.name, size: goods.size, available: 5 })
      return form.send
    }
  },
  'typed bill': async ({ app, shop, goods }) => {
    const form = new SlipState(app, { shopId: shop.id, shopName: shop.name })
    return async () => {
      const line = form.add(goods)
      line.setCases(1)
      // The footer repeats the amount of the only line, so the bill adds up. It is read after the
      // cases are set.
      form.setFooter(line.amount)
      form.setVendor((await app.get(VendorService).getVendors()).data![0]!)
      return form.save
    }
  },
  'sale from photos': async ({ app }) => {
    const start = new StartState(app)
    await start.start()
    return async () => {
      const result = { status: 'success', extracted_items: [{ quantity: 2, image_rate: 100, product_id: 'fort' }] }
      // A ready-made result takes the place of a reading of photos. `start.work` is there only
      // because `start()` was awaited before.
      start.work!.take(readSmartSaleResult(new JsonFields(result)))
      const form = new ResultState(app, start.work!, start.work!.result!)
      form.fillCash()
      const yes = async () => true
      return async () => {
        // The submit must end before `leave`, and `confirm` answers yes to whatever is asked on
        // the way.
        await form.submit({ warn: async () => {}, confirm: yes })
        start.leave()
      }
    }
  },
  'bank entry': async ({ app }) => {
    const { list } = app.get(BankAccounts)
    await list.load()
    const form = new BankEntryState(app, { account: list.value![0]!, transactionType: 'deposit' })
    return async () => {
      form.change({ amount: '250' })
      return form.save
    }
  },
}

/** A page only chooses the day, and may stay open. Cash that is taken to the bank has the day on which it is sent. */
const chosen: Record<string, Opened> = {
  deposit: async ({ app, shop, photo }) => {
    const form = new JamaFormState(app, { shopId: shop.id, shopName: shop.name })
    // The load comes before the count and the photo. All of it happens at opening, yet the day
    // expected is that of the sending.
    await form.load()
    form.count(500, '1')
    form.change({ photo: { path: '', photo } })
    return form.send
  },
  'counted delivery': async ({ app, shop, products, stock }) => {
    const setup = new PurchaseSetupState(app, shop)
    return async () => {
      // `setup.day` is read here, when the entry is sent, and not when the page was opened.
      // Reading it outside this function would miss a day that changes while the page stays open.
      const form = new QuantityState(app, { shop, category: 'English', day: setup.day, products, stock })
      form.type(form.products[0]!.id, '6')
      await form.toSummary().submit()
    }
  },
  'photographed bill': async ({ app, shop, platform }) => {
    const setup = new PurchaseSetupState(app, shop)
    return async () => {
      const form = new PurchaseEntryState(app, { category: 'Beer', day: setup.day, products: [], stock: new Map() })
      await platform.files.write('bill.jpg', 'page')
      await form.addPages('bill', [parchaFile('bill.jpg', (await platform.files.read('bill.jpg'))!)])
      // Not awaited, as the test needs only the job's id. Once that is there, `stop` ends the
      // form's part, so nothing runs on into the next test.
      void form.read()
      await vi.waitFor(() => expect(form.jobId).toBeTruthy())
      form.stop()
    }
  },
}

const sales: Record<string, Opened> = {
  'typed sale': async ({ app, shop, goods }) => {
    const setup = new SetupState(app, shop.id)
    return async () => {
      // As with purchases, the day is taken from the setup page at the time of sending.
      const form = new SaleEntryState(app, shop.id, { day: setup.day })
      await form.load()
      form.type(goods.id, '1')
      form.sale.addImages(['/api/sales/register-photos/1'])
      form.review()
      await form.submit()
    }
  },
  'photographed pages': async ({ app, shop, platform, photo }) => {
    const setup = new SetupState(app, shop.id)
    return async () => {
      const form = new AiEntryState(app, { category: 'Beer', date: setup.day }, () => {})
      // The camera is replaced before `add`, which then gets this one file instead of opening a
      // chooser.
      platform.camera.chooseFiles = async () => [new File([photo], 'page.jpg')]
      await form.add('gallery')
      void form.process()
      await vi.waitFor(() => expect(form.status).toMatch(/Queued/))
      form.stop()
    }
  },
}

/**
 * Answers the day that was booked, or undefined if no accepted request named one. `settle` lets
 * pending work finish before the clock moves on; otherwise a form could still be loading at the
 * later time.
 */
const lastingDay = async (opened: string, typed: string, sent: string, open: Empty) => {
  const phone = await phoneAt(opened)
  // The clock moves by a difference, so the target is turned into one: from 15T23:50 to 16T00:10
  // it is 20 minutes, and for the same time it is 0.
  const until = (time: string) => phone.clock.move(Date.parse(`2026-01-${time}+05:30`) - phone.clock.now().getTime())
  const fill = await open(phone)
  await settle()
  await until(typed)
  const send = await fill()
  await settle()
  await until(sent)
  await send()
  return phone.booked()
}

/**
 * Rows are the time of opening, the time of sending and the day expected, for forms filled at
 * once. The day stays that of the beginning, even when sent a day later. It turns between 03:50
 * and 04:10, not at midnight: 16T00:20 is still of the 15th.
 */
const atOnce = [
  ['15T23:50', '16T00:10', '15'],
  ['16T00:20', '16T00:40', '15'],
  ['16T03:50', '16T04:10', '15'],
  ['16T04:10', '16T23:50', '16'],
  ['15T10:00', '16T10:00', '15'],
] as const

/**
 * Here the later time decides, because nothing has been entered before it: 16T03:50 to 16T04:10
 * gives the 16th, where the table above gives the 15th.
 */
const onlyChosen = [
  ['15T23:50', '16T00:10', '15'],
  ['16T03:50', '16T04:10', '16'],
  ['15T10:00', '16T10:00', '16'],
] as const

/**
 * A sale is of the day before. Opened on the 15th at 23:50 it is of the 14th, and still so at
 * 00:10; opened at 00:20 it is of the 15th. A page left open from 10:00 to 10:00 moves on from the
 * 14th to the 15th.
 */
const ofSales = [
  ['15T23:50', '16T00:10', '14'],
  ['16T00:20', '16T00:40', '15'],
  ['16T03:50', '16T04:10', '15'],
  ['15T10:00', '16T10:00', '15'],
] as const

/**
 * Every form with every row, the name first: five entries with five rows make 25 tests.
 */
const each = <T, R>(all: Record<string, T>, times: readonly R[], as: (row: R, open: T) => readonly unknown[]) =>
  Object.entries(all).flatMap(([name, open]) => times.map((row) => [name, ...as(row, open)] as const))

/**
 * Fits a form of two stages into three: the filling stage does nothing but hand on what sends the
 * entry.
 */
const alreadyFilled =
  (open: Opened): Empty =>
  async (phone) => {
    const send = await open(phone)
    return async () => send
  }

// The columns are name, opened, begun, sent, day and form. The second group begins only at the
// time of sending, so the same forms are tested under both rules.
test.each([
  ...each(entries, atOnce, ([from, to, day], open) => [from, from, to, day, open]),
  ...each(entries, onlyChosen, ([from, to, day], open) => [from, to, to, day, open]),
  ...each(chosen, onlyChosen, ([from, to, day], open) => [from, from, to, day, alreadyFilled(open)]),
  ...each(sales, ofSales, ([from, to, day], open) => [from, from, to, day, alreadyFilled(open)]),
] as [string, string, string, string, string, Empty][])(
  '%s that is opened at %s, begun at %s and sent at %s is of the %sth',
  async (_, opened, typed, sent, day, open) => {
    expect(await lastingDay(opened, typed, sent, open)).toBe(`2026-01-${day}`)
  },
)
