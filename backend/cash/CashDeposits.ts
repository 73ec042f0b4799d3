import { toPaise } from '#core/money/rupees.ts'
import { addDays, businessToday } from '#core/time/businessDay.ts'
import { refuse } from '../answers.ts'
import { BankAccounts } from '../banks/BankAccounts.ts'
import { APPROVED_DEPOSIT } from '../banks/demoAccounts.ts'
import { demoId } from '../demo.ts'
import { Pictures } from '../media/Pictures.ts'
import { drawBankSlip } from '../media/scenes.ts'
import { People, type Person } from '../people/People.ts'
import { Pushes } from '../push/Pushes.ts'
import { Shops } from '../shops/Shops.ts'
import type { World } from '../World.ts'
import { CashBook } from './CashBook.ts'
import { OWNERS_CASH } from './demoLedgers.ts'

/** Cash on its way into a bank account. In rupees. */
export interface CashDeposit {
  readonly id: string
  readonly person: Person
  readonly shopId: string
  readonly amount: number
  readonly source: string
  /** How many notes of each value. */
  readonly notes: Readonly<Record<string, number>>
  accountId: string | null
  readonly slipNumber: string | null
  /** As it was sent. */
  readonly date: string
  readonly photoUrl: string | null
  readonly remark: string | null
  status: 'pending' | 'approved' | 'rejected'
  reason: string | null
  decidedBy: Person | null
  decidedAt: Date | null
  readonly createdAt: Date
}

export type NewCashDeposit = Omit<CashDeposit, 'id' | 'status' | 'reason' | 'decidedBy' | 'decidedAt' | 'createdAt'>

export const receiptUrl = (id: string) => `/api/finance/receipts/media/${id}`

export class CashDeposits {
  /** Newest first. */
  all: CashDeposit[] = []
  private readonly world: World

  constructor(world: World) {
    this.world = world
    this.all = demoDeposits(world)
    world.shows('cash_deposits', () => this.all.map(({ person, ...deposit }) => ({ ...deposit, phone: person.phone })))
  }

  add(deposit: NewCashDeposit): CashDeposit {
    const isOpen = this.all.filter(({ status, person }) => {
      return status !== 'rejected' && person.tenantId === deposit.person.tenantId
    })
    const isKnown = ({ photoUrl, slipNumber, accountId }: CashDeposit) =>
      (photoUrl && photoUrl === deposit.photoUrl) ||
      (slipNumber && slipNumber === deposit.slipNumber && accountId === deposit.accountId)
    if (isOpen.some(isKnown)) refuse(409, { message: 'This deposit was submitted already' })
    const whole: CashDeposit = { ...deposit, ...NEW, id: crypto.randomUUID(), createdAt: this.world.clock.now() }
    this.all = [whole, ...this.all]
    return whole
  }

  /** Approving takes the cash and brings it to the bank: both, or neither. */
  decide(deposit: CashDeposit, by: Person, reason?: string): CashDeposit {
    const wished = reason === undefined ? 'approved' : 'rejected'
    if (deposit.status === wished) return deposit
    if (deposit.status !== 'pending') refuse(409, { message: `This deposit is ${deposit.status} already` })
    if (wished === 'approved') this.move(deposit, by)
    this.world.get(Pushes).send(deposit.person, {
      title: by.firstName,
      body: `₹${deposit.amount}`,
      data: { type: `deposit_${wished}` },
    })
    return Object.assign(deposit, {
      status: wished,
      reason: reason ?? null,
      decidedBy: by,
      decidedAt: this.world.clock.now(),
    })
  }

  private move(deposit: CashDeposit, by: Person): void {
    const [book, banks] = [this.world.get(CashBook), this.world.get(BankAccounts)]
    const { id, person, shopId, amount, accountId, slipNumber, date } = deposit
    if (book.balance(person) < amount) {
      refuse(409, { code: 'cash_insufficient', message: 'This person no longer holds that much cash' })
    }
    // Without a choice of his own it goes where deposits usually go.
    const account = banks.all.find((one) => one.id === accountId) ?? banks.mainOf(person.tenantId)
    let paise = toPaise(amount)
    for (const from of new Set([shopId, ...person.shopIds])) {
      const part = Math.min(paise, Math.max(0, toPaise(book.balance(person, from))))
      paise -= part
      if (!part) continue
      const about = { type: 'cash_submission', id }
      const entry = { person, shopId: from, amount: -part / 100, type: 'submission', messageKey: 'cash_deposit', about }
      book.add({ ...entry, counterparty: account?.bankName ?? '' })
    }
    if (!account) return
    deposit.accountId = account.id
    banks.book(account, {
      id: crypto.randomUUID(),
      type: 'deposit',
      amount,
      reference: slipNumber,
      about: { type: 'cash_submission', id },
      date: new Date(`${date.slice(0, 10)}T00:00:00+05:30`),
      createdBy: by.id,
    })
  }
}

const NEW = { status: 'pending', reason: null, decidedBy: null, decidedAt: null } as const

function demoDeposits(world: World): CashDeposit[] {
  const [people, pictures, banks] = [world.get(People), world.get(Pictures), world.get(BankAccounts)]
  const [first, second] = world.get(Shops).all
  const [main, credit] = banks.all
  const now = world.clock.now()
  const deposit = (
    name: string,
    phone: string,
    daysAgo: number,
    amount: number,
    more: Partial<CashDeposit> = {},
  ): CashDeposit => {
    const person = people.known(phone)
    const photo = pictures.add(person.tenantId, drawBankSlip(String(amount)), demoId(`slip of ${name}`))
    return {
      id: demoId(name),
      person,
      shopId: first!.id,
      amount,
      source: 'counted',
      notes: { 500: Math.floor(amount / 500), 100: (amount % 500) / 100 },
      accountId: main!.id,
      slipNumber: null,
      date: `${addDays(businessToday(now), -daysAgo)}T00:00:00.000`,
      photoUrl: receiptUrl(photo),
      remark: null,
      createdAt: new Date(now.getTime() - daysAgo * 86_400_000 - 3_600_000),
      ...NEW,
      ...more,
    }
  }
  const read = { source: 'receipt', notes: {} }
  return [
    deposit('counted deposit', '9000000006', 0, 12_500, { slipNumber: 'SBI-44120' }),
    deposit('deposit by receipt', '9000000004', 1, 4250.5, { ...read, accountId: credit!.id, slipNumber: 'HD-7781' }),
    deposit('deposit of the owner', '9000000001', 1, OWNERS_CASH, { slipNumber: 'SBI-44087' }),
    deposit('deposit of the second shop', '9000000003', 2, 2000, { shopId: second!.id }),
    deposit('rejected deposit', '9000000006', 4, 5000, {
      status: 'rejected',
      reason: 'पर्ची पर रकम अलग है',
      decidedBy: people.known('9000000003'),
    }),
    deposit('approved deposit', '9000000003', APPROVED_DEPOSIT.daysAgo, APPROVED_DEPOSIT.amount, {
      slipNumber: 'SBI-30015',
      status: 'approved',
      decidedBy: people.known('9000000001'),
      decidedAt: new Date(now.getTime() - APPROVED_DEPOSIT.daysAgo * 86_400_000),
    }),
  ]
}
