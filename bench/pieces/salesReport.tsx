import { createRoot } from 'react-dom/client'
import { dailySalesScreen } from '#features/sales-report/screens.ts'
import { open } from '#kit/stack/open.tsx'
import { PageStackView } from '#kit/stack/PageStackView.tsx'
import '#kit/theme/theme.css'
import { AppProvider } from '#l10n/AppProvider.tsx'
import { textsIn } from '#l10n/LanguageTexts.ts'
import { benchApp } from './benchChat.ts'

/** The report of the older screens, to which nothing of the app leads. */
export default async function salesReport(): Promise<void> {
  const { app, connectivity } = benchApp()
  connectivity.become('wifi')
  await textsIn('en').load()
  createRoot(document.body.appendChild(document.createElement('div'))).render(
    <AppProvider app={app}>
      <PageStackView path="">
        <main />
      </PageStackView>
    </AppProvider>,
  )
  void open(dailySalesScreen)
}
