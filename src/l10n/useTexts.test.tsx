/*
 * Renders real views into the page to check that a change of language reaches them, and that code
 * imported during such a change can speak the new language. Both tests go through `show`, which
 * gives each its own app and the `Bhasha` that belongs to it.
 */
import type { ReactNode } from 'react'
import { createRoot } from 'react-dom/client'
import { expect, onTestFinished, test, vi } from 'vitest'
import { App } from '#core/App.ts'
import { testPlatform } from '#platform/testPlatform.ts'
import { AppProvider } from './AppProvider.tsx'
import { Bhasha } from './Bhasha.ts'
import { commonTexts } from './common/texts/index.ts'
import { useTexts } from './useTexts.ts'
import { withTexts } from './withTexts.ts'

const Retry = () => useTexts(commonTexts).retry

function show(view: ReactNode) {
  const app = new App(testPlatform())
  const place = document.body.appendChild(document.createElement('div'))
  const root = createRoot(place)
  root.render(<AppProvider app={app}>{view}</AppProvider>)
  // Registered here so that the view leaves the page even when an expectation fails; a leftover
  // one would still be mounted in the next test.
  onTestFinished(() => {
    root.unmount()
    place.remove()
  })
  return { bhasha: app.get(Bhasha), place }
}

test('views change their language at once, and the page says which it is', async () => {
  const { bhasha, place } = show(<Retry />)
  // React renders a new root some time after `render` returns, so the text has to be polled for.
  await vi.waitFor(() => expect(place.textContent).toBe('Retry'))
  await bhasha.change('hinglish')
  await vi.waitFor(() => expect(place.textContent).toBe('Phir koshish karein'))
  expect(document.documentElement.lang).toBe('hi-Latn')
})

test('code that comes later can speak at once, in whichever language is spoken by then', async () => {
  const { bhasha } = show(null)
  // Not awaited yet: the language must change while the import is under way.
  const coming = withTexts(import('./dates/texts/index.ts'))
  await bhasha.change('te')
  const { dateTexts } = await coming
  // Read without another wait, so the Telugu texts must have been there when `coming` resolved.
  expect(bhasha.of(dateTexts).yesterday).toBe('నిన్న')
})
