/*
 * Makes the import of `LayerView.tsx` fail and checks that a sheet then answers `undefined` while
 * the page below stays.
 */
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { testView } from '#kit/testView.tsx'
import { showSheet } from './showSheet.ts'

vi.mock('./LayerView.tsx', () => {
  throw new Error('offline')
})

test('when the line is lost before the first sheet, its opener hears of it and the page stays', async () => {
  testView('the page')
  expect(await showSheet(() => 'a sheet')).toBeUndefined()
  await expect.element(page.getByText('the page')).toBeVisible()
})
