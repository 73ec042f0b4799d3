/*
 * Checks which wording wins when both the config document and the app's own texts know a key, and
 * what a rule is called.
 */
import { runInAction } from 'mobx'
import { expect, test } from 'vitest'
import { App } from '#core/App.ts'
import { AppConfig } from '#core/config/AppConfig.ts'
import { testPlatform } from '#platform/testPlatform.ts'
import { Bhasha } from './Bhasha.ts'
import './common/texts/index.ts'
import { ruleLabel } from './ruleLabel.ts'

test('the document speaks first in the language of the user; Hinglish never falls back to Hindi', async () => {
  const app = new App(testPlatform())
  const [bhasha, config] = [app.get(Bhasha), app.get(AppConfig)]
  runInAction(() => {
    // From here on configText sees the strings of the document applied below.
    bhasha.serverText = config.string
  })
  const said = { en: 'New', hi: 'नया' }
  const send = 'review.send_to_desk_anyway'
  // One rule carries its label as words by language, the other as the key of a string.
  config.apply({
    strings: { 'settings.profile': said, 'moon.title': said, 'sun.title': { ...said, hinglish: 'Naya' } },
    rules: { 'review.submit_anyway': { show: true, label: said }, [send]: { show: true, label: 'moon.title' } },
  })
  await bhasha.change('hinglish')
  // No Hinglish in the document: the app's own "Profile" wins, and "moon.title", unknown to the
  // app, is said in English.
  const texts = ['settings.profile', 'moon.title', 'sun.title'].map((key) => bhasha.configText(key))
  expect(texts).toEqual(['Profile', 'New', 'Naya'])
  expect(['review.submit_anyway', send, 'precheck.junk_silent'].map((key) => ruleLabel(app, key))).toEqual([
    'New',
    'New',
    'precheck.junk_silent',
  ])
  await bhasha.change('hi')
  expect(bhasha.configText('settings.profile')).toBe('नया')
  // An empty document takes its strings away, so the app's own Hindi returns.
  config.apply({})
  expect(bhasha.configText('settings.profile')).toBe('प्रोफ़ाइल')
})
