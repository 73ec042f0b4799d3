import { demoId } from '../demo.ts'
import { People } from '../people/People.ts'
import { BALAJI } from '../people/tenants.ts'
import type { World } from '../World.ts'
import type { BankAccount, BankAccounts, NewBankEntry } from './BankAccounts.ts'

const DAY = 86_400_000

/** The deposit that the manager's cash ledger tells of. */
export const APPROVED_DEPOSIT = { id: demoId('approved deposit'), amount: 9000, daysAgo: 6 }

/** Days ago, the type, rupees, and what more is known. */
type Line = [daysAgo: number, type: string, amount: number, more?: Partial<NewBankEntry>]

const MONTH: readonly Line[] = [
  [29, 'deposit', 45_000, { description: 'Cash of the week', reference: 'SBI-20871' }],
  [26, 'withdrawal', 32_500, { description: 'Deccan Bottlers', reference: 'NEFT-11420' }],
  [23, 'od_usage', 5000],
  [21, 'od_repayment', 5000],
  [18, 'deposit', 61_250.5],
  [15, 'interest_charge', 250],
  [12, 'bank_charges', 59, { description: 'SMS charges' }],
  [10, 'adjustment', 100.5, { date: null, description: 'Cheque returned' }],
  [
    APPROVED_DEPOSIT.daysAgo,
    'deposit',
    APPROVED_DEPOSIT.amount,
    { about: { type: 'cash_submission', id: APPROVED_DEPOSIT.id }, reference: 'SBI-30015' },
  ],
  [2, 'withdrawal', 18_000, { description: 'Shop rent' }],
  [0, 'deposit', 12_400],
]

export function demoAccounts(world: World, accounts: BankAccounts): void {
  const now = world.clock.now().getTime()
  const ago = (days: number) => new Date(now - days * DAY)
  const owner = world.get(People).known('9000000001').id
  const add = (name: string, number: string, account: Partial<BankAccount>): BankAccount => {
    const whole: BankAccount = {
      id: demoId(`${name} of ${BALAJI.name}`),
      tenantId: BALAJI.id,
      bankName: 'State Bank of India',
      accountNumber: number,
      holderName: BALAJI.name,
      ifscCode: 'SBIN0001234',
      branchName: 'Main Road',
      accountType: 'current',
      balance: 0,
      odLimit: 0,
      usedOd: 0,
      odInterestRate: 0,
      isActive: true,
      isDefault: false,
      notes: null,
      createdBy: owner,
      createdAt: ago(400),
      deletedAt: null,
      ...account,
    }
    accounts.all.push(whole)
    return whole
  }
  const book = (account: BankAccount, lines: readonly Line[]) => {
    for (const [days, type, amount, more] of lines) {
      accounts.book(account, { type, amount, date: ago(days), createdAt: ago(days), createdBy: owner, ...more })
    }
  }
  book(add('Main account', '00123456784021', { isDefault: true, balance: 150_000 }), MONTH)
  const credit = { bankName: 'HDFC Bank', ifscCode: 'HDFC0000321', accountType: 'cash_credit', branchName: null }
  book(add('Cash credit', '50200018877', { ...credit, odLimit: 500_000, odInterestRate: 11.5, balance: 20_000 }), [
    [20, 'withdrawal', 140_000, { description: 'Festival stock' }],
  ])
  const savings = { bankName: 'Canara Bank', ifscCode: 'CNRB0002210', accountType: 'savings' }
  book(add('Savings', '1104 1010 2233', { ...savings, balance: 120 }), [[4, 'bank_charges', 354.5]])
  add('Old current account', '917020044', {
    bankName: 'Axis Bank',
    ifscCode: 'UTIB0000045',
    isActive: false,
    balance: 1500,
  })
  add('Closed account', '3300220011', { bankName: 'Vijaya Bank', isActive: false, deletedAt: ago(90) })
}
