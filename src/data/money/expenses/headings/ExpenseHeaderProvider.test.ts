/*
 * Checks which heading names are refused, what a second provider reads back from the same
 * preferences, and what another firm sees. The steps of the first test build on one another, as
 * each change is stored at once.
 */
import { expect, test } from 'vitest'
import { signIn, testApp } from '#core/testApp.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { ExpenseHeaderProvider } from './ExpenseHeaderProvider.ts'

test('a firm’s headings are kept on the phone, and another firm has its own', async () => {
  const made = testApp()
  await signIn(made, '9000000006')
  const headers = made.app.get(ExpenseHeaderProvider)
  expect(headers.activeHeaders).toHaveLength(14)
  // Case is ignored, so 'transport' meets the built-in 'Transport'; ' Tea ' is trimmed first.
  expect([headers.addHeader('transport'), headers.addHeader(' Tea ')]).toEqual([false, true])
  const { id } = headers.headers.at(-1)!
  // A heading isn't compared with itself, so 'Tea' may become 'TEA'.
  expect([headers.renameHeader(id, 'TEA'), headers.renameHeader(id, 'Misc')]).toEqual([true, true])
  expect([headers.renameHeader(id, 'miscellaneous'), headers.renameHeader('transport', 'Cart')]).toEqual([false, false])
  // In his language, too.
  await made.app.get(Bhasha).change('hi')
  expect([headers.addHeader('ढुलाई'), headers.addHeader('Transport')]).toEqual([false, false])
  headers.setActive('transport', false)
  headers.removeHeader('misc')

  const later = new ExpenseHeaderProvider(made.app)
  // 14 built-in, less 'transport', plus the own 'Misc'. The built-in 'misc' can't be removed.
  expect(later.activeHeaders).toHaveLength(14)
  expect(later.headers.find((header) => header.id === 'transport')?.isActive).toBe(false)

  await signIn(made, '9000000010')
  expect(headers.activeHeaders.map(({ name }) => name)).not.toContain('Misc')
  expect(headers.activeHeaders).toHaveLength(14)
})

test('what can’t be read takes no built-in heading away', async () => {
  const made = testApp()
  await signIn(made, '9000000006')
  const tenant = made.app.session.getTenantId()
  made.platform.preferences.setString(`custom_expense_headers/${tenant}`, '{')
  made.platform.preferences.setString(`default_expense_headers_state/${tenant}`, '{"transport":false,"other":false}')
  // The broken list yields no own headings, and the unknown id 'other' is ignored: 14 - 1 = 13.
  expect(new ExpenseHeaderProvider(made.app).activeHeaders).toHaveLength(13)
})
