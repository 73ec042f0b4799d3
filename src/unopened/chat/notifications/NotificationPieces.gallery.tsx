/*
 * Shows sample notification rows and, below them, a button for each sheet that belongs to them or
 * to the preferences. The samples pass through readNotifications first, so the rows get what the
 * app itself would make of a server's answer. The buttons are made from the entries of `sheets`.
 */
import { askTime } from '#classic/kit/dates/askTime.tsx'
import { CustomButton } from '#kit/controls/Button.tsx'
import { useApp } from '#l10n/useApp.ts'
import { readNotifications } from './AppNotification.ts'
import { NotificationRow } from './NotificationRow.tsx'
import { CATEGORIES } from './preferences/preferenceLooks.tsx'
import { askDays, showCategoryChannels, showEnd } from './preferences/sheets.tsx'

/**
 * In the server's shape, with `is_read` and `action_url`. They differ on purpose in what changes a
 * row: two priorities that are marked, two that are read already, a title in another script, and
 * one with metadata.
 */
const SAMPLES = [
  {
    id: '1',
    type: 'low_stock',
    title: 'Nearly gone',
    message: 'Old Fort - 750ml, River Gold - 180ml',
    priority: 'urgent',
    action_url: '/inventory',
  },
  {
    id: '2',
    type: 'deposit_rejected',
    title: 'ಠೇವಣಿ ತಿರಸ್ಕರಿಸಲಾಗಿದೆ, ಮತ್ತೆ ಕಳುಹಿಸಿ',
    message: 'Deposit rejected - slip not readable',
    priority: 'high',
    metadata: { amount: 12500 },
  },
  { id: '3', type: 'finance', title: 'Payment due', message: 'By Monday', is_read: true, action_url: '/finance' },
  { id: '4', type: 'theft_alert', title: 'Unusual shortage', message: '9 bottles', is_read: true },
]

/** The rows of the notification centre, with their sheets and those of the preferences. */
export default function NotificationPiecesGallery() {
  const { clock } = useApp().platform
  // One category is enough to show the sheet. The type allows for an empty list, hence the `!`
  // where it is used.
  const [category] = CATEGORIES
  // Each key is the button's label and its React key as well, so no two may be alike. The values
  // are functions, so a sheet opens on the tap and not while drawing.
  const sheets = {
    'Alert time': () => askTime({ title: 'Set Alert Time', time: '21:00' }),
    'Repeat days': () => askDays(['mon', 'fri'], 'var(--red)'),
    'Channels of a category': () =>
      showCategoryChannels({ of: category!, first: new Set(['push']), onChange: () => {} }),
    Saved: () => showEnd('Settings Saved', 'Your notification preferences have been updated'),
    'Not saved': () => showEnd('Error', 'Failed to save preferences to server', true),
  }
  return (
    <main data-look="older" style={{ display: 'grid', gap: 10, padding: 12 }}>
      {readNotifications(clock.now())({ notifications: SAMPLES }).notifications.map((one) => (
        <NotificationRow key={one.id} of={one} age="5m ago" />
      ))}
      {Object.entries(sheets).map(([label, show]) => (
        <CustomButton key={label} label={label} onTap={show} />
      ))}
    </main>
  )
}
