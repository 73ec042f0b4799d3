import { observer } from 'mobx-react-lite'
import { type ReactNode, useEffect } from 'react'
import { CountBadge } from '#kit/layout/CountBadge.tsx'
import { useApp } from '#l10n/useApp.ts'
import { Badged } from '#unopened/kit/layout/Badged.tsx'
import { NotificationState } from './NotificationState.ts'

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
