/*
 * Draws a large picture of a register page, keeps it as a JPEG blob, and shows a single button
 * that opens the preview with it. It returns once the button is handed to React; the tap, and any
 * measuring, is left to the caller.
 */
import { createRoot } from 'react-dom/client'
import { drawRegisterPage } from '#backend/media/drawRegisterPage.ts'
import { Button } from '#kit/controls/Button.tsx'
import { open } from '#kit/stack/open.tsx'
import { PageStackView } from '#kit/stack/PageStackView.tsx'
import { documentPreviewScreen } from '#unopened/papers/document-preview/screens.ts'
import '#kit/theme/theme.css'
import { AppProvider } from '#l10n/AppProvider.tsx'
import { textsIn } from '#l10n/LanguageTexts.ts'
import { benchApp } from './benchChat.ts'

/** A button that opens the preview of a slip of 12 megapixels. */
export default async function documentPreview(): Promise<void> {
  const { app } = benchApp()
  await textsIn('en').load()
  // Made before there is a button, so that drawing the picture takes no time from what follows the
  // tap.
  const photo = new Blob([await drawRegisterPage('bench', { longSide: 4000 }).bytes()], { type: 'image/jpeg' })
  createRoot(document.body.appendChild(document.createElement('div'))).render(
    <AppProvider app={app}>
      <PageStackView path="">
        <Button label="Review" testId="review" onTap={() => open(documentPreviewScreen, { photo, title: 'Slip' })} />
      </PageStackView>
    </AppProvider>,
  )
}
