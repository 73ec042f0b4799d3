import { createRoot } from 'react-dom/client'
import '#kit/theme/theme.css'
import { App } from '#core/App.ts'
import type { Language } from '#core/config/languages.ts'
import { PageStackView } from '#kit/stack/PageStackView.tsx'
import { AppProvider } from '#l10n/AppProvider.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { browserClock } from '#platform/clock/browserClock.ts'
import { testPlatform } from '#platform/testPlatform.ts'
import { Gallery } from './Gallery.tsx'

// `gallery.html?language=te#Rows`
const language = (new URLSearchParams(location.search).get('language') ?? 'en') as Language
const app = new App(testPlatform({ clock: browserClock() }))
await app.get(Bhasha).change(language)

createRoot(document.getElementById('root') as HTMLElement).render(
  <AppProvider app={app}>
    <PageStackView path={location.pathname}>
      <Gallery />
    </PageStackView>
  </AppProvider>,
)
