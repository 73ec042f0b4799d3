/*
 * Shows three buttons: one to select a shop, and one each to open the physical audit and the audit
 * history. The two screens are opened without any input, so the shop isn't handed to them here.
 * The choice goes into the shared ShopSelectionProvider, whose selected shop also labels the first
 * button.
 */
import { observer } from 'mobx-react-lite'
import { useEffect } from 'react'
import { ShopSelectionProvider } from '#data/shops/ShopSelectionProvider.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { showShopPicker } from '#kit/pick/showShopPicker.tsx'
import { open } from '#kit/stack/open.tsx'
import { useApp } from '#l10n/useApp.ts'
import { auditHistoryScreen, physicalAuditScreen } from './screens.ts'

/** Counting a shop's cash and bottles, in the shop that is selected. */
export default observer(function AuditsGallery() {
  const app = useApp()
  // The methods are taken off the provider and called on their own, so they must work without it
  // as their `this`.
  const { shops, selectedShop, selectShop, ensureLoaded } = app.get(ShopSelectionProvider)
  useEffect(() => {
    if (app.session.owner) void ensureLoaded()
  }, [app, ensureLoaded])
  // Closing the picker without a shop keeps the earlier selection.
  const choose = async () => {
    const shop = await showShopPicker({ shops, currentId: selectedShop?.id })
    if (shop) selectShop(shop)
  }
  return (
    <main data-look="older" style={{ display: 'grid', gap: 12, padding: 16 }}>
      <CustomButton label={selectedShop?.name ?? 'Shop'} testId="audits-shop" onTap={choose} />
      <CustomButton label="Physical Audit" testId="audits-open" onTap={() => open(physicalAuditScreen)} />
      <CustomButton label="Audit History" testId="audits-history" onTap={() => open(auditHistoryScreen)} />
    </main>
  )
})
