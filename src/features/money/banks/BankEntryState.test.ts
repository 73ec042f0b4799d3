/*
 * Books a deposit through the form's state with the device set to a zone far east and then far
 * west, and checks that the business day read back is the day picked.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { signIn, testApp } from '#core/testApp.ts'
import { businessToday } from '#core/time/businessDay.ts'
import { BankAccounts } from '#data/money/banks/BankAccounts.ts'
import { BankEntryState } from './BankEntryState.ts'

// Undoes the `TZ` stub, so that it doesn't reach the next case.
afterEach(() => void vi.unstubAllEnvs())

test.each(['Asia/Singapore', 'America/New_York'])(
  'an entry stands under the day that was picked in %s',
  async (zone) => {
    vi.stubEnv('TZ', zone)
    const phone = testApp()
    await signIn(phone, '9000000001')
    const accounts = phone.app.get(BankAccounts)
    await accounts.list.load()
    const account = accounts.list.value![0]!
    const form = new BankEntryState(phone.app, { account, transactionType: 'deposit' })
    form.change({ amount: '250' })
    form.entry.day.choose('2026-01-12')
    expect(await form.save()).toBe(250)
    const { entries } = accounts.of(account.id)
    await entries.load()
    // Found by its amount, so no other entry of this account may be 250.
    const entry = entries.value!.find(({ amount }) => amount === 250)!
    expect(businessToday(entry.transactionDate)).toBe('2026-01-12')
  },
)
