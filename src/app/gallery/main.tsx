import { createRoot } from 'react-dom/client'
import '#kit/theme/theme.css'
import { App } from '#core/App.ts'
import type { Language } from '#core/config/languages.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { fillPhotoScreens } from '#kit/photos/fillPhotoScreens.ts'
import { PageStackView } from '#kit/stack/PageStackView.tsx'
import { lendQuestion } from '#kit/written/lendQuestion.ts'
import { AppProvider } from '#l10n/AppProvider.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { browserPlatform } from '#platform/browserPlatform.ts'
import { browserClock } from '#platform/clock/browserClock.ts'
import { testPlatform } from '#platform/testPlatform.ts'
import { Gallery } from './Gallery.tsx'

// `gallery.html?language=te#Rows`; `?phone` for pages that need the real phone, with the session of the app.
const wishes = new URLSearchParams(location.search)
const language = (wishes.get('language') ?? 'en') as Language
const app = new App(wishes.has('phone') ? browserPlatform() : testPlatform({ clock: browserClock() }))
fillPhotoScreens(app)
lendQuestion(app)
await app.get(Bhasha).change(language)
// As at the app's own start: screens ask it who may do what.
if (wishes.has('phone')) await app.get(AuthProvider).restoreSession()

createRoot(document.getElementById('root') as HTMLElement).render(
  <AppProvider app={app}>
    <PageStackView path={location.pathname}>
      <Gallery />
    </PageStackView>
  </AppProvider>,
)
