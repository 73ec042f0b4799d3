/*
 * Checks that ending the session closes an open sheet and leaves the page below, and that a sheet
 * opened afterwards shows.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { testView } from '../testView.tsx'
import { showSheet } from './showSheet.ts'

test('whatever was opened for one person is gone for the next', async () => {
  const { app } = testView(<p>the page below</p>)
  const answer = showSheet(() => <p>his sheet</p>)
  await expect.element(page.getByText('his sheet')).toBeVisible()
  await app.session.clearSession()
  await expect.element(page.getByText('his sheet')).not.toBeInTheDocument()
  // V2SessionView closes the layer without a result, so the waiting caller goes on with undefined.
  expect(await answer).toBeUndefined()
  await expect.element(page.getByText('the page below')).toBeVisible()

  void showSheet(() => <p>the next one</p>)
  await expect.element(page.getByText('the next one')).toBeVisible()
})
