/*
 * Keeps the suppliers and one common ledger of purchases and payments, both filled from the demo
 * data when the object is made. Balances are not stored: `toJson` works them out from the ledger
 * each time, so booking an entry or taking one back is enough to change them. The ledger must stay
 * sorted with the newest first, which `book` sees to, because readers cut pages from it as it
 * stands. Changes replace the arrays instead of altering them.
 */
import { People } from '../people/People.ts'
import type { World } from '../World.ts'
import { demoSuppliers } from './demoSuppliers.ts'

interface BankAccount {
  readonly id: string
  readonly bank_name: string
  readonly account_number: string
  readonly account_holder: string
  readonly branch_code?: string
  readonly is_default: boolean
  readonly created_at: string
}

export interface Supplier {
  readonly id: string
  readonly tenant_id: string
  readonly name: string
  readonly is_active: boolean
  readonly created_at: string
  readonly updated_at: string
  readonly bank_accounts: readonly BankAccount[]
  /** As the server's records have them: "phone", "city", "credit_limit" … */
  readonly [field: string]: unknown
}

/** A line of a supplier's ledger. */
export interface SupplierEntry {
  readonly id: string
  readonly tenant_id: string
  readonly vendor_id: string
  readonly transaction_type: string
  /** In rupees. */
  readonly amount: number
  readonly created_at: string
  readonly [field: string]: unknown
}

/** The godowns of every firm with their ledgers. What is due to one is nowhere but in his ledger. */
export class Suppliers {
  all: readonly Supplier[]
  /** The newest first. */
  entries: readonly SupplierEntry[]
  /** Ids of payments that somebody has taken back. */
  readonly removed = new Set<string>()
  private readonly world: World

  constructor(world: World) {
    this.world = world
    const { suppliers, entries } = demoSuppliers(world)
    this.all = suppliers
    this.entries = entries
    // Both callbacks read the fields when they are called, so they follow the arrays that `put`,
    // `book` and `takeBack` swap in later.
    world.shows('vendors', () => this.all.map(this.toJson))
    world.shows('vendor_transactions', () => this.entries)
  }

  of = (tenantId: string, id: string | undefined): Supplier | undefined =>
    this.all.find((one) => one.id === id && one.tenant_id === tenantId)

  ledgerOf = (id: string): readonly SupplierEntry[] => this.entries.filter((entry) => entry.vendor_id === id)

  /**
   * Serves for adding and for changing: an older record with the same id is dropped, and the given
   * one goes to the end of the list.
   */
  put(supplier: Supplier): Supplier {
    this.all = [...this.all.filter(({ id }) => id !== supplier.id), supplier]
    return supplier
  }

  book(entry: SupplierEntry): SupplierEntry {
    // Finds the first entry that is not newer and puts the new one before it. With entries of
    // 12:00 and 10:00, one of 11:00 lands at index 1; at equal times the one booked later stands
    // first. If all are newer, -1 is turned into the end of the list. The times are compared as
    // text, so they need the same ISO form.
    const older = this.entries.findIndex(({ created_at }) => created_at <= entry.created_at)
    this.entries = this.entries.toSpliced(older === -1 ? this.entries.length : older, 0, entry)
    return entry
  }

  /** Nobody can pay it again under its old id. */
  takeBack(id: string): void {
    this.entries = this.entries.filter((entry) => entry.id !== id)
    this.removed.add(id)
  }

  toJson = (supplier: Supplier) => {
    const ledger = this.ledgerOf(supplier.id)
    const bought = ledger.filter(({ transaction_type }) => transaction_type === 'purchase')
    const [purchases, all] = [paiseOf(bought), paiseOf(ledger)]
    // Whatever is not a purchase counts as paid, so 2 × purchases − all equals purchases −
    // payments. A load of 13,850 with 12,000 paid gives 27,700 − 25,850 = 1,850 due. An overpaid
    // supplier comes out negative.
    return { ...supplier, total_purchases: purchases / 100, outstanding_balance: (2 * purchases - all) / 100 }
  }

  nameOf = ({ vendor_id }: SupplierEntry): string => this.all.find(({ id }) => id === vendor_id)?.name ?? ''

  /** How the cash book names what was paid in cash. */
  cashFor(payment: SupplierEntry) {
    const [counterparty, about] = [this.nameOf(payment), { type: 'vendor_transaction', id: payment.id }]
    return {
      type: 'payment',
      params: { event: 'expense', date: payment.created_at, note: counterparty },
      counterparty,
      about,
    }
  }

  entryToJson = (entry: SupplierEntry) => {
    const author = this.world.get(People).withId(String(entry.created_by))
    return {
      ...entry,
      vendor_name: this.nameOf(entry),
      created_by_name: author?.firstName,
      created_by_role: author?.role,
    }
  }
}

export const isCash = ({ payment_method }: SupplierEntry): boolean => payment_method === 'Cash'

/**
 * Each amount is rounded to whole paise before adding, so that fractions such as 0.1 + 0.2 leave
 * no trace in the sum.
 */
const paiseOf = (entries: readonly SupplierEntry[]) =>
  entries.reduce((sum, { amount }) => sum + Math.round(amount * 100), 0)
