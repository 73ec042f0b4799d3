/*
 * Shows the bell, the two badges and buttons for the older notification pages. When it mounts with
 * somebody signed in, an effect sets where a tapped push leads, starts push and loads the shops.
 */
import { useEffect } from 'react'
import { guardMapping } from '#app/guardMapping.ts'
import { notificationRoute } from '#data/chat/notifications/notificationRoute.ts'
import { FCMService } from '#data/chat/push/FCMService.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { MailIcon, WalletIcon } from '#kit/icons.ts'
import { open } from '#kit/stack/open.tsx'
import { useApp } from '#l10n/useApp.ts'
import {
  NotificationBadge,
  NotificationBellButton,
  notificationPreferencesScreen,
  notificationsCenterScreen,
  PendingApprovalBadge,
} from '#unopened/chat/notifications/screens.ts'

/** The older pages of notifications, with what was announced to whoever is signed in. */
export default function NotificationsGallery() {
  const app = useApp()
  useEffect(() => {
    // With nobody signed in, neither push nor the shops are started. The effect depends on the app
    // alone, so a later sign-in doesn't run it again by itself.
    if (!app.session.owner) return
    const push = app.get(FCMService)
    // Here the app has no places of its own.
    push.handlers.tap = (data) => location.assign(guardMapping(notificationRoute(data)))
    // Started only after the tap handler is set, so that no tap comes before it. A failed start is
    // ignored, since the page can be looked at without push.
    void push.start().catch(() => {})
    void app.get(ShopSelectionProvider).ensureLoaded()
  }, [app])
  return (
    <main data-look="older" style={{ display: 'grid', gap: 16, padding: 16 }}>
      <div style={{ display: 'flex', alignItems: 'center', gap: 32 }}>
        <NotificationBellButton />
        <NotificationBadge>
          <MailIcon width={28} />
        </NotificationBadge>
        <PendingApprovalBadge>
          <WalletIcon width={28} />
        </PendingApprovalBadge>
      </div>
      <CustomButton label="Notifications" testId="notifications-open" onTap={() => open(notificationsCenterScreen)} />
      <CustomButton
        label="Notification preferences"
        testId="notifications-preferences"
        onTap={() => open(notificationPreferencesScreen)}
      />
    </main>
  )
}
