/*
 * Checks the figures shown for an account and the older form's way from typed text to request.
 * Accounts are built through the same JSON reader that the app's data code offers, and form cases
 * are small variations of one valid new account.
 */
import { expect, test } from 'vitest'
import { JsonFields } from '#core/json/JsonFields.ts'
import { availableIn } from '#data/money/banks/bankRules.ts'
import { readTenantBankAccount } from '#data/money/banks/TenantBankAccount.ts'
import { maskedNumber, overdraftTone, overdraftUse } from './accountFigures.ts'
import { newOlderAccount, olderChange, olderFrom, olderProblems } from './accountForm.ts'

/**
 * Takes the server's field names, such as od_limit, and needs only those that a case is about.
 */
const account = (json: object) => readTenantBankAccount(new JsonFields({ id: 'a', ...json }))
/**
 * A blank form plus the required fields, so it has no problems until a test spoils one.
 */
const whole = {
  ...olderFrom(undefined),
  bank: 'SBI',
  holder: 'Ramesh',
  number: '0012',
  ifsc: 'SBIN0001234',
}

test('what an account shows', () => {
  // The last number shows that spaces go before the cut: otherwise "00 12" would end in "0 12".
  const numbers = ['', '12', '1234', '1104 1010 2233', '00 12']
  expect(numbers.map((account_number) => maskedNumber(account({ account_number })))).toEqual([
    ...['****', '****12', '****1234', '****2233', '****0012'],
  ])
  // Of 50000, these are exactly 50%, exactly 80% and 80.002%, so both limits still belong to the
  // milder colour.
  const used = (used_od_amount: number) => overdraftUse(account({ od_limit: 50_000, used_od_amount }))
  expect([25_000, 40_000, 40_001].map((rupees) => overdraftTone(used(rupees)))).toEqual([
    ...['var(--green-live)', 'var(--warn)', 'var(--red-live)'],
  ])
  expect(availableIn(account({ current_balance: 1000, available_od: 500 }))).toBe(1500)
})

test('an amount with a comma is the amount, and what is none is refused', () => {
  expect(newOlderAccount({ ...whole, opening: '5,000' }).opening_balance).toBe(5000)
  // Else the same account would be there twice, with its money.
  expect(newOlderAccount({ ...whole, number: '00 12', ifsc: ' sbin0001234' })).toMatchObject({
    account_number: '0012',
    ifsc_code: 'SBIN0001234',
  })
  expect(olderProblems({ ...whole, opening: 'abc', odLimit: 'x', odInterest: '12%' }, true)).toEqual({
    opening: 'Please enter a valid amount',
    odLimit: 'Please enter a valid amount',
    odInterest: 'Please enter a valid rate',
  })
  // Twelve characters break the length rule alone; the empty code breaks both, and the later rule
  // wins.
  const { ifsc: long } = olderProblems({ ...whole, ifsc: 'SBIN00012345' }, true)
  const { ifsc: none } = olderProblems({ ...whole, ifsc: '' }, true)
  expect([long, none]).toEqual(['IFSC code must be 11 characters', 'Please enter IFSC code'])
  // Savings hides the overdraft, so the unreadable limit isn't a problem.
  expect(olderProblems({ ...whole, type: 'savings', odLimit: 'x' }, true)).toEqual({})
})

test('an overdraft that nobody sees is none; a cash credit keeps its own', () => {
  const typed = { ...whole, odLimit: '50000', odInterest: '11.5' }
  expect(newOlderAccount({ ...typed, type: 'od' })).toMatchObject({ od_limit: 50_000, od_interest_rate: 11.5 })
  expect(newOlderAccount({ ...typed, type: 'savings' })).toMatchObject({ od_limit: 0, od_interest_rate: 0 })
  const credit = account({ account_type: 'cash_credit', od_limit: 500_000, od_interest_rate: 11 })
  const shown = olderFrom(credit)
  expect(shown).toMatchObject({ odLimit: '500000.0', type: 'cash_credit' })
  // The type is still cash_credit here, so the typed "1" doesn't count. With od in the next case
  // the field is shown, and its text does.
  expect(olderChange({ ...shown, odLimit: '1' }, credit)).toMatchObject({ od_limit: 500_000, od_interest_rate: 11 })
  expect(olderChange({ ...shown, odLimit: '6,00,000', type: 'od' }, credit).od_limit).toBe(600_000)
})
