import type { App } from '#core/App.ts'
import { FCMService } from '#data/chat/push/FCMService.ts'
import { NotificationNavigationService } from './NotificationNavigationService.ts'

/** `free`: ends when the phone has time to register, which nobody waits for. */
export async function startPush(app: App, free: () => Promise<void>): Promise<void> {
  const push = app.get(FCMService)
  push.handlers.tap = app.get(NotificationNavigationService).handleTap
  // Led to a tapped notification's place any later, its user would lose what he has opened meanwhile.
  await push.listen()
  await free()
  await push.start()
}
