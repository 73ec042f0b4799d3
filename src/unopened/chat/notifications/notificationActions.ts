/*
 * Runs changes on the shared NotificationState and tells the user how they ended. The state does
 * the work; here its result becomes a snackbar, or silence when it is undefined.
 */
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import type { App } from '#core/App.ts'
import { NotificationState } from './NotificationState.ts'

/** Says what has failed, as long as somebody looks at the list. */
async function tryTo(app: App, work: (state: NotificationState) => Promise<boolean | undefined>, failed: string) {
  const state = app.get(NotificationState)
  // isShown is read after the wait, so leaving the list meanwhile silences the error.
  if ((await work(state)) === false && state.isShown) SnackbarHelper.showError(failed)
}

export function markRead(app: App, id: string): Promise<void> {
  return tryTo(app, (state) => state.markAsRead(id), 'Failed to mark as read')
}

export function deleteNotification(app: App, id: string): Promise<void> {
  return tryTo(app, (state) => state.deleteNotification(id), 'Failed to delete notification')
}

export async function markAllRead(app: App): Promise<void> {
  const state = app.get(NotificationState)
  const isDone = await state.markAllAsRead()
  // undefined is neither success nor failure, so nothing is said.
  if (isDone === undefined || !state.isShown) return
  if (isDone) SnackbarHelper.showSuccess('All notifications marked as read')
  else SnackbarHelper.showError('Failed to mark all as read')
}
