/*
 * Checks that a change of session empties an open page and closes an open sheet, and that a sheet
 * opened afterwards shows its content, because each view remembers the generation it was opened
 * in.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { showSheet } from './stack/showSheet.ts'
import { testView } from './testView.tsx'
import { V2SessionView } from './V2SessionView.tsx'

const view = (text: string) => (
  <V2SessionView>
    <p>{text}</p>
  </V2SessionView>
)

test('what was opened for one person is gone for the next', async () => {
  const { app } = testView(view('his page'))
  await expect.element(page.getByText('his page')).toBeVisible()
  const answer = showSheet(() => view('his sheet'))
  await expect.element(page.getByText('his sheet')).toBeVisible()
  await app.session.clearSession()
  // A sheet closed by the session counts as unanswered.
  expect(await answer).toBeUndefined()
  await expect.element(page.getByText('his sheet')).not.toBeInTheDocument()
  await expect.element(page.getByText('his page')).not.toBeInTheDocument()
  // The one button left belongs to the emptied page; the sheet has taken its own along.
  await expect.poll(() => page.getByRole('button', { name: 'Close' }).elements()).toHaveLength(1)

  void showSheet(() => view('the next one'))
  await expect.element(page.getByText('the next one')).toBeVisible()
})
