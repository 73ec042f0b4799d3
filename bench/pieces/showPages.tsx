import { createRoot } from 'react-dom/client'
import type { App } from '#core/App.ts'
import { PageStackView } from '#kit/stack/PageStackView.tsx'
import '#kit/theme/theme.css'
import { AppProvider } from '#l10n/AppProvider.tsx'

/** The place where doors open their pages, with nothing below them. */
export function showPages(app: App) {
  createRoot(document.body.appendChild(document.createElement('div'))).render(
    <AppProvider app={app}>
      <PageStackView path="">
        <main />
      </PageStackView>
    </AppProvider>,
  )
}
