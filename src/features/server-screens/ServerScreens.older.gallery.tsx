import { observer } from 'mobx-react-lite'
import { useEffect } from 'react'
import { AppConfigService } from '#core/config/AppConfigService.ts'
import { ShopDoors } from '#kit/pick/ShopDoors.tsx'
import { open } from '#kit/stack/open.tsx'
import { useApp } from '#l10n/useApp.ts'
import { serverNavigation, serverScreen } from './doors.ts'

const PAGES = ['home', 'pieces', 'reports', 'sales_pending', 'shop_form', 'settings', 'profile', 'odd', 'unknown']

/** The tabs and pages that the server describes, for whoever is signed in. */
export default observer(function ServerScreensGallery() {
  const app = useApp()
  useEffect(() => {
    // The app itself follows it from its start.
    if (app.session.owner) app.get(AppConfigService).follow()
  }, [app])
  const pages = PAGES.map(
    (screenId) => [`Page "${screenId}"`, screenId, () => open(serverScreen, { screenId })] as const,
  )
  return <ShopDoors testId="server" doors={[['All tabs', 'tabs', () => open(serverNavigation)], ...pages]} />
})
