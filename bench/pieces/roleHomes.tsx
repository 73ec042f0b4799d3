import { createRoot } from 'react-dom/client'
import { AuthProvider } from '#data/account/AuthProvider.ts'
import { mainNavigationScreen } from '#features/role-homes/screens.ts'
import { open } from '#kit/stack/open.tsx'
import { PageStackView } from '#kit/stack/PageStackView.tsx'
import '#kit/theme/theme.css'
import { AppProvider } from '#l10n/AppProvider.tsx'
import { textsIn } from '#l10n/LanguageTexts.ts'
import { benchApp } from './benchChat.ts'

/** To which no button of the app leads. */
export default async function roleHomes(): Promise<void> {
  const { app, connectivity } = benchApp()
  connectivity.kind = 'wifi'
  await textsIn('en').load()
  await app.get(AuthProvider).restoreSession()
  createRoot(document.body.appendChild(document.createElement('div'))).render(
    <AppProvider app={app}>
      <PageStackView path="">
        <main />
      </PageStackView>
    </AppProvider>,
  )
  void open(mainNavigationScreen)
}
