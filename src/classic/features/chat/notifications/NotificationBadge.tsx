import { observer } from 'mobx-react-lite'
import { type ReactNode, useEffect } from 'react'
import { NotificationState } from '#classic/data/chat/notifications/NotificationState.ts'
import { Badged } from '#classic/kit/layout/Badged.tsx'
import { CountBadge } from '#kit/layout/CountBadge.tsx'
import { useApp } from '#l10n/useApp.ts'

/** Any icon with the number of unread notifications. */
export const NotificationBadge = observer(function NotificationBadge({ children }: { children: ReactNode }) {
  const count = useUnreadCount()
  return <Badged badge={<CountBadge n={count} fill="var(--accent)" testId="notification-badge" />}>{children}</Badged>
})

/** Asked for anew whenever a view shows it. */
export function useUnreadCount(): number {
  const state = useApp().get(NotificationState)
  useEffect(() => state.askForCount(), [state])
  return state.unreadCount
}
