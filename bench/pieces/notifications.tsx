import { open } from '#kit/stack/open.tsx'
import { textsIn } from '#l10n/LanguageTexts.ts'
import { notificationsCenterScreen } from '#unopened/chat/notifications/screens.ts'
import { benchApp } from './benchChat.ts'
import { showPages } from './showPages.tsx'

/** The notification centre, to which no button of the app leads. */
export default async function notifications(): Promise<void> {
  const { app, connectivity } = benchApp()
  connectivity.kind = 'wifi'
  await textsIn('en').load()
  showPages(app)
  void open(notificationsCenterScreen)
}
