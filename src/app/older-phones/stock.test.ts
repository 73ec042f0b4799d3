/*
 * Each entry of the table below pairs one record that an older version of the app has left on a
 * phone with the way its form is opened again, what has to stand in it, and how it is sent.
 * `olderPhones` puts the record on a test phone, calls `open`, compares the form with `shows`, and
 * where there is a `booked` also calls `send` and counts again. The helpers above the table open
 * forms that several entries share; the counters read the backend's `World`, never the form. An
 * entry without `booked` is only looked at, not sent.
 */
import { vi } from 'vitest'
import { Purchases } from '#backend/purchases/Purchases.ts'
import { Shops } from '#backend/shops/Shops.ts'
import { DeskRecords } from '#backend/stock/DeskRecords.ts'
import { Shelves } from '#backend/stock/Shelves.ts'
import type { World } from '#backend/World.ts'
import { QuantityState } from '#classic/features/purchases/purchase-by-hand/QuantityState.ts'
import { SlipState } from '#classic/features/purchases/slip-entry/SlipState.ts'
import { Booking } from '#classic/features/purchases/smart-purchase/booking/Booking.ts'
import { PurchaseEntryState } from '#classic/features/purchases/smart-purchase/PurchaseEntryState.ts'
import { PurchaseReview } from '#classic/features/purchases/smart-purchase/review/PurchaseReview.ts'
import { SelectionState } from '#classic/features/stock/brands/onboarding/SelectionState.ts'
import { CustomBrandState } from '#classic/features/stock/brands/product/CustomBrandState.ts'
import { StockSetupState } from '#classic/features/stock/stock-setup/StockSetupState.ts'
import { TransferState } from '#classic/features/stock/transfers/TransferState.ts'
import { Load } from '#core/async/Load.ts'
import { answerWritten } from '#core/pending/answerWritten.ts'
import type { BookingDay } from '#core/pending/FormDay.ts'
import { BrandImport, downloadBrandTemplate } from '#data/stock/brands/BrandImport.ts'
import { BrandOnboardingService } from '#data/stock/brands/BrandOnboardingService.ts'
import { ProductProvider } from '#data/stock/products/ProductProvider.ts'
import { ApiShortRecoveryClient } from '#data/stock/purchases/ShortRecoveryClient.ts'
import { RegisterDaud } from '#data/stock/register/RegisterDaud.ts'
import { RegisterUpload } from '#data/stock/register/RegisterUpload.ts'
import { StockAdjustment } from '#data/stock/stock-changes/StockAdjustment.ts'
import { StockScanStore } from '#data/stock/stock-scans/StockScanStore.ts'
import { sheetOf } from '#data/stock/stock-scans/scanRecords.ts'
import { StockSetupDraftService } from '#data/stock/stock-setup/StockSetupDraftService.ts'
import { ReceiveState } from '#features/stock/short-receiving/ReceiveState.ts'
import records from './stock.jsonl?raw'
import { kind, LOST, type OlderPhone, olderPhones, timesIn } from './testOlderPhone.ts'

const yes = async () => true
/**
 * The counters may start at any number, because the test takes the count before sending and
 * compares the difference. What matters is that one booking raises the result by 1, so those that
 * count bottles divide by the size of one booking.
 */
const purchases = (world: World) => world.get(Purchases).all.length
const filed = (world: World) => world.get(DeskRecords).all.length
const shopAt = (world: World, at: number) => world.get(Shops).all[at]!
/**
 * Without `at` it is the first shop's shelf. The register and brand file entries work on the shop
 * at index 6, and must pass the same index when they send and when they count.
 */
const shelfOf = (world: World, at = 0) => world.get(Shelves).of(shopAt(world, at).id)

const openTransfer = async ({ app, world }: OlderPhone) => {
  const state = new TransferState(app)
  state.sendFrom(shopAt(world, 0))
  // The stored entry comes back asynchronously. A form compared before `ready` has settled could
  // still be empty, so the other openers that have an `entry` wait for it too.
  await state.entry.ready
  return state
}
/**
 * Only the names written here are compared, so further fields of the form don't matter. An array
 * is stricter: a second line in the transfer would have no counterpart here, and the comparison
 * would fail.
 */
const TRANSFER = { lines: [{ quantity: 3 }], notes: 'For the weekend', to: { name: 'Balaji Wines Station Road' } }

const openSlip = async ({ app, shopId }: OlderPhone) => {
  const state = new SlipState(app, { shopId, shopName: '' })
  await state.entry.ready
  return state
}
const SLIP = { invoiceNo: 'D-9', footer: 12_000, vendor: { name: 'Deccan Beverages' }, lines: [{ bottles: 12 }] }

/**
 * The category is chosen by the caller: the typed delivery is opened under English, the sent one
 * under Beer. Both use the same fixed day.
 */
const openDelivery = async ({ app, world }: OlderPhone, category = 'English') => {
  const shop = shopAt(world, 0)
  const list = new ProductProvider(app)
  await list.loadProducts({ shopId: shop.id, limit: 4000, purchasePriority: true })
  const { products, stock = new Map() } = list
  const state = new QuantityState(app, { shop, category, day: '2026-01-14' as BookingDay, products, stock })
  await state.entry.ready
  await state.findMissing()
  // Both are handed back because the lock is read on `state`, while the lines, the bill and
  // `submit` belong to the summary. The summary is made last, after the entry is back and
  // `findMissing` has finished.
  return { state, summary: state.toSummary() }
}
/**
 * `{ length: 1 }` is an object and not an array, so only the number of photos is compared and not
 * what is in them.
 */
const DELIVERY = { items: [{ quantity: 12 }], bill: { length: 1 }, vendor: { name: 'Deccan Beverages' }, number: 'D-9' }

const openBill = async ({ app }: OlderPhone) => {
  const state = new PurchaseEntryState(app, {
    category: 'Whisky',
    day: '2026-01-05' as BookingDay,
    products: [],
    stock: new Map(),
  })
  state.start()
  // The entry may come back in two ways: as a draft that still has to be resumed, or straight in
  // the review. If neither happens, `waitUntil` gives up and the test fails here instead of at the
  // comparison.
  await vi.waitUntil(() => state.drafts.length > 0 || state.phase === 'review')
  if (state.drafts[0]) await state.resume(state.drafts[0])
  return state
}

const sendBill = (state: PurchaseEntryState, { app }: OlderPhone) => {
  const review = new PurchaseReview(app, state)
  review.start()
  const nothing = async () => undefined
  // Asked whether an entry that is already in the books is this one, he says no. The bill must
  // therefore be booked once without the help of that answer.
  answerWritten(app, false)
  // Nobody is there to tap: questions are answered with yes, and whatever only shows something
  // returns at once, so `submit` can run to its end.
  const screens = {
    ...{ askGate: yes, askPhotos: yes, showBlocked: nothing, edit: nothing, showInkaar: nothing },
    ...{ tellSkipped: nothing, showHistory: nothing, enterByHand: nothing },
  }
  return new Booking({ app, state, review, screens, close: () => {} }).submit()
}

const openSetup = async ({ app, world, clock }: OlderPhone) => {
  const state = new StockSetupState(app, shopAt(world, 0), {})
  state.start()
  await state.bringBackPhotos()
  const [job, draft] = [await state.job.left(), await app.get(StockSetupDraftService).latestDraftFor(state.shop.id)]
  // A draft goes before a job that is left. It brings its own snapshot, and is given the shape of
  // a job, with no paths. With neither of them nothing is taken up, and `review` stays undefined,
  // as it must for stock that is only photographed.
  const read = draft ? { id: draft.jobId, choices: state.choices, paths: [] } : job
  // It is started but not awaited yet: the test's clock stands still until it is moved, so
  // awaiting first could wait for ever on a delay. The same order, start, move, await, is kept
  // wherever a sending below needs time to pass.
  const reading = read && state.takeUp(read, draft?.snapshot)
  await clock.move(10_000)
  await reading
  return state
}

const openBrand = async ({ app }: OlderPhone) => {
  const state = new CustomBrandState(app)
  await state.entry.ready
  return state
}

// The keys must be the `kind` values of stock.jsonl in the same order, since `olderPhones`
// compares the two lists. A new entry needs its record at the same place in that file.
olderPhones(records, {
  'correction of a shelf': kind({
    open: async ({ app, world, shopId }) => {
      const state = new StockAdjustment(app, { shopId, productId: shelfOf(world)[0]!.product.id })
      await state.entry.ready
      return state
    },
    shows: { quantity: 6, type: 'add', reason: 'Found', entry: { saving: { locked: true } } },
    tells: { entry: LOST },
    send: (state) => state.save(),
    // The form adds 6 bottles, so one booking raises this by 1 and a double one by 2. It has to be
    // the same first shelf item that `open` has chosen.
    booked: (world) => shelfOf(world)[0]!.bottles / 6,
  }),
  'transfer typed': kind({ open: openTransfer, shows: { ...TRANSFER, entry: { saving: { locked: false } } } }),
  'transfer sent': kind({
    open: openTransfer,
    shows: { ...TRANSFER, entry: { saving: { locked: true } } },
    tells: { entry: LOST },
    send: (state) => state.send(),
    booked: timesIn('For the weekend'),
  }),
  'late delivery': kind({
    open: async ({ app, shopId }) => {
      const client = app.get(ApiShortRecoveryClient)
      const [invoice] = (await client.listShortInvoices(shopId, 0))!.invoices
      const [line] = (await client.getRecoveries(invoice!))!.lines
      const state = new ReceiveState(app, invoice!, line!)
      await state.entry.ready
      return state
    },
    shows: { quantity: '2', reference: 'GP 7', locked: true },
    tells: { entry: LOST },
    send: (state) => state.save(),
    // Goods that arrive late are counted in `late`, not in `all`, which `purchases` reads.
    booked: (world) => world.get(Purchases).late.length,
  }),
  'bill typed': kind({ open: openSlip, shows: { ...SLIP, saving: { locked: false } } }),
  'bill sent': kind({
    open: openSlip,
    shows: { ...SLIP, saving: { locked: true } },
    // With `hasNoId` the run in which the first try arrives after this one is left out; the other
    // two are still made.
    send: (state) => state.save(),
    booked: purchases,
    hasNoId: true,
  }),
  'delivery typed': kind({ open: openDelivery, shows: { summary: DELIVERY, state: { isLocked: false } } }),
  'delivery sent': kind({
    // It comes first, whichever kind is counted next.
    open: (phone) => openDelivery(phone, 'Beer'),
    shows: { summary: DELIVERY, state: { isLocked: true } },
    send: ({ summary }) => summary.submit(),
    booked: purchases,
    hasNoId: true,
  }),
  'bill photographed': kind({ open: openBill, shows: { phase: 'upload', bills: { length: 1 }, isLocked: false } }),
  'read bill sent': kind({
    open: openBill,
    shows: { phase: 'review', bills: { length: 1 }, result: { items: { length: 2 } }, isLocked: true },
    send: sendBill,
    booked: purchases,
  }),
  'opening stock photographed': kind({ open: openSetup, shows: { photos: { length: 1 }, review: undefined } }),
  'opening stock being read': kind({
    open: openSetup,
    shows: { photos: { length: 1 }, choices: { size: '750ml (Full)' }, review: { rows: { length: 3 } } },
  }),
  'opening stock reviewed': kind({ open: openSetup, shows: { review: { note: 'Cellar', isLocked: false } } }),
  'opening stock sent': kind({
    open: openSetup,
    shows: { review: { isLocked: true } },
    send: async ({ review }, { clock }) => {
      const saving = review!.entry.save()
      await clock.move(10_000)
      await saving
    },
    // One setup leaves two items with 21 and 15 bottles, so two matches count as 1. If only one of
    // them were saved it would be 0.5, and if both were added twice, 42 and 30 would match
    // nothing.
    booked: (world) => shelfOf(world).filter(({ bottles }) => bottles === 21 || bottles === 15).length / 2,
  }),
  'register of a shelf scanned': kind({
    open: async ({ app, world }) => {
      const store = app.get(StockScanStore)
      await store.open()
      return sheetOf(store.setupFor(shopAt(world, 6).id), '750')
    },
    shows: { pages: { length: 1 } },
  }),
  'stock register chosen': kind({
    open: async ({ app, world }) => {
      const upload = new RegisterUpload(app, { shopId: shopAt(world, 6).id })
      await upload.load()
      return upload
    },
    shows: { picked: { beer: { length: 1 } } },
  }),
  'stock register being read': kind({
    open: async ({ app, world }) => (await app.get(RegisterDaud).statusFor(shopAt(world, 6).id))!,
    shows: { jobs: [{ vargh: 'beer', bhejDiya: false, gira: false }] },
  }),
  'stock register sent': kind({
    open: async ({ app, world }) => (await app.get(RegisterDaud).statusFor(shopAt(world, 6).id))!,
    shows: { jobs: [{ vargh: 'beer', bhejDiya: false, gira: false, panktiyan: { length: 2 } }] },
    // The form is only a status that was read once, so the sending goes through the service.
    send: async (_, { app, world, clock }) => {
      await app.get(RegisterDaud).resumeAll(true)
      // Each turn moves the clock by three seconds and reads the status anew. A status that is
      // missing for a moment only means another turn.
      await vi.waitUntil(async () => {
        await clock.move(3000)
        return (await app.get(RegisterDaud).statusFor(shopAt(world, 6).id))?.jobs[0]?.bhejDiya
      })
    },
    booked: filed,
  }),
  'scanned register sent': kind({
    open: async ({ app }) => {
      const store = app.get(StockScanStore)
      await store.open()
      return store
    },
    shows: { unsentSetups: [{ submit: { status: 'timeout' }, sentAll: false }] },
    send: async (store, { world, clock }) => {
      const sending = store.submit(shopAt(world, 6).id, false, () => {})
      await clock.move(10_000)
      await sending
    },
    booked: filed,
  }),
  'brands from a file sent': kind({
    open: async ({ app }) => ({ upload: new BrandImport(app), file: (await downloadBrandTemplate(app)).data! }),
    // By its size it is known to be the same.
    shows: { file: { size: 3069 } },
    send: ({ upload, file }, { world }) => upload.upload(file, shopAt(world, 6)),
    // One upload brings 84 bottles over the whole shelf. Half of them would give 0.5, so a file
    // that is booked in part fails as well.
    booked: (world) => shelfOf(world, 6).reduce((sum, { bottles }) => sum + bottles, 0) / 84,
    hasNoId: true,
  }),
  'new brand': kind({ open: openBrand, shows: { name: 'Sahyadri', variants: [{ size: '750ML', price: '520' }] } }),
  'brands for the shelf': kind({
    open: async ({ app, shopId }) => {
      const brands = new Load(app, () => app.get(BrandOnboardingService).getAvailableBrands(shopId))
      await brands.load()
      const state = new SelectionState(app, { shopId, brands, category: 'Whisky', range: '750ml (Full)' })
      await state.entry.ready
      // The test reads properties by name and can't call a method with an argument, so `openingOf`
      // is asked here and its answer handed over as a plain value.
      return { chosen: state.chosenCount, opening: state.openingOf(state.available[0]!.variant.id) }
    },
    shows: { chosen: 1, opening: '24' },
  }),
})
