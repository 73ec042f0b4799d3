/*
 * Checks how the stored feedback is trimmed and what happens when the stored text can't be parsed.
 */
import { expect, test } from 'vitest'
import { App } from '#core/App.ts'
import { testPlatform } from '#platform/testPlatform.ts'
import { AIFeedbackEntries } from './AIFeedbackEntries.ts'

test('the newest 100 stay when there are too many; a blank comment is none', () => {
  const entries = new App(testPlatform()).get(AIFeedbackEntries)
  const add = (comment: string) => entries.add({ flowType: 'daily_sales', rating: 4, tags: ['Fast'], comment })
  for (let n = 1; n <= 200; n++) add(`${n}`)
  expect(entries.read()).toHaveLength(200)
  // The 201st entry finds 200 before it and sets off the cut. The newest 100 are this blank one
  // and the 99 from '102' to '200'.
  add(' ')
  const kept = entries.read().map((entry) => JSON.parse(entry))
  expect([kept.length, kept[0].comment]).toEqual([100, '102'])
  expect(kept.at(-1)).toMatchObject({ flow_type: 'daily_sales', rating: 4, tags: ['Fast'], comment: null })
})

test('an unreadable list begins anew', () => {
  const platform = testPlatform()
  // Not valid JSON, so reading yields an empty list and the next entry replaces it.
  platform.preferences.setString('ai_feedback_entries', '{')
  const entries = new App(platform).get(AIFeedbackEntries)
  entries.add({ flowType: 'stock_setup', rating: 1, tags: [], comment: '' })
  expect(entries.read()).toHaveLength(1)
})
