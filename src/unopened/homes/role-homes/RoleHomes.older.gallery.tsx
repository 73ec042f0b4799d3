import { observer } from 'mobx-react-lite'
import { useEffect } from 'react'
import { AppConfigService } from '#core/config/AppConfigService.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { open } from '#kit/stack/open.tsx'
import { useApp } from '#l10n/useApp.ts'
import { DashboardProvider } from '#unopened/homes/dashboard/DashboardProvider.ts'
import { mainNavigationScreen } from './screens.ts'

/** The home and the tabs of whoever is signed in. */
export default observer(function RoleHomesGallery() {
  const app = useApp()
  const { ensureLoaded } = app.get(ShopSelectionProvider)
  const dashboard = app.get(DashboardProvider)
  useEffect(() => {
    if (!app.session.owner) return
    void ensureLoaded()
    // The cash slip and the shortcuts come with it. The app itself has it from its start.
    app.get(AppConfigService).follow()
  }, [app, ensureLoaded])
  return (
    <main data-look="older" style={{ display: 'grid', gap: 12, padding: 16 }}>
      <CustomButton label="Home" testId="role-home" onTap={() => open(mainNavigationScreen)} />
      <CustomButton
        label={`Shared dashboard: ${dashboard.filter}`}
        testId="role-home-month"
        onTap={() => dashboard.setDateFilter('last_30_days')}
      />
    </main>
  )
})
