/*
 * Holds what is typed for one bank entry and turns it into the request that books it. The typed
 * fields live here, while the `Entry` keeps the day and does the saving, reading the fields back
 * through `typedIn` and `request`. `save` lets nothing through without an amount.
 */
import type { App } from '#core/App.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { readTypedRupees } from '#core/money/typedAmount.ts'
import { Entry } from '#core/pending/Entry.ts'
import type { BookingTime, FormDay } from '#core/pending/FormDay.ts'
import type { SureSave } from '#core/pending/SureSave.ts'
import { typedIn } from '#core/pending/typedIn.ts'
import { businessToday } from '#core/time/businessDay.ts'
import { shopMidnight } from '#core/time/shopTime.ts'
import { BankAccounts } from '#data/money/banks/BankAccounts.ts'
import type { RecordBankTransactionRequest } from '#data/money/banks/BankTransaction.ts'
import type { EntryInput } from './doors.ts'

/** One entry of money in or out of an account, for the newer form and the classic one. */
export class BankEntryState extends InApp {
  amount = ''
  reference = ''
  description = ''
  readonly entry: Entry<RecordBankTransactionRequest>

  constructor(app: App, { account: { id }, transactionType }: EntryInput) {
    super(app)
    // Account and type are part of the form's name, so a deposit and another type of entry on the
    // same account are kept apart.
    this.entry = new Entry(app, {
      form: `bank-entry|${id}|${transactionType}`,
      typed: typedIn(this, 'amount', 'reference', 'description'),
      waits: false,
      day: {},
      // Reads the fields when it is called, not when the form is made. A picked day is sent as the
      // shop's midnight of that day; without one the given `time` is used.
      request: ({ chosen, time }: FormDay) => ({
        transaction_type: transactionType,
        amount: this.rupees ?? 0,
        bank_reference_no: this.reference.trim() || null,
        transaction_date: chosen ? (shopMidnight(chosen) as BookingTime) : time,
        description: this.description.trim(),
        notes: null,
      }),
      older: [{ name: 'bank-entry', place: `${id}|${transactionType}`, typed: typedOf }],
      ...app.get(BankAccounts).newEntry(id),
    })
    makeState(this, { entry: false })
  }

  get saving(): SureSave {
    return this.entry.saving
  }

  /** In rupees; undefined unless an amount above 0 is typed. */
  get rupees(): number | undefined {
    // `||` makes a typed 0 undefined, just like text that is no amount.
    return readTypedRupees(this.amount) || undefined
  }

  change(fields: Partial<Pick<this, 'amount' | 'reference' | 'description'>>) {
    Object.assign(this, fields)
  }

  /** Answers the amount once it is booked. */
  async save(): Promise<number | undefined> {
    if (!this.rupees) return undefined
    return (await this.entry.save()) === 'saved' ? this.rupees : undefined
  }
}

/**
 * The way back from a request to the form's fields: an amount of 250 becomes '250', a null
 * reference an empty field, and the time its business day.
 */
const typedOf = (sent: RecordBankTransactionRequest) => ({
  amount: `${sent.amount}`,
  reference: sent.bank_reference_no ?? '',
  description: sent.description ?? '',
  day: businessToday(sent.transaction_date),
})
