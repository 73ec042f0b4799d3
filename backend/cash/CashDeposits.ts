/*
 * Keeps deposits of cash from submission to decision and, on approval, carries the money from the
 * cash book to a bank account. A new deposit only waits: no balance changes until somebody
 * approves it. The decision then takes the cash, books it at the bank, tells the depositor and
 * last of all sets the status. The list starts with demo deposits, of which the approved ones are
 * rebuilt from the submissions already in the cash book, so that both tell the same story.
 */
import { businessToday } from '#core/time/businessDay.ts'
import { refuse } from '../answers.ts'
import { BankAccounts } from '../banks/BankAccounts.ts'
import { accountNamed } from '../banks/demoAccounts.ts'
import { demoId } from '../demo.ts'
import { Pictures } from '../media/Pictures.ts'
import { drawBankSlip } from '../media/scenes.ts'
import { People, type Person } from '../people/People.ts'
import { Pushes } from '../push/Pushes.ts'
import { Shops } from '../shops/Shops.ts'
import type { World } from '../World.ts'
import { CashBook } from './CashBook.ts'
import { LAST_DEPOSIT, OWNERS_CASH, slipOf } from './demoLedgers.ts'

/** Cash on its way into a bank account. In rupees. */
export interface CashDeposit {
  readonly id: string
  readonly person: Person
  readonly shopId: string
  readonly amount: number
  readonly source: string
  /** How many notes of each value. */
  readonly notes: Readonly<Record<string, number>>
  /**
   * May stay null while the deposit waits; approval writes the account that was really used here.
   */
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

type NewCashDeposit = Omit<CashDeposit, 'id' | 'status' | 'reason' | 'decidedBy' | 'decidedAt' | 'createdAt'>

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
    // Rejected deposits are left out, so the same slip or photo can be sent again after a
    // rejection. Others block a repeat only within the same tenant.
    const isOpen = this.all.filter(({ status, person }) => {
      return status !== 'rejected' && person.tenantId === deposit.person.tenantId
    })
    // Either the same photo or the same slip number at the same account makes a repeat. The
    // leading checks matter: without them two deposits that both have null for a photo would count
    // as the same one.
    const isKnown = ({ photoUrl, slipNumber, accountId }: CashDeposit) =>
      (photoUrl && photoUrl === deposit.photoUrl) ||
      (slipNumber && slipNumber === deposit.slipNumber && accountId === deposit.accountId)
    if (isOpen.some(isKnown)) refuse(409, { message: 'This deposit was submitted already' })
    const whole: CashDeposit = { ...deposit, ...WAITS, id: crypto.randomUUID(), createdAt: this.world.clock.now() }
    this.all = [whole, ...this.all]
    return whole
  }

  /** Approving takes the cash and brings it to the bank: both, or neither. */
  decide(deposit: CashDeposit, by: Person, reason?: string): CashDeposit {
    // Only a missing reason approves; an empty string is still a reason and rejects.
    const wished = reason === undefined ? 'approved' : 'rejected'
    // Repeating the same decision is answered with the deposit as it stands, so a second approval
    // takes no cash and sends no push. The opposite decision is refused by the next check.
    if (deposit.status === wished) return deposit
    if (deposit.status !== 'pending') refuse(409, { message: `This deposit is ${deposit.status} already` })
    // Comes before the push and the new status: if the cash is no longer there, this throws, the
    // deposit stays pending and the depositor hears nothing.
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
    // Checked here, over all shops together, because take refuses nothing: what it can't find in
    // the shops it is given it books against the first one, which could bring that balance below
    // zero.
    if (book.balance(person) < amount) {
      refuse(409, { code: 'cash_insufficient', message: 'This person no longer holds that much cash' })
    }
    // Without a choice of his own it goes where deposits usually go.
    const account = banks.all.find((one) => one.id === accountId) ?? banks.mainOf(person.tenantId)
    const about = { type: 'cash_submission', id }
    const entry = { type: 'submission', messageKey: 'cash_deposit', about, counterparty: account?.bankName ?? '' }
    // The deposit's own shop is emptied first, then the person's others; naming it twice does no
    // harm, as take keeps each shop once. With 3000 held in the deposit's shop and 4000 in
    // another, a deposit of 5000 takes 3000 from the first and 2000 from the second.
    book.take(person, amount, entry, [shopId, ...person.shopIds])
    if (!account) return
    deposit.accountId = account.id
    // The day is the first ten characters of the date as sent, read as midnight at +05:30:
    // 2024-05-01 becomes 2024-04-30T18:30Z. Leaving out the offset would tie the booking to the
    // server's time zone.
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

const WAITS = { status: 'pending', reason: null, decidedBy: null, decidedAt: null } as const

const HOUR = 3_600_000

/** The newest first: those that wait, one that was rejected, and all by which cash has left the book. */
function demoDeposits(world: World): CashDeposit[] {
  const [people, pictures] = [world.get(People), world.get(Pictures)]
  const [first, second] = world.get(Shops).all.map(({ id }) => id) as [string, string]
  const now = world.clock.now().getTime()
  const [manager, owner] = [people.known('9000000003'), people.known('9000000001')]
  const deposit = (name: string, phone: string, createdAt: Date, amount: number, more: Partial<CashDeposit> = {}) => {
    const person = people.known(phone)
    const photo = pictures.add(person.tenantId, drawBankSlip(String(amount)), demoId(`slip of ${name}`))
    // The notes are worked out from the amount: 12,500 gives 25 of 500 and none of 100. What is
    // passed in more comes last and so replaces any of these defaults, the pending status
    // included.
    return {
      id: demoId(name),
      person,
      shopId: first,
      amount,
      source: 'counted',
      notes: { 500: Math.floor(amount / 500), 100: (amount % 500) / 100 },
      accountId: accountNamed('Main account'),
      slipNumber: null,
      date: `${businessToday(createdAt)}T00:00:00.000`,
      photoUrl: receiptUrl(photo),
      remark: null,
      createdAt,
      ...WAITS,
      ...more,
    }
  }
  // One hour further back than the full days, so that ago(0) is already past.
  const ago = (days: number) => new Date(now - days * 24 * HOUR - HOUR)
  const atCredit = { accountId: accountNamed('Cash credit') }
  const read = { source: 'receipt', notes: {}, ...atCredit, slipNumber: 'HD-7781' }
  // Getting the book first makes sure that its ledger is filled. Its submissions are negative and
  // oldest first, so below they are negated and reversed, and each deposit takes the id that its
  // entry already points to.
  const made = world.get(CashBook).entries.filter(({ type }) => type === 'submission')
  return [
    deposit('counted deposit', '9000000006', ago(0), 12_500, { slipNumber: 'SBI-44120' }),
    deposit('deposit of the owner', '9000000001', ago(0), OWNERS_CASH, { slipNumber: 'SBI-44087' }),
    deposit('deposit of the second shop', '9000000008', ago(0), 2000, { shopId: second }),
    deposit('deposit by receipt', '9000000004', ago(1), 4250.5, read),
    deposit('rejected deposit', '9000000006', ago(4), 5000, {
      status: 'rejected',
      reason: 'पर्ची पढ़ी नहीं जाती',
      decidedBy: manager,
      decidedAt: ago(3),
    }),
    ...made.toReversed().map(({ about, person, shopId, amount, at, counterparty }) =>
      deposit(about!.id, person.phone, new Date(at.getTime() - HOUR), -amount, {
        id: about!.id,
        shopId,
        slipNumber: slipOf(about!.id),
        status: 'approved',
        decidedBy: person === manager ? owner : manager,
        decidedAt: at,
        ...(counterparty === LAST_DEPOSIT.bank && atCredit),
      }),
    ),
  ]
}
