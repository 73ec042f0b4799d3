/*
 * Checks how the messages of failed calls reach a reader: known English sentences are translated,
 * and reasons from the server pass through. A last test searches the source for each known
 * sentence, because the lookup works to the letter and would silently miss one that was reworded.
 */
import { globSync, readFileSync } from 'node:fs'
import { expect, test } from 'vitest'
import { statusText } from '#core/server/errorWords.ts'
import { unanswered } from '#core/server/exchange.ts'
import { testApp } from '#core/testApp.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { failureKeys, failureText } from './failureText.ts'
import { failureTexts } from './texts/index.ts'

test('what calls say of themselves is told in the reader’s language, what the server says as it is', async () => {
  const { app } = testApp()
  const own = [
    unanswered('offline', false).detail,
    statusText(404),
    'Something went wrong (418).',
    'Failed to fetch high-risk products',
    `Could not poll job: ${unanswered('timeout', false).detail}`,
  ]
  // The app starts in English, where `failureText` returns what it is given.
  expect(own.map((said) => failureText(app, said))).toEqual(own)
  const bhasha = app.get(Bhasha)
  await bhasha.change('kn')
  const { offline, notAvailable, other, timeout } = bhasha.of(failureTexts)
  // The 404 text is found in the table. The next two match no entry but say nothing useful, so
  // they become `other`. From the last one "Could not poll job: " is cut first, and what remains
  // is known as a timeout.
  expect(own.map((said) => failureText(app, said))).toEqual([offline, notAvailable, other, other, timeout])
  expect([failureText(app, 'Stock is short by 3'), failureText(app, undefined)]).toEqual(['Stock is short by 3', ''])
  // English words of ours before a reason are left out.
  const categories = 'Error loading SaaS brand categories: Failed to load categories: 500'
  // Both leads are cut, one after the other, and the bare "500" that is left counts as saying
  // nothing.
  expect(failureText(app, categories)).toBe(other)
  expect(failureText(app, 'Error updating brand variant: The name is taken')).toBe('The name is taken')
})

test('words that are known by their English are still said so, or they would reach every reader in English', () => {
  // The paths are relative, so the tests must run from the project's root. The folder with the
  // table is left out, or each sentence would be found in its own entry.
  const files = globSync('src/{core,data,classic}/**/*.ts', {
    exclude: ['**/l10n/failures/**', '**/texts/**', '**/*.test.ts'],
  })
  const code = files.map((file) => readFileSync(file, 'utf8')).join()
  // Comparing with an empty list makes a failure name the sentences that are no longer found.
  expect([...failureKeys.keys()].filter((said) => !code.includes(said))).toEqual([])
})
