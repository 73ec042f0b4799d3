/*
 * Saves the forms of the app twice while the first call is held back, and checks that the two
 * tries book one record. An entry of the table opens its form, as a rule fills it only while it is
 * unlocked, and answers how to save and leave it; `booked` counts on the backend's side. The test
 * at the end saves once, saves again from the same form or from one opened anew on the same phone,
 * and then lets the late call in. A second opening therefore has to find the first try again
 * instead of typing a new one.
 */
import { expect, test } from 'vitest'
import { CashRequests } from '#backend/cash/CashRequests.ts'
import { png } from '#backend/media/png.ts'
import { People } from '#backend/people/People.ts'
import { Purchases } from '#backend/purchases/Purchases.ts'
import { Shops } from '#backend/shops/Shops.ts'
import { SetupRecords } from '#backend/stock/SetupRecords.ts'
import { Shelves } from '#backend/stock/Shelves.ts'
import { Transfers } from '#backend/stock/Transfers.ts'
import type { World } from '#backend/World.ts'
import { newTipEntry, typedTip } from '#classic/features/money/tips/newTipEntry.ts'
import { ShopFormState } from '#classic/features/people/shops/ShopFormState.ts'
import { CallbackState } from '#classic/features/people/support/callbacks/CallbackState.ts'
import { NewTicketState } from '#classic/features/people/support/tickets/NewTicketState.ts'
import { ThreadState } from '#classic/features/people/support/tickets/ThreadState.ts'
import { UserFormState } from '#classic/features/people/team/UserFormState.ts'
import { QuantityState } from '#classic/features/purchases/purchase-by-hand/QuantityState.ts'
import { SlipState } from '#classic/features/purchases/slip-entry/SlipState.ts'
import { type Making, NewProducts } from '#classic/features/purchases/smart-purchase/review/NewProducts.ts'
import { FeeState } from '#classic/features/reports/excise/licences/FeeState.ts'
import { ReceiptState } from '#classic/features/sales/quick-sale/ReceiptState.ts'
import { makeSummary, type Summary } from '#classic/features/sales/sales-summary/makeSummary.ts'
import { SalesSummaryState } from '#classic/features/sales/sales-summary/SalesSummaryState.ts'
import { ResultState } from '#classic/features/sales/smart-sale/result/ResultState.ts'
import { SelectionState } from '#classic/features/stock/brands/onboarding/SelectionState.ts'
import { CustomBrandState } from '#classic/features/stock/brands/product/CustomBrandState.ts'
import { NO_CHOICES } from '#classic/features/stock/stock-setup/choices.ts'
import { ReviewState } from '#classic/features/stock/stock-setup/review/ReviewState.ts'
import { TransferState } from '#classic/features/stock/transfers/TransferState.ts'
import { Load } from '#core/async/Load.ts'
import { JsonFields, type JsonObject } from '#core/json/JsonFields.ts'
import type { BookingDay } from '#core/pending/FormDay.ts'
import { base64Of } from '#core/photos/base64Of.ts'
import { settle, signIn } from '#core/testApp.ts'
import { BankAccounts } from '#data/money/banks/BankAccounts.ts'
import { typedFrom } from '#data/money/banks/bankRules.ts'
import { SupplierPayment } from '#data/money/suppliers/SupplierPayment.ts'
import { VendorService } from '#data/money/suppliers/VendorService.ts'
import { TipsState } from '#data/money/tips/TipsState.ts'
import { DailySalesProvider } from '#data/sales/sale-entry/DailySalesProvider.ts'
import { OCRService } from '#data/sales/sale-entry/ocr/OCRService.ts'
import { SaleWorks } from '#data/sales/smart-sale/SaleWorks.ts'
import { readSmartSaleResult } from '#data/sales/smart-sale/SmartSaleResult.ts'
import { ActiveAudit } from '#data/stock/audits/ActiveAudit.ts'
import { BrandImport, downloadBrandTemplate } from '#data/stock/brands/BrandImport.ts'
import { BrandOnboardingService } from '#data/stock/brands/BrandOnboardingService.ts'
import { ExciseProvider } from '#data/stock/excise/ExciseProvider.ts'
import { ApiShortRecoveryClient } from '#data/stock/purchases/ShortRecoveryClient.ts'
import { onboardNew } from '#data/stock/smart-purchase/reviewCalls.ts'
import { StockAdjustment } from '#data/stock/stock-changes/StockAdjustment.ts'
import { readSmartStockResult } from '#data/stock/stock-setup/SmartStockResult.ts'
import { StockSetupDraftService } from '#data/stock/stock-setup/StockSetupDraftService.ts'
import { BankEntryState } from '#features/money/banks/BankEntryState.ts'
import { newAccountEntry } from '#features/money/banks/newAccountEntry.ts'
import { RequestFormState } from '#features/money/cash/RequestFormState.ts'
import { JamaFormState } from '#features/money/deposits/JamaFormState.ts'
import { KharchState } from '#features/money/expenses/KharchState.ts'
import { EMPTY_SUPPLIER, newSupplierEntry } from '#features/money/suppliers/newSupplierEntry.ts'
import { AddShopState } from '#features/people/shops/AddShopState.ts'
import { ReceiveState } from '#features/stock/short-receiving/ReceiveState.ts'
import { typedForm } from '#kit/forms/useTyped.ts'
import { newVendorAccountEntry } from '#unopened/purchases/vendors/newVendorAccountEntry.ts'
import { VendorFormState } from '#unopened/purchases/vendors/VendorFormState.ts'
import { during, fill, goodsOf, LATE_MS, type Phone, supplierOf, testLatePhone } from './testLate.ts'

const SALE_DAY = '2026-01-13' as BookingDay

/**
 * What `open` hands to the test. With a user who stays, `save` is called twice on the same object,
 * so it must bear being repeated after a try that got no answer.
 */
interface Form {
  /** Of the call that brings it, where it names more than `Entry.path`. */
  readonly path?: string
  readonly save: () => Promise<unknown>
  /** As when its page closes. */
  readonly leave?: (() => unknown) | undefined
}

/**
 * One row of the table. `open` runs twice on the same phone when the user leaves, so whatever it
 * does has to suit both an empty form and one that comes back with a try behind it.
 */
interface Entry {
  readonly path: string
  /** As its user opens it; an empty form is filled in. */
  readonly open: (phone: Phone) => Promise<Form>
  /**
   * Only the rise since the form was opened counts, so records that the world starts with do no
   * harm. One booking must raise it by exactly 1.
   */
  readonly booked: (world: World) => number
  /** What is typed there is gone with its page. */
  readonly endsWithForm?: true
  /** Its form makes an `Entry`: that also holds on a full phone, as long as the app runs. */
  readonly isEntry?: true
}

/**
 * Names the runs of an entry. With `isEntry` there are three: stays, leaves, and leaves on a full
 * phone; the payment to a supplier lacks it and gets the first two. The words also steer the test,
 * which compares with 'stays' and looks for 'full', so changing them changes what is run.
 */
const users = ({ endsWithForm, isEntry }: Entry) => [
  'stays',
  ...(endsWithForm ? [] : ['leaves']),
  ...(isEntry ? ['leaves, on a full phone'] : []),
]

/**
 * Two by two pixels with three bytes for each make the 12 bytes of `data`.
 */
const photo = async () => new Blob([await png({ width: 2, height: 2, data: new Uint8ClampedArray(12) })])

/**
 * Counts the records of one kind. The name must be a key of what `holds` answers: with a wrong one
 * there is no array, and reading `length` throws instead of passing for zero.
 */
const all = (what: string) => (world: World) => (world.holds()[what] as unknown[]).length

/**
 * Counts the shelf rows with this product name in the first shop, not the bottles on them. A
 * product made twice would show as 2, whatever its stock.
 */
const timesOnShelf = (name: string) => (world: World) =>
  world
    .get(Shelves)
    .of(world.get(Shops).all[0]!.id)
    .filter(({ product }) => product.name === name).length

const entries: Readonly<Record<string, Entry>> = {
  expense: {
    path: '/api/finance/expenses',
    open: async ({ app, shop }) => {
      const form = new KharchState(app, shop.id)
      await form.entry.ready
      // The pattern of this table: wait until the entry is ready, then type only if it is
      // unlocked. After a try without an answer the form comes back locked with what was sent, and
      // typing over it would make the second try another expense.
      if (!form.saving.locked) form.change({ amount: '777', headKey: form.categories.heads[0]!.key, note: 'Late' })
      return { save: () => form.save() }
    },
    booked: all('expenses'),
    isEntry: true,
  },
  'cash request': {
    path: '/api/finance/cash/request',
    open: async ({ app, shop, world }) => {
      const form = new RequestFormState(app, { shopId: shop.id, shopName: shop.name })
      await form.entry.ready
      // The 7 is also how `booked` finds this request among the others, so the two must change
      // together.
      if (!form.saving.locked) form.change({ personId: world.get(People).known('9000000003').id, amount: '7' })
      return { save: () => form.send() }
    },
    // Others run out meanwhile.
    booked: (world) => world.get(CashRequests).all.filter(({ amount }) => amount === 7).length,
    isEntry: true,
  },
  'bank entry': {
    path: '/api/finance/bank-accounts',
    open: async ({ app }) => {
      const { list } = app.get(BankAccounts)
      // The form is given an account out of this list, so the list has to be loaded before the
      // form is made.
      await list.load()
      const form = new BankEntryState(app, { account: list.value![0]!, transactionType: 'deposit' })
      await form.entry.ready
      if (!form.saving.locked) form.change({ amount: '777' })
      return { save: () => form.save() }
    },
    booked: all('bank_entries'),
    isEntry: true,
  },
  tip: {
    path: '/api/tips',
    open: async ({ app, shop }) => {
      const tips = new TipsState(app, shop.id)
      // The typed values live outside the entry here. `ofEntry` ties them to it, and `change`
      // writes to the same values, which is why `save` takes nothing.
      const { change, ofEntry } = typedForm(typedTip(tips))
      const entry = newTipEntry(app, tips, ofEntry)
      await entry.ready
      if (!entry.saving.locked) change({ amount: '777' })
      return { save: () => entry.save() }
    },
    booked: all('tips'),
    isEntry: true,
  },
  deposit: {
    path: '/api/finance/cash/submit',
    open: async ({ app, shop }) => {
      const form = new JamaFormState(app, { shopId: shop.id })
      // Called on opening, not on leaving: it answers the function that the test runs when the
      // page closes. Running it only at the end would merely make that function.
      const leave = form.entry.keepOnLeaving()
      await form.load()
      if (!form.saving.locked) {
        // The photo is made afresh, but only for an unlocked form; one that comes back must bring
        // its own along.
        form.change({ photo: { path: '', photo: await photo() } })
        form.count(10, '3')
      }
      return { save: () => form.send(), leave }
    },
    booked: all('cash_deposits'),
    isEntry: true,
  },
  supplier: {
    path: '/api/finance/vendors',
    open: async ({ app }) => {
      const { change, ofEntry } = typedForm(EMPTY_SUPPLIER)
      const entry = newSupplierEntry(app, ofEntry)
      await entry.ready
      if (!entry.saving.locked) change({ name: 'Late Wines', phone: '9876543210' })
      return { save: () => entry.save() }
    },
    booked: all('vendors'),
    isEntry: true,
  },
  'supplier, older form': {
    path: '/api/finance/vendors',
    open: async ({ app }) => {
      const form = new VendorFormState(app, undefined)
      // `undefined` opens the form for a new supplier, and then there is an `entry` to wait for.
      // The type allows for none, hence the `!`.
      await form.entry!.ready
      if (!form.saving.locked) {
        form.change('name', 'Late Wines')
        form.change('phone', '9876543210')
      }
      return { save: () => form.save() }
    },
    booked: all('vendors'),
    isEntry: true,
  },
  'payment to a supplier': {
    path: '/api/finance/vendors/transactions',
    open: async (phone) => {
      const payment = new SupplierPayment(phone.app, supplierOf(phone).id)
      // `find` takes the place that waiting for `entry.ready` has elsewhere: only after it does
      // `locked` tell whether an earlier payment is still open.
      await payment.find()
      if (!payment.saving.locked) payment.change({ amount: '777' })
      return { save: () => payment.entry.save() }
    },
    booked: all('vendor_transactions'),
  },
  'licence fee': {
    path: '/api/excise/licenses/pay-fee',
    open: async ({ app }) => {
      const { licenses } = app.get(ExciseProvider)
      // The fee is paid for the first licence, so both openings have to find the same one at the
      // head of the list.
      await licenses.load()
      const form = new FeeState(app, licenses.value![0]!)
      await form.entry.ready
      if (!form.entry.saving.locked) form.change({ amount: '777' })
      return { save: () => form.entry.save(), leave: form.entry.keepOnLeaving() }
    },
    booked: all('excise_payments'),
  },
  'sale by hand': {
    path: '/api/sales/daily-sales',
    isEntry: true,
    open: async (phone) => {
      const { app, shop } = phone
      const { products, product } = await goodsOf(phone)
      const form = new DailySalesProvider(app, { shopId: shop.id })
      // Restoring comes before the look at `locked`, as it brings back what an earlier form had
      // left. Setting the items first would not show whether the draft survives.
      await form.restoreDraft()
      // Two bottles of one product, keyed by its id; the products go along with the quantities.
      if (!form.saving.locked) form.setItems(new Map([[product.id, 2]]), products)
      return { save: () => form.submit() }
    },
    booked: all('daily_sales'),
  },
  'sale from photos': {
    path: '/api/sales/smart-sale/finalize',
    isEntry: true,
    open: async ({ app, shop }) => {
      const work = await app.get(SaleWorks).open({ shop, day: SALE_DAY, category: 'non_beer' })
      const items = [{ quantity: 2, image_rate: 100, product_id: 'fort' }]
      // The reading is put in only while the work has none. Opened again for the same shop, day
      // and category, the work is expected to hold its result still, and a second `take` would
      // replace what the first try was made from.
      if (!work.result) work.take(readSmartSaleResult(new JsonFields({ status: 'success', extracted_items: items })))
      const form = new ResultState(app, work, work.result!)
      const leave = form.start()
      if (!form.isLocked) form.fillCash()
      const yes = async () => true
      // Both questions are answered without a user: the warning is let pass and the confirmation
      // is a yes, so `submit` can't stay waiting on a dialog.
      return { save: () => form.submit({ warn: async () => {}, confirm: yes }), leave }
    },
    booked: all('daily_sales'),
  },
  'sale from a checked register': {
    path: '/api/sales/smart-sale/apply',
    isEntry: true,
    open: async (phone) => {
      const { app, shop } = phone
      const { product, stock } = await goodsOf(phone)
      // The opening stock of the reading is what the shelf holds now. The first try has booked
      // nothing by the time the form is opened again, so the second summary is made from the same
      // number.
      const shelf = stock.get(product.id)?.quantity
      const items = [{ quantity: 2, image_rate: 100, product_id: product.id, opening_stock: shelf }]
      const result = readSmartSaleResult(new JsonFields({ status: 'success', extracted_items: items }))
      const sale = { shopId: shop.id, shopName: '', day: SALE_DAY, category: 'non_beer', size: '750ML' } as const
      const summary = await makeSummary(app, { of: 'reading', ...sale, jobId: 'job', result })
      const form = new SalesSummaryState(app, summary as Summary)
      // Nothing is typed here, as the reading already holds the whole sale, and so there is no
      // look at `locked` either.
      await form.entry!.ready
      return { save: () => form.submit(async () => true) }
    },
    booked: all('daily_sales'),
  },
  'sale from a receipt': {
    path: '/api/sales/ocr/sessions/',
    isEntry: true,
    open: async ({ app, shop, clock }) => {
      const form = new ReceiptState(app, shop.id)
      const leave = form.start()
      await form.entry.ready
      // Only an unlocked form goes through the reading of a photo. A second reading would open
      // another session, and the sale would then belong to that one.
      if (!form.entry.saving.locked) {
        const reading = app.get(OCRService)
        const image = await base64Of(await photo())
        const receipt = { image, imageType: 'jpeg', sessionType: 'quick_sale', shopId: shop.id }
        const { data: session } = await reading.createOcrSession(receipt)
        // Time has to pass on the test's clock between handing in the photo and asking for its
        // items; no real time is waited.
        await clock.move(20_000)
        const { data } = await reading.getOCRSession(session!.id)
        // The items are marked as confirmed here, which a user would otherwise do one by one.
        form.items = data!.extractedItems.map((item) => ({ ...item, isConfirmed: true }))
      }
      // The session is known only now, so the address to delay can't stand in the table. On a form
      // that was opened again, the id comes from the items it has kept.
      const path = `/api/sales/ocr/sessions/${form.items[0]!.sessionId}/quick-sale`
      return { save: () => form.createSale(), leave, path }
    },
    booked: all('daily_sales'),
  },
  transfer: {
    path: '/api/inventory/transfers',
    open: async (phone) => {
      const form = new TransferState(phone.app)
      form.sendFrom(phone.shop)
      await form.entry.ready
      if (!form.entry.saving.locked) {
        // The goods go to the second shop of the world, while `sendFrom` has already set the
        // phone's own shop as the sender.
        form.sendTo(phone.world.get(Shops).all[1]!)
        const { product } = await goodsOf(phone)
        form.add({ productId: product.id, productName: 'x', size: '', available: 9 })
        form.setNotes('Late')
      }
      return { save: () => form.send(), leave: form.entry.keepOnLeaving() }
    },
    booked: (world) => world.get(Transfers).all.length,
    isEntry: true,
  },
  'correction of a shelf': {
    path: '/api/inventory/stocks/adjust',
    open: async ({ app, world, shop }) => {
      // Both this and `booked` take the first shelf of a shop, so they look at the same product
      // only while `phone.shop` is the first shop and the order of the shelves stays.
      const productId = world.get(Shelves).of(shop.id)[0]!.product.id
      const form = new StockAdjustment(app, { shopId: shop.id, productId })
      await form.entry.ready
      if (!form.saving.locked) form.change({ counted: 777, reason: 'Found' })
      // Handed over without an arrow function, so it is called as a method of the answered object.
      // It must not depend on `this` being the form at that moment.
      return { save: form.save, leave: form.entry.keepOnLeaving() }
    },
    // Gives 0 while the shelf holds fewer than 777 bottles and 1 once it holds the 777 that were
    // counted, so the shelf has to start below that.
    booked: (world) => Math.floor(world.get(Shelves).of(world.get(Shops).all[0]!.id)[0]!.bottles / 777),
    isEntry: true,
  },
  'bill by hand': {
    path: '/api/inventory/purchases',
    open: async (phone) => {
      const { app, shop } = phone
      const form = new SlipState(app, { shopId: shop.id, shopName: '' })
      await form.entry.ready
      if (!form.saving.locked) {
        const line = form.add((await goodsOf(phone)).product)
        line.setBottles(1)
        line.setRate(1000)
        form.setVendor((await app.get(VendorService).getVendors()).data![0]!)
        // Agrees with the one line of the bill: 1 bottle at 1000 makes 1000. Change the rate or
        // the bottles and this has to follow.
        form.setFooter(1000)
      }
      return { save: () => form.save(), leave: form.entry.keepOnLeaving() }
    },
    booked: all('purchases'),
    isEntry: true,
  },
  'late delivery': {
    path: '/api/inventory/purchases/',
    open: async ({ app, shop }) => {
      const client = app.get(ApiShortRecoveryClient)
      // The first short invoice and its first line must be the same on a second opening. They can
      // be, because the first try has not reached the books by then.
      const [invoice] = (await client.listShortInvoices(shop.id, 0))!.invoices
      const form = new ReceiveState(app, invoice!, (await client.getRecoveries(invoice!))!.lines[0]!)
      await form.entry.ready
      if (!form.locked) {
        form.typeQuantity('1')
        form.typeReference('Late')
      }
      return { save: () => form.save() }
    },
    booked: (world) => world.get(Purchases).late.length,
    isEntry: true,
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
      await form.entry.ready
      if (!form.isLocked) {
        form.type(form.products[0]!.id, '7')
        // `save` asks for the summary again, so the supplier set on this one must be found by that
        // later call too.
        form.toSummary().setVendor((await phone.app.get(VendorService).getVendors()).data![0]!)
      }
      return { save: () => form.toSummary().submit(), leave: form.entry.keepOnLeaving() }
    },
    booked: all('purchases'),
    isEntry: true,
  },
  'new brand': {
    path: '/api/inventory/brands/custom',
    open: async ({ app }) => {
      const form = new CustomBrandState(app)
      await form.entry.ready
      if (!form.saving.locked) {
        // The categories and sizes picked below come out of this load, so it has to end first.
        await form.metadata.load()
        form.change({ name: 'Late Malt' })
        form.pickCategory(form.categories[0]!.id)
        const [variant] = form.variants
        // `Object.assign` writes into the form's own variant instead of making a copy. The size is
        // looked up before anything is written, as arguments are worked out before the call.
        Object.assign(variant!, { size: form.sizesFor(variant!)[0], duty: '1', cost: '700', price: '900' })
      }
      return { save: () => form.save(), leave: form.entry.keepOnLeaving() }
    },
    booked: timesOnShelf('Late Malt'),
    isEntry: true,
  },
  'shop, older form': {
    path: '/api/admin/shops',
    isEntry: true,
    open: async ({ app }) => {
      const form = new ShopFormState(app, undefined)
      // As with the older supplier form, `undefined` means a new shop, and only then is an `entry`
      // certain to be there.
      await form.entry!.ready
      if (!form.saving.locked) {
        form.change('name', 'Late Wines')
        form.change('address', 'Ring Road')
      }
      return { save: () => form.save(), leave: form.entry!.keepOnLeaving() }
    },
    booked: all('shops'),
  },
  shop: {
    path: '/api/admin/shops',
    isEntry: true,
    open: async ({ app }) => {
      const form = new AddShopState(app)
      await form.entry.ready
      if (!form.entry.saving.locked) form.change({ name: 'Late Wines', address: 'Ring Road' })
      return { save: () => form.create(), leave: form.entry.keepOnLeaving() }
    },
    booked: all('shops'),
  },
  member: {
    path: '/api/admin/users',
    isEntry: true,
    open: async ({ app, shop }) => {
      const form = new UserFormState(app)
      await form.entry!.ready
      if (!form.saving.locked) {
        form.change({ firstName: 'Late', lastName: 'Rao' })
        form.setPhone('+919812345678')
        form.place.setRole('salesman')
        form.place.setShop(shop.id)
      }
      return { save: () => form.save(), leave: form.entry!.keepOnLeaving() }
    },
    // Counts all people and not only salesmen; the difference taken by the test leaves the new
    // member alone.
    booked: (world) => world.get(People).all.length,
  },
  ticket: {
    path: '/api/support/tickets',
    isEntry: true,
    open: async ({ app }) => {
      const form = new NewTicketState(app)
      await form.entry.ready
      if (!form.entry.saving.locked) form.change({ subject: 'Late', body: 'It is' })
      return { save: () => form.send(), leave: form.entry.keepOnLeaving() }
    },
    booked: all('support_tickets'),
  },
  callback: {
    path: '/api/support/callbacks',
    isEntry: true,
    open: async ({ app }) => {
      const form = new CallbackState(app)
      await form.entry.ready
      if (!form.entry.saving.locked) form.change({ note: 'Late' })
      return { save: () => form.send(), leave: form.entry.keepOnLeaving() }
    },
    booked: all('support_callbacks'),
  },
  'bank account': {
    path: '/api/finance/bank-accounts',
    open: async ({ app }) => {
      // `typedFrom(undefined)` starts from no account, so the four fields below are typed into an
      // empty form.
      const { change, ofEntry } = typedForm(typedFrom(undefined))
      const entry = newAccountEntry(app, ofEntry)
      await entry.ready
      if (!entry.saving.locked) change({ bank: 'SBI', holder: 'Om', number: '1234567', ifsc: 'SBIN0001234' })
      return { save: () => entry.save() }
    },
    booked: all('bank_accounts'),
    isEntry: true,
  },
  'bank account of a supplier': {
    path: '/api/finance/vendors/',
    open: async (phone) => {
      // Complete from the start, so there is nothing to type and no need to ask whether the form
      // is locked. Both openings begin with equal values.
      const typed = { bank_name: 'SBI', account_number: '1234567', account_holder: 'Om', is_default: false }
      const entry = newVendorAccountEntry(phone.app, supplierOf(phone).id, typedForm(typed).ofEntry)
      await entry.ready
      return { save: () => entry.save() }
    },
    isEntry: true,
    // Looks the supplier up again at each count, so an account added in between is seen.
    booked: (world) => supplierOf({ world }).bank_accounts.length,
  },
  'count of a shop': {
    path: '/api/audits/sessions/start',
    // No form is involved. Both tries make the same call with the same shop and type, so nothing
    // handed in here tells a repeated start from a new one.
    open: async ({ app, shop }) => ({ save: () => app.get(ActiveAudit).startAudit({ shopId: shop.id, type: 'cash' }) }),
    booked: all('audits'),
  },
  'new product of a bill': {
    path: '/api/inventory/purchases/smart-purchase/onboard-new',
    open: async ({ app, shop, tried }) => {
      const making: Making = {
        names: ['Late Rum'],
        sizeMl: 750,
        // The product is spelt out the same way in both tries; `id` is what `NewProducts` adds to
        // the call. Passing it on is needed for the tries to be known as one.
        send: (id) =>
          onboardNew(app, shop.id, { brandName: 'Late Rum', sizeMl: 750, category: 'English', mrp: 9, cost: 6 }, id),
        onMade: () => {},
        onRefused: () => {},
      }
      // Writes into the phone's own `tried` object instead of replacing it. The next `NewProducts`
      // on this phone is given the same object, and so learns of the first try although `making`
      // is built anew.
      const keep = (now: JsonObject) => Object.assign(tried, now)
      const products = new NewProducts(app, { shopId: shop.id, products: [], tried, keep })
      return {
        // The first save finds no try and goes to `make`. After a call without an answer the state
        // is 'unknown', and `again` repeats that try instead of starting another.
        save: () => (products.stateOf(making) === 'unknown' ? products.again(making) : products.make(making, making)),
      }
    },
    booked: timesOnShelf('Late Rum'),
  },
  'brands from a file': {
    path: '/api/super-admin/brands/bulk-import',
    open: async ({ app, world }) => {
      const { data: file } = await downloadBrandTemplate(app)
      const upload = new BrandImport(app)
      // The template is uploaded just as it was downloaded. The seventh shop is named here and in
      // `booked`, and the two must stay the same.
      return { save: () => upload.upload(file!, world.get(Shops).all[6]!) }
    },
    booked: (world) => {
      const shelves = world.get(Shelves).of(world.get(Shops).all[6]!.id)
      // Works as a count because one import of the template adds 84 bottles in all: 84 / 84 is a
      // rise of 1, while a second booking would bring 168 / 84, so 2. A template with other
      // quantities needs another divisor.
      return shelves.reduce((sum, { bottles }) => sum + bottles, 0) / 84
    },
  },
  'brands for the shelf': {
    path: '/api/inventory/saas-brands/onboard',
    open: async ({ app, shop }) => {
      const brands = new Load(app, () => app.get(BrandOnboardingService).getAvailableBrands(shop.id))
      // The form chooses its `available` variants out of these brands, so they are loaded before
      // it is made.
      await brands.load()
      const form = new SelectionState(app, { shopId: shop.id, brands, category: 'Whisky', range: '750ml (Full)' })
      await form.entry.ready
      if (!form.entry.saving.locked) form.type(form.available[0]!.variant.id, '777')
      return { save: () => form.add(), leave: form.entry.keepOnLeaving() }
    },
    booked: (world) => {
      const shelves = world.get(Shelves).of(world.get(Shops).all[0]!.id)
      // Shelves below 777 add 0 and the one filled here adds 1. Booked twice it would hold at
      // least 1554, which gives 2.
      return shelves.reduce((sum, { bottles }) => sum + Math.floor(bottles / 777), 0)
    },
    isEntry: true,
  },
  'opening stock': {
    path: '/api/inventory/stocks/smart-setup/apply',
    open: async (phone) => {
      // What an assistant has counted waits for his manager, once for each time that it is booked.
      await signIn(phone, '9000000004')
      // Taken from the phone only after the sign-in, so the form is opened with what belongs to
      // the assistant.
      const { app, shop } = phone
      const items = [{ status: 'auto_create', brand_name: 'Late Malt', size: '750ml', stock_quantity: 24 }]
      const form = new ReviewState(app, {
        ...{ shop, jobId: 'late', paths: [], choices: NO_CHOICES, goods: { products: new Map(), stock: undefined } },
        result: readSmartStockResult(new JsonFields({ items })),
        kept: (await app.get(StockSetupDraftService).draftOf('late'))?.snapshot,
      })
      await form.entry.ready
      if (!form.isLocked) form.rows[0]!.say({ isIn: true })
      return { save: () => form.entry.save() }
    },
    booked: (world) => world.get(SetupRecords).all.length,
    isEntry: true,
  },
  'answer in a ticket': {
    path: '/api/support/tickets/',
    isEntry: true,
    open: async ({ app, world }) => {
      // Answers the first ticket that the world already holds; the test makes none of its own.
      const { id } = (world.holds().support_tickets as { id: string }[])[0]!
      const thread = new ThreadState(app, id)
      await thread.entry.ready
      if (!thread.entry.saving.locked) thread.type('Late')
      return { save: () => thread.send(), leave: thread.entry.keepOnLeaving() }
    },
    // Splitting gives one piece more than there are matches: 1 without the answer, 2 with it, 3 if
    // it were booked twice. The extra piece drops out in the difference.
    booked: (world) => JSON.stringify(world.holds().support_tickets).split('"Late"').length,
  },
}

// Makes one test for each pair of entry and user. The kind and the user come first because they
// fill the two `%s` of the title.
test.each(Object.entries(entries).flatMap(([kind, entry]) => users(entry).map((user) => [kind, user, entry] as const)))(
  '%s: the first try arrives after the second, and it is booked once, whether its user %s',
  async (_, user, entry) => {
    const device = await testLatePhone()
    const { world, clock, order } = device
    // Filled before the form is opened, so the first try already finds no room to be written down
    // and has to be remembered by the running app.
    if (user.includes('full')) fill(device.platform.boxes)
    const first = await entry.open(device)
    // Counted after opening, so that nothing the opening itself brings about is taken for a
    // booking.
    const before = entry.booked(world)
    // Ordered only now because opening may send calls of its own, such as the reading of a
    // receipt. The delay is meant for the save.
    await order('delay', { path: first.path ?? entry.path, method: 'POST', before: true, ms: LATE_MS })
    await during(clock, first.save())
    // Shows that the first call is really still on its way. Without this check the test would also
    // pass if the delay had missed it.
    expect(entry.booked(world) - before).toBe(0)
    const again = async () => {
      first.leave?.()
      // What leaving sets off must be finished before the form is opened again, or the new one
      // could look for the first try too early.
      await settle()
      return entry.open(device)
    }
    // Someone who stays presses the same button again; otherwise the second form has only what the
    // phone or the running app has kept.
    const second = user === 'stays' ? first : await again()
    await during(clock, second.save())
    expect(entry.booked(world) - before).toBe(1)
    // The first call falls due within this time, as its delay began earlier. The count must stay
    // at 1: a late try may neither add a record nor take away the one that is booked.
    await clock.move(LATE_MS)
    await settle()
    expect(entry.booked(world) - before).toBe(1)
  },
)
