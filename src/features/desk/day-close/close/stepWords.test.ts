/*
 * Checks what `stepWords` says just before a day's money is closed: the figures of the night, and
 * a line for each amount in which the sale sheets contradict it. States and nights are partial
 * objects cast to their types, while sheets pass through the real reader. UPI is told on a
 * difference, expenses only where the sheets have more.
 */
import { expect, test } from 'vitest'
import { JsonFields, type JsonObject } from '#core/json/JsonFields.ts'
import { testApp } from '#core/testApp.ts'
import type { NightReceipt } from '#data/desk/day-close/night/readNightReceipt.ts'
import { readDailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import type { DinKaHisaab } from '#data/sales/sales/dayTotals.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import type { CloseState } from './CloseState.ts'
import { stepWords } from './stepWords.ts'

const sheet = (json: JsonObject) => readDailySalesRecord(new JsonFields(json))

test('before a day’s money is closed, the UPI of its sheets stands beside that of the night where they differ', () => {
  const bhasha = testApp().app.get(Bhasha)
  const state = { step: 'close', isFinance: true } as CloseState
  const night = { formValues: { cash_total: 1700, upi_total: 700.5, expense_total: 0 } } as unknown as NightReceipt
  // `upi` is in paise and the night's form in rupees: 700.5 there matches 70,050 here.
  const said = (upi: number | undefined) => stepWords(bhasha, state, { days: [], night, upi })
  // Zero is a known amount, not a missing one, so it is compared and told.
  expect(said(0)).toMatchObject({
    figures: expect.arrayContaining(['₹700.50 UPI']),
    differs: ['UPI on the sale sheets: ₹0'],
  })
  // Equal amounts say nothing, and neither does an undefined `upi`, as there is nothing to compare
  // with.
  for (const upi of [70_050, undefined]) expect(said(upi)).toMatchObject({ differs: [] })
})

test('what the sheets say was spent is told where the night has less: it would stay in the cash of whoever paid it', () => {
  const bhasha = testApp().app.get(Bhasha)
  const day = '2027-01-03'
  const state = { step: 'close', isFinance: true, close: { businessDay: day } } as unknown as CloseState
  const records = [150, 40].map((total_expense_amount, at) => sheet({ total_expense_amount, id: `${at}` }))
  // A rejected sheet is not in the books. The sum stays 150 + 40 = 190; with this one it would be
  // 1,090.
  records.push(sheet({ total_expense_amount: 900, status: 'rejected' }))
  const said = (expense_total: number) => {
    const night = { formValues: { cash_total: 0, upi_total: 0, expense_total } } as unknown as NightReceipt
    // The UPI of 0 equals the night's, so only expenses can end up in `differs`.
    return stepWords(bhasha, state, { days: [{ day, records } as unknown as DinKaHisaab], night, upi: 0 })
  }
  expect(said(150)).toMatchObject({ differs: ['Expenses on the sale sheets: ₹190'] })
  // Whoever counts at night writes down more than the sheets can know.
  for (const spent of [190, 300]) expect(said(spent)).toMatchObject({ differs: [] })
})
