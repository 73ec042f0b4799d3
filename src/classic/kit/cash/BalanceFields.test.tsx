/*
 * Types into the balance field while its own changes feed the value back, and checks that no digit
 * is lost.
 */
import { observable } from 'mobx'
import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { testView } from '#kit/testView.tsx'
import { BalanceFields } from './BalanceFields.tsx'

test('an amount stands there as it is typed, digit by digit', async () => {
  // Observable, so that each assignment in `onChange` renders the fields again with the new value.
  const typed = observable({ balance: '', reason: '', notes: '' })
  const words = { amountLabel: 'Amount', reasonLabel: 'Reason', quick: [], notesLines: 1, testId: 'of' }
  testView(<BalanceFields {...words} typed={typed} onChange={(part) => Object.assign(typed, part)} />)
  const field = page.getByTestId('of-balance')
  await userEvent.type(field, '7250')
  await expect.element(field).toHaveValue('7250')
  expect(typed.balance).toBe('7250')
})
