/*
 * Mounts a view inside the app's provider and page stack, on a test platform that the caller may
 * override in part. Cleaning up is tied to the running test, so the caller has nothing to undo.
 */
import type { ReactNode } from 'react'
import { createRoot } from 'react-dom/client'
import { onTestFinished, vi } from 'vitest'
import { App } from '#core/App.ts'
import { pageStack } from '#kit/stack/PageStack.ts'
import { PageStackView } from '#kit/stack/PageStackView.tsx'
import { AppProvider } from '#l10n/AppProvider.tsx'
import type { Platform } from '#platform/Platform.ts'
import { testPlatform } from '#platform/testPlatform.ts'
import '#kit/theme/theme.css'

/** Draws a view as the app would, with whatever it opens, on a phone in memory, until the test ends. */
export function testView<Given extends Partial<Platform>>(view: ReactNode, given: Given = {} as Given) {
  const app = new App(testPlatform(given))
  const place = document.body.appendChild(document.createElement('div'))
  const root = createRoot(place)
  // Renders into the same root, so a component that keeps its place and type keeps its state.
  const redraw = (next: ReactNode, path = '', above?: ReactNode) =>
    root.render(
      <AppProvider app={app}>
        <PageStackView path={path} above={above}>
          {next}
        </PageStackView>
      </AppProvider>,
    )
  redraw(view)
  onTestFinished(async () => {
    // `pageStack` is imported, not made here, so leftover entries would reach the next view. They
    // must be gone before the root that draws them is unmounted.
    pageStack.closeAll()
    await vi.waitUntil(() => pageStack.entries.length === 0)
    root.unmount()
    place.remove()
  })
  return { app, place, redraw }
}
