/*
 * Restores a session and then opens the main navigation screen on an empty page stack. The session
 * is awaited before anything is drawn, so the first render comes after it.
 */
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { open } from '#kit/stack/open.tsx'
import { textsIn } from '#l10n/LanguageTexts.ts'
import { mainNavigationScreen } from '#unopened/homes/role-homes/screens.ts'
import { benchApp } from './benchChat.ts'
import { showPages } from './showPages.tsx'

/** To which no button of the app leads. */
export default async function roleHomes(): Promise<void> {
  const { app, connectivity } = benchApp()
  connectivity.kind = 'wifi'
  await textsIn('en').load()
  await app.get(AuthProvider).restoreSession()
  showPages(app)
  void open(mainNavigationScreen)
}
