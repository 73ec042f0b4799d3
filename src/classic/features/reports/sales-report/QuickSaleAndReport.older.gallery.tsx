/*
 * Puts three buttons on a plain page to open the quick sale, the sales report and the sales sheet
 * in the older look. The report and the sheet open without input, but the quick sale needs a shop,
 * which sell finds first.
 */
import { quickSaleOCRScreen } from '#classic/features/sales/quick-sale/screens.ts'
import type { App } from '#core/App.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { open } from '#kit/stack/open.tsx'
import { useApp } from '#l10n/useApp.ts'
import { salesOptionsSheet } from '#unopened/reports/sales-report/screens.ts'
import { dailySalesScreen } from './screens.ts'

/**
 * The shops must be loaded before they are read. Without a selected shop the first one is taken;
 * with no shops at all nothing opens.
 */
async function sell(app: App) {
  const shops = app.get(ShopSelectionProvider)
  await shops.ensureLoaded()
  const shop = shops.selectedShop ?? shops.shops[0]
  if (shop) await open(quickSaleOCRScreen, { shopId: shop.id })
}

export default function QuickSaleAndReportGallery() {
  const app = useApp()
  return (
    <main data-look="older" style={{ display: 'grid', gap: 12, padding: 16 }}>
      <CustomButton label="Quick sale" testId="gallery-quick-sale" onTap={() => sell(app)} />
      <CustomButton label="Sales report" testId="gallery-sales-report" onTap={() => open(dailySalesScreen)} />
      <CustomButton label="Sales sheet" testId="gallery-sales-sheet" onTap={() => open(salesOptionsSheet)} />
    </main>
  )
}
