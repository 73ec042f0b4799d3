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

  /** A firm's only account is its main one, also when nobody has said so. */
  mainOf = (tenantId: string): BankAccount | undefined => {
    const used = this.all.filter((one) => one.tenantId === tenantId && one.isActive && !one.deletedAt)
    return used.find(({ isDefault }) => isDefault) ?? (used.length === 1 ? used[0] : undefined)
  }

  /** Paid or received without cash: the main account has it, or owes it, once for each thing. */
  settle(tenantId: string, entry: NewBankEntry & Pick<BankEntry, 'about'>): void {
    const account = this.mainOf(tenantId)
    if (account && !this.isSettled(entry.about?.id)) this.book(account, { id: crypto.randomUUID(), ...entry })
  }

  /** What this was booked for is no more. false: nothing was. */
  takeBack(id: string): boolean {
    if (!this.isSettled(id)) return false
    const { accountId, type, amount, about, description } = this.entries.findLast((entry) => entry.about?.id === id)!
    const account = this.all.find((one) => one.id === accountId)!
    const back = type === 'deposit' ? 'withdrawal' : 'deposit'
    this.book(account, { id: crypto.randomUUID(), type: back, amount, about, description })
    return true
  }

  /** Each time that it is taken back adds a second entry. */
  private isSettled = (id: string | undefined): boolean =>
    this.entries.filter(({ about }) => about?.id === id).length % 2 === 1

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
function after(account: BankAccount, { type, amount, about }: NewBankEntry): [balance: number, usedOd: number] {
  const { balance, usedOd } = account
  if (type === 'deposit') return [plus(balance, amount), usedOd]
  if (type === 'od_usage') return [balance, plus(usedOd, amount)]
  if (type === 'od_repayment') {
    if (amount > usedOd) refuse(422, 'The repayment is more than the overdraft in use')
    return [balance, plus(usedOd, -amount)]
  }
  if (type !== 'withdrawal') return [plus(balance, -amount), usedOd]
  if (amount > available(account)) {
    // What was paid elsewhere has been paid.
    return about ? [plus(balance, -amount), usedOd] : refuse(422, 'Insufficient balance')
  }
  const fromBalance = Math.min(Math.max(balance, 0), amount)
  return [plus(balance, -fromBalance), plus(usedOd, plus(amount, -fromBalance))]
}
