/*
 * Goes through the feedback sheet in a browser, from the disabled button to the stored entry.
 */
import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { open } from '#kit/stack/open.tsx'
import { testView } from '#kit/testView.tsx'
import { AIFeedbackEntries } from './AIFeedbackEntries.ts'
import { aiFeedbackSheet } from './screens.ts'

test('a rating with tags is kept; without stars it can’t be sent, and only its buttons close it', async () => {
  const { app } = testView(null)
  const closed = open(aiFeedbackSheet, { flowType: 'purchase_entry', subtitle: '12 bottles' })
  const submit = page.getByRole('button', { name: 'Submit Feedback' })
  await expect.element(submit).toBeDisabled()
  // Had Escape closed the sheet, the stars tapped next would be gone and the test would fail.
  await userEvent.keyboard('{Escape}')
  await userEvent.click(page.getByRole('button', { name: '4 stars' }))
  // The second tap on Fast takes it off again, so one tag is left.
  for (const tag of ['Fast', 'Correct prices', 'Fast']) await userEvent.click(page.getByRole('button', { name: tag }))
  await userEvent.click(submit)
  await closed
  const [entry = ''] = app.get(AIFeedbackEntries).read()
  expect(JSON.parse(entry)).toMatchObject({ rating: 4, tags: ['Correct prices'], comment: null })
})
