import { createRoot } from 'react-dom/client'
import { expect, test, vi } from 'vitest'
import { App } from '#core/App.ts'
import { testPlatform } from '#platform/testPlatform.ts'
import { AppProvider } from './AppProvider.tsx'
import { Bhasha } from './Bhasha.ts'
import { commonTexts } from './common/texts/index.ts'
import { useTexts } from './useTexts.ts'

const Button = () => <button type="button">{useTexts(commonTexts).retry}</button>

test('views change their language at once, and the page says which it is', async () => {
  const app = new App(testPlatform())
  const place = document.body.appendChild(document.createElement('div'))
  const root = createRoot(place)
  root.render(
    <AppProvider app={app}>
      <Button />
    </AppProvider>,
  )
  await vi.waitFor(() => expect(place.textContent).toBe('Retry'))
  await app.get(Bhasha).change('hinglish')
  await vi.waitFor(() => expect(place.textContent).toBe('Phir koshish karein'))
  expect(document.documentElement.lang).toBe('hi-Latn')
  root.unmount()
})
