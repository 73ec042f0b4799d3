/*
 * Draws the bell with its unread count and opens the notification centre on a tap. The number
 * comes from useUnreadCount, which also makes the shared state ask the server when the button
 * appears, and the same number picks the icon, the badge and the spoken description.
 */
import { observer } from 'mobx-react-lite'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { BellIcon, NotificationsIcon } from '#kit/icons.ts'
import { CountBadge } from '#kit/layout/CountBadge.tsx'
import { open } from '#kit/stack/open.tsx'
import { useApp } from '#l10n/useApp.ts'
import { Badged } from '#unopened/kit/layout/Badged.tsx'
import { notificationsCenterScreen } from './doors.ts'
import { useUnreadCount } from './NotificationBadge.tsx'
import { NotificationState } from './NotificationState.ts'

/** Rings while something is unread, and opens the notification centre. `color` is that of the bell. */
export const NotificationBellButton = observer(function NotificationBellButton({ color }: { color?: string }) {
  const app = useApp()
  const count = useUnreadCount()
  const Icon = count > 0 ? BellIcon : NotificationsIcon
  const openCentre = async () => {
    await open(notificationsCenterScreen)
    // What was read in the centre may have changed the number. This asks with the usual reason, so
    // it is dropped when the last question is less than ten seconds old.
    app.get(NotificationState).askForCount()
  }
  return (
    <IconButton
      label="Notifications"
      aria-description={count > 0 ? `${count} unread` : undefined}
      tone={color ?? 'var(--ink-soft)'}
      icon={
        <Badged badge={<CountBadge n={count} fill="var(--red-deep)" />}>
          <Icon width={22} />
        </Badged>
      }
      testId="notification-bell"
      onTap={openCentre}
    />
  )
})
