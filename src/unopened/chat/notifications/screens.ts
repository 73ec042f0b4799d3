export { notificationPreferencesScreen, notificationsCenterScreen } from './doors.ts'
export { NotificationBadge } from './NotificationBadge.tsx'
export { NotificationBellButton } from './NotificationBellButton.tsx'
export { PendingApprovalBadge } from './PendingApprovalBadge.tsx'
