import { createRoot } from 'react-dom/client'
import NightForm from '#features/desk/day-close/night/NightForm.gallery.tsx'
import { PageStackView } from '#kit/stack/PageStackView.tsx'
import '#kit/theme/theme.css'
import { AppProvider } from '#l10n/AppProvider.tsx'
import { textsIn } from '#l10n/LanguageTexts.ts'
import { benchApp } from './benchChat.ts'

/** The way to a night's form, which else lies behind the close of a day's sale. */
export default async function nightForm(): Promise<void> {
  const { app, connectivity } = benchApp()
  connectivity.become('wifi')
  await textsIn('en').load()
  createRoot(document.body.appendChild(document.createElement('div'))).render(
    <AppProvider app={app}>
      <PageStackView path="">
        <NightForm />
      </PageStackView>
    </AppProvider>,
  )
}
