/**
 * English words of the notification sheet. The sheet looks up its status line by the status
 * itself, so those keys must be spelled exactly like the push statuses and 'checking'.
 */
export default {
  title: 'Notifications',
  checkAgain: 'Check again',
  enable: 'Enable notifications',
  ready: 'Notifications are enabled and this device is registered.',
  denied: 'Notifications are blocked. Allow them in your device or browser settings, then check again.',
  unsupported: 'This browser cannot receive push notifications in its current mode.',
  permission: 'Allow notifications to receive new chat alerts while the app is in the background.',
  checking: 'Checking notification settings…',
  retry: 'This device could not register for notifications. Check your connection and try again.',
}
