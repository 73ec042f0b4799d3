/*
 * A page of buttons that open the sales entry screens by hand, with different input. Some open a
 * screen directly. Others first ask the server or the shop selection for what the screen needs,
 * and show a short message when there is nothing to open it with.
 */
import { expenseHeadingsScreen } from '#classic/features/money/expenses/screens.ts'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import type { App } from '#core/App.ts'
import { FormDay } from '#core/pending/FormDay.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { pendingSales } from '#data/sales/sales/dailySalesCalls.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { open } from '#kit/stack/open.tsx'
import { useApp } from '#l10n/useApp.ts'
import { saleEntryScreen } from '#unopened/sales/size-entry/screens.ts'
import { dailySalesEntryScreen, editSubmittedSale, salesEntrySetupScreen } from './screens.ts'

/** The sheet that has waited longest: in the demo shops that of Station Road, which is paid in three ways. */
async function correct(app: App) {
  // An answer without data counts as an empty list and ends in the same message as no sheets.
  const { data: waiting = [] } = await pendingSales(app.get(ApiClient))
  // Credit goes before place in the list: with credits of 0, 500 and 200 the second sheet is
  // taken. Without any credit it is the first one.
  const wanted = waiting.find(({ totalCredit }) => totalCredit > 0) ?? waiting[0]
  if (wanted) await editSubmittedSale(app, [wanted.id])
  else SnackbarHelper.showInfo('No sheet waits')
}

/** Yesterday's, in the shop that is chosen. */
async function enterBySize(app: App) {
  const shops = app.get(ShopSelectionProvider)
  // Has to be awaited before the next line, which reads the chosen shop once and wouldn't notice
  // one that arrives later.
  await shops.ensureLoaded()
  const { selectedShop: shop } = shops
  if (!shop) return SnackbarHelper.showError('Pehle dukaan chunein')
  await open(saleEntryScreen, { shopId: shop.id, shopName: shop.name, day: new FormDay(app, { daysBack: 1 }).day })
}

export default function SalesByHandGallery() {
  const app = useApp()
  // Empty input leaves kind and range open, so the entry form picks them from the stock; the
  // whisky button sets both.
  return (
    <main data-look="older" style={{ display: 'grid', gap: 12, padding: 16 }}>
      <CustomButton label="Set-up" testId="gallery-sale-setup" onTap={() => open(salesEntrySetupScreen, {})} />
      <CustomButton label="Enter a sale" testId="gallery-sale" onTap={() => open(dailySalesEntryScreen, {})} />
      <CustomButton
        label="Whisky, 750ml (Full)"
        testId="gallery-sale-whisky"
        onTap={() => open(dailySalesEntryScreen, { kind: 'English', range: '750ml (Full)' })}
      />
      <CustomButton label="Enter by size" testId="gallery-sale-sizes" onTap={() => enterBySize(app)} />
      <CustomButton label="Expense headers" testId="gallery-headings" onTap={() => open(expenseHeadingsScreen)} />
      <CustomButton label="Correct a waiting sheet" testId="gallery-sale-edit" onTap={() => correct(app)} />
    </main>
  )
}
