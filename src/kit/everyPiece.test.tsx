/*
 * Tries each gallery page below this folder on a narrow screen, switching through the languages in
 * one view, then looks for controls without a name.
 */
import { type ComponentType, lazy, Suspense } from 'react'
import { expect, onTestFinished, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { languages, languageTags } from '#core/config/languages.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { testView } from './testView.tsx'

/**
 * Pairs of a path, which names the test, and a function that loads the page.
 */
const pages = Object.entries(import.meta.glob<{ default: ComponentType }>('./**/*.gallery.tsx'))

test.each(pages)('%s fits a narrow phone in every language, and each control has a name', async (_, load) => {
  // A phone of 360, a little enlarged.
  await page.viewport(320, 640)
  // Runs after a failure too, so the next test gets the usual size.
  onTestFinished(() => page.viewport(390, 844))
  const Page = lazy(load)
  const { app, place } = testView(
    <Suspense>
      <Page />
    </Suspense>,
  )
  await vi.waitFor(() => expect(place.textContent).not.toBe(''), 20_000)
  for (const language of languages) {
    await app.get(Bhasha).change(language)
    await expect.poll(() => document.documentElement.lang).toBe(languageTags[language])
    // Anything wider than the screen would raise this above 320.
    expect(document.documentElement.scrollWidth, language).toBe(320)
  }
  // Names are checked in English only.
  await app.get(Bhasha).change('en')
  for (const control of place.querySelectorAll('button, input, textarea, select, a')) {
    expect(control).toHaveAccessibleName()
  }
})
