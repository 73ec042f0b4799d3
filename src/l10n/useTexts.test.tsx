import { type ReactNode, Suspense } from 'react'
import { createRoot } from 'react-dom/client'
import { expect, onTestFinished, test, vi } from 'vitest'
import { App } from '#core/App.ts'
import { testPlatform } from '#platform/testPlatform.ts'
import { AppProvider } from './AppProvider.tsx'
import { Bhasha } from './Bhasha.ts'
import { commonTexts } from './common/texts/index.ts'
import { loadWayIn } from './loadLanguage.ts'
import { type TextArea, textArea } from './texts.ts'
import { useTexts } from './useTexts.ts'

const callTexts: TextArea<{ callEnded: string }> = textArea('data/calls')

const Retry = () => useTexts(commonTexts).retry
const Ended = () => useTexts(callTexts).callEnded

function show(view: ReactNode) {
  const app = new App(testPlatform())
  const place = document.body.appendChild(document.createElement('div'))
  const root = createRoot(place)
  root.render(<AppProvider app={app}>{view}</AppProvider>)
  onTestFinished(() => {
    root.unmount()
    place.remove()
  })
  return { bhasha: app.get(Bhasha), place }
}

test('views change their language at once, and the page says which it is', async () => {
  const { bhasha, place } = show(<Retry />)
  await vi.waitFor(() => expect(place.textContent).toBe('Retry'))
  await bhasha.change('hinglish')
  await vi.waitFor(() => expect(place.textContent).toBe('Phir koshish karein'))
  expect(document.documentElement.lang).toBe('hi-Latn')
})

test('a view whose texts are not there yet waits for them', async () => {
  const { bhasha, place } = show(
    <Suspense fallback="…">
      <Ended />
    </Suspense>,
  )
  await bhasha.change('te', loadWayIn)
  await vi.waitFor(() => expect(place.textContent).toBe('కాల్ ముగిసింది'))
})
