import { toPaise } from '#core/money/rupees.ts'
import { refuse } from '../answers.ts'
import { demoId } from '../demo.ts'
import type { Person } from '../people/People.ts'
import type { World } from '../World.ts'
import { demoAccounts } from './demoAccounts.ts'

/** In rupees. */
export interface BankAccount {
  readonly id: string
  readonly tenantId: string
  bankName: string
  readonly accountNumber: string
  holderName: string
  readonly ifscCode: string
  branchName: string | null
  readonly accountType: string
  balance: number
  odLimit: number
  usedOd: number
  odInterestRate: number
  isActive: boolean
  isDefault: boolean
  notes: string | null
  readonly createdBy: string | null
  readonly createdAt: Date
  deletedAt: Date | null
}

export interface BankEntry {
  readonly id: string
  readonly accountId: string
  readonly type: string
  readonly amount: number
  readonly balanceBefore: number
  readonly balanceAfter: number
  readonly odUsedBefore: number
  readonly odUsedAfter: number
  readonly reference: string | null
  /** What it was booked for, such as a deposit of cash. */
  readonly about: { readonly type: string; readonly id: string } | null
  readonly date: Date | null
  readonly description: string
  readonly createdBy: string | null
  readonly createdAt: Date
}

export type NewBankEntry = Pick<BankEntry, 'type' | 'amount'> & Partial<BankEntry>

const plus = (first: number, second: number) => (toPaise(first) + toPaise(second)) / 100

/** All bank accounts and what went in and out. Whatever moves their money books here. */
export class BankAccounts {
  readonly all: BankAccount[] = []
  /** Oldest first. */
  readonly entries: BankEntry[] = []
  private readonly world: World

  constructor(world: World) {
    this.world = world
    demoAccounts(world, this)
    world.shows('bank_accounts', () => this.all)
    world.shows('bank_entries', () => this.entries)
  }

  of = (person: Person): BankAccount[] => this.all.filter((one) => one.tenantId === person.tenantId)

  withId = (person: Person, id: unknown): BankAccount =>
    this.of(person).find((one) => one.id === id && !one.deletedAt) ?? refuse(404, 'Bank account not found')

  /** One at a time. */
  makeMain(account: BankAccount): void {
    for (const one of this.all) if (one.tenantId === account.tenantId) one.isDefault = one === account
  }

  mainOf = (tenantId: string): BankAccount | undefined =>
    this.all.find((one) => one.tenantId === tenantId && one.isDefault && one.isActive && !one.deletedAt)

  book(account: BankAccount, entry: NewBankEntry): BankEntry {
    const { balance, usedOd } = account
    const [balanceAfter, odUsedAfter] = after(account, entry)
    account.balance = balanceAfter
    account.usedOd = odUsedAfter
    const whole: BankEntry = {
      id: demoId(`bank entry ${this.entries.length}`),
      accountId: account.id,
      balanceBefore: balance,
      balanceAfter,
      odUsedBefore: usedOd,
      odUsedAfter,
      reference: null,
      about: null,
      date: null,
      description: '',
      createdBy: null,
      createdAt: this.world.clock.now(),
      ...entry,
    }
    this.entries.push(whole)
    return whole
  }
}

export const availableOd = ({ odLimit, usedOd }: BankAccount): number => Math.max(0, plus(odLimit, -usedOd))
export const available = (account: BankAccount): number => plus(account.balance, availableOd(account))

/** The balance and the overdraft that this entry leaves. */
function after(account: BankAccount, { type, amount }: NewBankEntry): [balance: number, usedOd: number] {
  const { balance, usedOd } = account
  if (type === 'deposit') return [plus(balance, amount), usedOd]
  if (type === 'od_usage') return [balance, plus(usedOd, amount)]
  if (type === 'od_repayment') {
    if (amount > usedOd) refuse(422, 'The repayment is more than the overdraft in use')
    return [balance, plus(usedOd, -amount)]
  }
  if (type !== 'withdrawal') return [plus(balance, -amount), usedOd]
  if (amount > available(account)) refuse(422, 'Insufficient balance')
  const fromBalance = Math.min(Math.max(balance, 0), amount)
  return [plus(balance, -fromBalance), plus(usedOd, plus(amount, -fromBalance))]
}
