import type { ReactNode } from 'react'
import { createRoot } from 'react-dom/client'
import { onTestFinished } from 'vitest'
import { App } from '#core/App.ts'
import { AppProvider } from '#l10n/AppProvider.tsx'
import type { Platform } from '#platform/Platform.ts'
import { testPlatform } from '#platform/testPlatform.ts'
import '#kit/theme/theme.css'

/** Draws a view as the app would, on a phone in memory, until the test ends. */
export function testView<Given extends Partial<Platform>>(view: ReactNode, given: Given = {} as Given) {
  const app = new App(testPlatform(given))
  const place = document.body.appendChild(document.createElement('div'))
  const root = createRoot(place)
  const redraw = (next: ReactNode) => root.render(<AppProvider app={app}>{next}</AppProvider>)
  redraw(view)
  onTestFinished(() => {
    root.unmount()
    place.remove()
  })
  return { app, place, redraw }
}
