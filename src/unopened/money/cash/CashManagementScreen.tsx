/*
 * Shows the cash dashboard of the selected shop, or a notice while none is selected; mounting asks
 * the provider to load through ensureLoaded.
 */
import { observer } from 'mobx-react-lite'
import { useEffect } from 'react'
import { Page } from '#classic/kit/layout/Page.tsx'
import { StateView } from '#classic/kit/layout/StateView.tsx'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { ShopIcon } from '#kit/icons.ts'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { useApp } from '#l10n/useApp.ts'
import CashDashboard from './CashDashboardScreen.tsx'

/** Cash lies in one shop. Another one is another dashboard. */
export default observer(function CashManagement({ close }: ScreenProps<object>) {
  const app = useApp()
  const { selectedShop, ensureLoaded } = app.get(ShopSelectionProvider)
  useEffect(() => void ensureLoaded(), [ensureLoaded])
  // `||` also replaces an empty role, so the dashboard starts as 'salesman' even before the user
  // is known.
  const role = app.get(AuthProvider).user?.role || 'salesman'
  // The key makes React build a new dashboard for another shop, so no local state of the former
  // one is carried over.
  if (selectedShop) return <CashDashboard key={selectedShop.id} shopId={selectedShop.id} role={role} close={close} />
  return (
    <Page title="Cash Management" onBack={close}>
      <StateView icon={<ShopIcon width={64} />} text="Please select a shop to view cash management" />
    </Page>
  )
})
