/*
 * Checks that the spoken language changes for all readers at once, that a late load can't undo a
 * newer choice, and where a configurable text is taken from.
 */
import { autorun, runInAction } from 'mobx'
import { expect, test } from 'vitest'
import { App } from '#core/App.ts'
import { testPlatform } from '#platform/testPlatform.ts'
import { Bhasha } from './Bhasha.ts'
import { commonTexts } from './common/texts/index.ts'

const start = () => new App(testPlatform()).get(Bhasha)

test('all readers change to a new language, and the last of two quick choices wins', async () => {
  const bhasha = start()
  const seen: string[] = []
  autorun(() => seen.push(bhasha.of(commonTexts).cancel))
  const results = await Promise.all([bhasha.change('te'), bhasha.change('hinglish')])
  // The second call replaces the wanted language before Telugu has loaded, so Telugu never reaches
  // the reader.
  expect(results).toEqual(['overtaken', 'changed'])
  expect(seen).toEqual(['Cancel', 'Rehne dein'])
  // Reading Hindi beside the current language must not switch to it.
  expect((await bhasha.in('hi')).of(commonTexts).cancel).toBe('रहने दें')
  expect(bhasha.language).toBe('hinglish')
})

test("the server's text comes before the built-in one, and an unknown key shows itself", () => {
  const bhasha = start()
  runInAction(() => {
    bhasha.serverText = (key) => (key === 'cash.held_days' ? { en: 'Held {days} days', hi: '{days} दिन' } : undefined)
  })
  expect(bhasha.configText('cash.held_days', { days: 3 })).toBe('Held 3 days')
  // With neither a server text nor a built-in one, the key itself is returned.
  expect(bhasha.configText('cash.unheard_of')).toBe('cash.unheard_of')
})
