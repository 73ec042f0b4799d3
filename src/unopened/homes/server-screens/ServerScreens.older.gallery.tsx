import { observer } from 'mobx-react-lite'
import { useEffect } from 'react'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import type { App } from '#core/App.ts'
import { AppConfigService } from '#core/config/AppConfigService.ts'
import { open } from '#kit/stack/open.tsx'
import { useApp } from '#l10n/useApp.ts'
import { ShopDoors } from '#unopened/kit/pick/ShopDoors.tsx'
import { serverNavigation, serverScreen } from './doors.ts'

const PAGES = ['home', 'pieces', 'reports', 'sales_pending', 'shop_form', 'settings', 'profile', 'odd', 'unknown']

/** The demo's server describes pages only when it is told to: the app itself needs none. */
async function describePages(app: App) {
  const body = JSON.stringify({ signed: true })
  try {
    await app.platform.fetch(new Request('/standin/screens', { method: 'POST', body }))
    await app.get(AppConfigService).fetch('pull')
  } catch {
    SnackbarHelper.showError('The demo’s server could not be reached')
  }
}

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
  return (
    <ShopDoors
      testId="server"
      doors={[
        ['Let the demo describe its pages', 'describe', () => describePages(app)],
        ['All tabs', 'tabs', () => open(serverNavigation)],
        ...pages,
      ]}
    />
  )
})
