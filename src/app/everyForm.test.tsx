/*
 * Opens the forms of the app one after another and checks that work left in them is either
 * reported as lost on closing or found again on reopening. `everyForm` loads the demo data once
 * and gives a function for each form, so the test can open the same form twice. Both runs go
 * through the shared `pageStack`: the test waits until the top page hands over its works, reads
 * them, and closes everything before the next opening. Failures are gathered by name and compared
 * once at the end.
 */
import { expect, test, vi } from 'vitest'
import { DailySales } from '#backend/sales/DailySales.ts'
import { showAddTip } from '#classic/features/money/tips/showAddTip.tsx'
import { shopFormScreen } from '#classic/features/people/shops/screens.ts'
import { requestCallbackScreen } from '#classic/features/people/support/screens.ts'
import { newTicketSheet } from '#classic/features/people/support/tickets/doors.ts'
import { showSetBalance } from '#classic/features/people/team/SetBalanceSheet.tsx'
import { showAddUser, showEditUser } from '#classic/features/people/team/userSheets.tsx'
import { purchaseByHandScreen } from '#classic/features/purchases/purchase-by-hand/screens.ts'
import { enterSlip } from '#classic/features/purchases/slip-entry/screens.ts'
import { markDamaged } from '#classic/features/reports/excise/codes/codeDialogs.tsx'
import { payFee } from '#classic/features/reports/excise/licences/payFee.tsx'
import { renewLicense } from '#classic/features/reports/excise/licences/renewLicense.tsx'
import { dailySalesEntryScreen, editSubmittedSale } from '#classic/features/sales/sales-entry/screens.ts'
import {
  brandSelectionScreen,
  customBrandScreen,
  editBrandVariantScreen,
} from '#classic/features/stock/brands/screens.ts'
import { stockTransferRequestScreen } from '#classic/features/stock/transfers/screens.ts'
import { askNewShortcut } from '#classic/kit/pick/askNewShortcut.tsx'
import { Load } from '#core/async/Load.ts'
import { FormDay } from '#core/pending/FormDay.ts'
import { settle, signIn, testApp } from '#core/testApp.ts'
import { SawaalAsliSeva } from '#data/desk/day-queries/SawaalAsliSeva.ts'
import { BankAccounts } from '#data/money/banks/BankAccounts.ts'
import { VendorProvider } from '#data/money/suppliers/VendorProvider.ts'
import { TipsState } from '#data/money/tips/TipsState.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { UserManagementProvider } from '#data/people/team/UserManagementProvider.ts'
import { BrandOnboardingService } from '#data/stock/brands/BrandOnboardingService.ts'
import { editModelOf } from '#data/stock/brands/BrandVariantEditModel.ts'
import { ExciseProvider } from '#data/stock/excise/ExciseProvider.ts'
import { ProductService } from '#data/stock/products/ProductService.ts'
import { ApiShortRecoveryClient } from '#data/stock/purchases/ShortRecoveryClient.ts'
import { privateGroupScreen } from '#features/chat/groups/screens.ts'
import { sawaalJawabScreen } from '#features/desk/day-queries/screens.ts'
import { bankEntryScreen, bankFormScreen } from '#features/money/banks/doors.ts'
import { cashRequestForm } from '#features/money/cash/doors.ts'
import { dayReportForm } from '#features/money/day-accounts/doors.ts'
import { jamaFormScreen } from '#features/money/deposits/doors.ts'
import { expenseSheet } from '#features/money/expenses/screens.ts'
import { addSupplierScreen, bhugtaanScreen } from '#features/money/suppliers/doors.ts'
import { addShopScreen } from '#features/people/shops/screens.ts'
import { addMemberScreen, memberSheet } from '#features/people/team/doors.ts'
import { receiveLater } from '#features/stock/short-receiving/receiveLater.tsx'
import { entered, findForgotten } from '#kit/findForgotten.ts'
import { open } from '#kit/stack/open.tsx'
import { pageStack } from '#kit/stack/PageStack.ts'
import { testView } from '#kit/testView.tsx'
import { addBankAccount } from '#unopened/purchases/vendors/AddBankAccount.tsx'
import { vendorFormScreen } from '#unopened/purchases/vendors/screens.ts'

/** Every form, opened with something of the demo shop. */
async function everyForm({ app, world }: Pick<ReturnType<typeof testApp>, 'app' | 'world'>) {
  // Every lookup below takes an entry that must exist in the demo data, hence the many `!`. If one
  // is missing, the whole test fails before any form opens.
  const shops = app.get(ShopSelectionProvider)
  const [banks, vendors, team] = [
    app.get(BankAccounts).list,
    app.get(VendorProvider).list,
    app.get(UserManagementProvider),
  ]
  // All four must be loaded before their lists are read in the next lines.
  await Promise.all([shops.ensureLoaded(), banks.load(), vendors.load(), team.loadTeam()])
  const [shop, account, vendor] = [shops.shops[0]!, banks.value![0]!, vendors.value![0]!]
  const member = team.users.find(({ role }) => role === 'executive')!
  const products = (await app.get(ProductService).getAll(shop.id))!.slice(0, 3)
  // The sale that is edited must be one with the status `pending`, so it is picked by status and
  // not by place.
  const sheet = world.get(DailySales).all.find(({ status }) => status === 'pending')!
  const { licenses } = app.get(ExciseProvider)
  await licenses.load()
  const license = licenses.value![0]!
  const { day } = new FormDay(app)
  const ofShop = { shopId: shop.id, shopName: shop.name }
  const deliveries = app.get(ApiShortRecoveryClient)
  // The first short invoice and the first of its lines belong together; `receiveLater` gets both.
  const [short] = (await deliveries.listShortInvoices(shop.id, 0))!.invoices
  const [line] = (await deliveries.getRecoveries(short!))!.lines
  // Loaded ahead and shared by both openings, so the screen for the shelf starts with its brands
  // there.
  const brands = new Load(app, () => app.get(BrandOnboardingService).getAvailableBrands(shop.id))
  await brands.load()
  const seva = app.get(SawaalAsliSeva)
  // The first day in the list gives the shop and date whose questions are fetched next. That shop
  // need not be the `shop` used elsewhere.
  const { shopId, date } = (await seva.dinSuchi())![0]!
  const asked = (await seva.dinLao(shopId, date))!
  const delivery = { shop, category: 'Whisky', day, products, stock: new Map() }
  // Nothing opens here. The values are functions, and a new form joins the test by getting an
  // entry of its own.
  return {
    expense: () => open(expenseSheet, ofShop),
    'bank account': () => open(bankFormScreen),
    'changed bank account': () => open(bankFormScreen, { account }),
    'bank entry': () => open(bankEntryScreen, { account, transactionType: 'deposit' }),
    'request for cash': () => open(cashRequestForm, ofShop),
    deposit: () => open(jamaFormScreen, ofShop),
    'day’s report': () => open(dayReportForm, { ...ofShop, role: 'salesman', day, existing: 'none' }),
    supplier: () => open(addSupplierScreen),
    'supplier, classic': () => open(vendorFormScreen, { vendor }),
    'supplier’s bank account': () => addBankAccount(vendor),
    payment: () => open(bhugtaanScreen, { vendor }),
    group: () => open(privateGroupScreen),
    'new member': () => open(addMemberScreen),
    'new member, classic': () => showAddUser(),
    member: () => open(memberSheet, { member }),
    'member, classic': () => showEditUser(member),
    'member’s balance': () => showSetBalance({ id: member.id, name: member.username }),
    'further shop': () => open(addShopScreen),
    'new shop, classic': () => open(shopFormScreen),
    'shop, classic': () => open(shopFormScreen, { shop }),
    'typed sale': () => open(dailySalesEntryScreen, {}),
    'sent sale': () => editSubmittedSale(app, [sheet.id]),
    'typed bill': () => enterSlip(app),
    delivery: () => open(purchaseByHandScreen, delivery),
    'read delivery': () => open(purchaseByHandScreen, { ...delivery, quantities: new Map([[products[0]!.id, 12]]) }),
    transfer: () => open(stockTransferRequestScreen),
    'late delivery': () => receiveLater(short!, line!),
    brand: () => open(customBrandScreen),
    'brands for the shelf': () =>
      open(brandSelectionScreen, { shopId: shop.id, brands, category: 'Whisky', range: '' }),
    'changed product': () => open(editBrandVariantScreen, { model: editModelOf(products[0]!), product: products[0]! }),
    'brand’s short name': () => askNewShortcut(app, { product: products[0]!, shop, known: [] }),
    // The state is made inside the function, so each opening gets a new one. What is there again
    // cannot come from the earlier object.
    tip: () => showAddTip(new TipsState(app, shop.id)),
    'licence’s fee': () => payFee(app, license),
    'renewed licence': () => renewLicense(app, license),
    'damaged codes': () => markDamaged(app),
    'answer to the desk': () =>
      open(sawaalJawabScreen, { seva, day: asked, keys: asked.questions.map(({ key }) => key) }),
    callback: () => open(requestCallbackScreen),
    ticket: () => open(newTicketSheet),
  }
}

test('whatever is changed in a form is asked about before it is lost, or there again when the form opens anew', async () => {
  const { platform, world } = testApp()
  // This `app` belongs to the view and shares its platform with the world made above. It is the
  // one that must be signed in, as the forms open in it.
  const { app, place } = testView(null, platform)
  await signIn({ app, world }, '9000000001')
  await app.get(AuthProvider).restoreSession()
  // Filled by name instead of failing at once, so one run tells of all the forms that are wrong.
  const wrong: Record<string, unknown> = {}
  for (const [name, show] of Object.entries(await everyForm({ app, world }))) {
    const opened = async () => {
      // The opener's promise is not awaited; the page's works tell when the form is ready.
      void show()
      // No page and a page without works both count as not ready, since undefined and 0 are falsy.
      const hasWork = () => pageStack.open.at(-1)?.works.length
      // A form that hands over no work within ten seconds ends the whole test with its name, as
      // the checks below would have nothing to ask.
      await vi.waitUntil(hasWork, 10_000).catch(() => Promise.reject(new Error(`${name} hands over no work`)))
      await settle()
      // Several dialogs may stand in the page, closed ones among them, so the last one that is
      // open is taken.
      return [...place.querySelectorAll('dialog')].findLast((dialog) => dialog.open)!
    }
    const form = await opened()
    // A filter of the list is no work.
    const forgotten = (await findForgotten(form)).filter((control) => !/-category-|-range-/.test(control))
    // Both are read before `closeAll`: afterwards the page is no longer on the stack and the form
    // may be gone.
    const [left, { works }] = [entered(form), pageStack.open.at(-1)!]
    // Asked while the page is still open, and of all its works, as a page may have more than one.
    const losses = await Promise.all(works.map((work) => work.isLost()))
    pageStack.closeAll()
    // Noted even if the form turns out to ask before closing: a forgotten control is a failure in
    // either case.
    if (forgotten.length > 0) wrong[name] = forgotten
    // One work that would be lost is enough; such a form need not bring its contents back.
    if (losses.includes(true)) continue
    const again = await opened()
    // What was kept may come in late, so the form is read again for up to three seconds. A timeout
    // becomes false instead of an error, and the loop goes on to the next form.
    const isThere = await vi.waitUntil(() => entered(again) === left, 3000).catch(() => false)
    // Keeps both contents, so the failure shows what was entered and what came back.
    if (!isThere) wrong[name] = { left, again: entered(again) }
    // The next form must start with an empty stack, or `at(-1)` could find this page's works and
    // take them for its own.
    pageStack.closeAll()
  }
  expect(wrong).toEqual({})
})
