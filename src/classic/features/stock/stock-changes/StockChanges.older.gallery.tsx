/*
 * Puts up a list of doors to the screens for stock, transfers, update requests and price requests,
 * and to the adjustment tab. Two doors gather something first: one waits for a product to be
 * picked and then shows the tab in a sheet, the other looks up a pending transfer for the
 * approvals screen to focus on. The others open their screen directly.
 */
import { useState } from 'react'
import { enterSlip } from '#classic/features/purchases/slip-entry/screens.ts'
import { stockScreen } from '#classic/features/stock/stock-value/screens.ts'
import { stockTransferApprovalsScreen, stockTransferRequestScreen } from '#classic/features/stock/transfers/screens.ts'
import { type ProductPick, pickLoadedProduct } from '#classic/kit/pick/pickLoadedProduct.tsx'
import { showSheet } from '#classic/kit/stack/showSheet.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { ProductProvider } from '#data/stock/products/ProductProvider.ts'
import { StockTransferService } from '#data/stock/transfers/StockTransferService.ts'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { open } from '#kit/stack/open.tsx'
import { useApp } from '#l10n/useApp.ts'
import { ShopDoors } from '#unopened/kit/pick/ShopDoors.tsx'
import { transferScreen } from '#unopened/stock/transfers/screens.ts'
import { AdjustStockTab, productChangeApprovalScreen, stockUpdateApprovalsScreen } from './screens.ts'

/** How bottles and prices change, on the real shops of whoever is signed in. */
export default function StockChangesGallery() {
  const app = useApp()
  const shops = app.get(ShopSelectionProvider)
  const [products] = useState(() => app.get(ProductProvider))
  const adjust = async () => {
    // Not awaited, so the picker opens at once, on the same provider that is being filled. Picking
    // nothing ends it there.
    void products.loadProducts({ shopId: shops.selectedShop?.id, limit: 4000 })
    const picked = await pickLoadedProduct({ products, without: new Set() })
    if (picked) await showAdjustment(picked)
  }
  // Without a pending transfer the id is undefined, and the approvals screen opens with no focus.
  const focus = async () => {
    const { data = [] } = await app.get(StockTransferService).getTransfers(shops.selectedShop?.id, 'pending')
    await open(stockTransferApprovalsScreen, { focus: data[0]?.id })
  }
  // Label, short name and action of each door; as const keeps them as tuples instead of loose
  // arrays.
  const doors = [
    ['Stock transfer', 'transfer', () => open(transferScreen)],
    ['Ask for a transfer', 'request', () => open(stockTransferRequestScreen)],
    ['Stock Transfers', 'approvals', () => open(stockTransferApprovalsScreen)],
    ['The newest of them', 'focus', focus],
    ['स्टॉक', 'stock', () => open(stockScreen, { onPurchase: () => enterSlip(app) })],
    ['Adjust Stock', 'adjust', adjust],
    ['Stock Update Requests', 'updates', () => open(stockUpdateApprovalsScreen)],
    ['Pending Product Changes', 'prices', () => open(productChangeApprovalScreen)],
  ] as const
  return <ShopDoors doors={doors} testId="changes" />
}

/**
 * The tab knows nothing of the sheet around it: its onDone is what closes the sheet after a save.
 */
const showAdjustment = ({ productId: id, name, available }: ProductPick) =>
  showSheet((close) => (
    <>
      <SheetHead title={name} />
      <AdjustStockTab product={{ id, name }} current={available} onDone={() => close()} />
    </>
  ))
