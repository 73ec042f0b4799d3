/*
 * A page of buttons that opens the screens and sheets through which stock and prices change, for
 * trying them by hand. The first button chooses the shop; its name then becomes the label, and the
 * adjustment and the focused transfer use that shop. The other buttons open their screens without
 * handing the shop over.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { ProductProvider } from '#data/products/ProductProvider.ts'
import { ShopSelectionProvider } from '#data/shops/ShopSelectionProvider.ts'
import { StockTransferService } from '#data/transfers/StockTransferService.ts'
import { enterSlip } from '#features/slip-entry/screens.ts'
import { stockScreen } from '#features/stock-value/screens.ts'
import {
  stockTransferApprovalsScreen,
  stockTransferRequestScreen,
  transferScreen,
} from '#features/transfers/screens.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { type ProductPick, pickLoadedProduct } from '#kit/pick/pickLoadedProduct.tsx'
import { showShopPicker } from '#kit/pick/showShopPicker.tsx'
import { open } from '#kit/stack/open.tsx'
import { showSheet } from '#kit/stack/showSheet.ts'
import { useApp } from '#l10n/useApp.ts'
import { AdjustStockTab, productChangeApprovalScreen, stockUpdateApprovalsScreen } from './screens.ts'

/** How bottles and prices change, on the real shops of whoever is signed in. */
export default observer(function StockChangesGallery() {
  const app = useApp()
  // `selectShop` and `ensureLoaded` are called without their provider in front, so they have to
  // stay bound to it.
  const { shops, selectedShop, selectShop, ensureLoaded } = app.get(ShopSelectionProvider)
  const [products] = useState(() => app.get(ProductProvider))
  useEffect(() => {
    // Shops are loaded only when an owner is signed in.
    if (app.session.owner) void ensureLoaded()
  }, [app, ensureLoaded])
  const choose = async () => {
    const shop = await showShopPicker({ shops, currentId: selectedShop?.id })
    // Closing the picker without a choice keeps the shop that was selected.
    if (shop) selectShop(shop)
  }
  const adjust = async () => {
    // Not awaited: the picker gets the provider itself and opens while the products are still on
    // their way.
    void products.loadProducts({ shopId: selectedShop?.id, limit: 4000 })
    const picked = await pickLoadedProduct({ products, without: new Set() })
    if (picked) await showAdjustment(picked)
  }
  const focus = async () => {
    // An answer without data counts as an empty list, so `focus` becomes undefined and the screen
    // opens all the same. Otherwise the first pending transfer is taken, in the order the service
    // gives.
    const { data = [] } = await app.get(StockTransferService).getTransfers(selectedShop?.id, 'pending')
    await open(stockTransferApprovalsScreen, { focus: data[0]?.id })
  }
  // `as const` keeps each entry a triple of label, id and action. Without it the three types would
  // blur into one union and `onTap` would no longer fit the button.
  const doors = [
    [selectedShop?.name ?? 'Shop', 'shop', choose],
    ['Stock transfer', 'transfer', () => open(transferScreen)],
    ['Ask for a transfer', 'request', () => open(stockTransferRequestScreen)],
    ['Stock Transfers', 'approvals', () => open(stockTransferApprovalsScreen)],
    ['The newest of them', 'focus', focus],
    ['स्टॉक', 'stock', () => open(stockScreen, { onPurchase: () => enterSlip(app) })],
    ['Adjust Stock', 'adjust', adjust],
    ['Stock Update Requests', 'updates', () => open(stockUpdateApprovalsScreen)],
    ['Pending Product Changes', 'prices', () => open(productChangeApprovalScreen)],
  ] as const
  return (
    <main data-look="older" style={{ display: 'grid', gap: 12, padding: 16 }}>
      {doors.map(([label, id, onTap]) => (
        <CustomButton key={id} label={label} testId={`changes-${id}`} onTap={onTap} />
      ))}
    </main>
  )
})

/**
 * Shows the adjustment for one picked product, starting from the stock the picker knew. The sheet
 * closes when the tab reports that it is done.
 */
const showAdjustment = ({ productId: id, name, available }: ProductPick) =>
  showSheet(
    (close) => (
      <>
        <SheetHead title={name} />
        <AdjustStockTab product={{ id, name }} current={available} onDone={() => close()} />
      </>
    ),
    { look: 'older' },
  )
