/*
 * Draws three buttons that open the older screens for shops, team members and tips, each from its
 * own screen definition. For a session with an owner it also has the shops loaded when it appears,
 * so the screens opened from here can find them.
 */
import { useEffect } from 'react'
import { tipsScreen } from '#classic/features/money/tips/screens.ts'
import { shopsScreen } from '#classic/features/people/shops/screens.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { open } from '#kit/stack/open.tsx'
import { useApp } from '#l10n/useApp.ts'
import { userManagementScreen } from './screens.ts'

/** The firm's shops, its people, and what customers have given them. */
export default function ShopsAndStaffGallery() {
  const app = useApp()
  const { ensureLoaded } = app.get(ShopSelectionProvider)
  useEffect(() => {
    // Without an owner in the session nothing is asked of the server. The loading isn't awaited,
    // so the buttons can be tapped at once.
    if (app.session.owner) void ensureLoaded()
  }, [app, ensureLoaded])
  return (
    <main data-look="older" style={{ display: 'grid', gap: 12, padding: 16 }}>
      <CustomButton label="Shops" testId="open-shops" onTap={() => open(shopsScreen)} />
      <CustomButton label="User Management" testId="open-users" onTap={() => open(userManagementScreen)} />
      <CustomButton label="Tips Management" testId="open-tips" onTap={() => open(tipsScreen)} />
    </main>
  )
}
