import type { App } from '#core/App.ts'
import { FCMService } from '#data/push/FCMService.ts'
import { NotificationNavigationService } from './NotificationNavigationService.ts'

export function startPush(app: App): Promise<void> {
  const push = app.get(FCMService)
  push.handlers.tap = app.get(NotificationNavigationService).handleTap
  return push.start()
}
