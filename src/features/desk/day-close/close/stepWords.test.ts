import { expect, test } from 'vitest'
import { testApp } from '#core/testApp.ts'
import type { NightReceipt } from '#data/desk/day-close/night/readNightReceipt.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import type { CloseState } from './CloseState.ts'
import { stepWords } from './stepWords.ts'

test('before a day’s money is closed, the UPI of its sheets stands beside that of the night where they differ', () => {
  const bhasha = testApp().app.get(Bhasha)
  const state = { step: 'close', isFinance: true } as CloseState
  const night = { formValues: { cash_total: 1700, upi_total: 700.5, expense_total: 0 } } as unknown as NightReceipt
  const said = (upi: number | undefined) => stepWords(bhasha, state, { days: [], night, upi })
  expect(said(0)).toMatchObject({
    figures: expect.arrayContaining(['₹700.50 UPI']),
    differs: 'UPI on the sale sheets: ₹0',
  })
  for (const upi of [70_050, undefined]) expect(said(upi)).not.toHaveProperty('differs')
})
