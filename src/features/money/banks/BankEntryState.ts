import type { App } from '#core/App.ts'
import { Work } from '#core/drafts/Work.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { readTypedRupees } from '#core/money/typedAmount.ts'
import { type BookingTime, FormDay } from '#core/pending/FormDay.ts'
import type { SureSave } from '#core/pending/SureSave.ts'
import { businessToday, type IsoDay } from '#core/time/businessDay.ts'
import { shopMidnight } from '#core/time/shopTime.ts'
import { BankAccounts, type BankEntrySave } from '#data/money/banks/BankAccounts.ts'
import type { EntryInput } from './doors.ts'

/** One entry of money in or out of an account, for the newer form and the classic one. */
export class BankEntryState extends InApp {
  amount = ''
  reference = ''
  description = ''
  readonly work: Work
  readonly #saving: BankEntrySave
  readonly #day: FormDay
  readonly #accounts = this.app.get(BankAccounts)
  readonly #input: EntryInput

  constructor(app: App, input: EntryInput) {
    super(app)
    this.#input = input
    this.#day = new FormDay(app).begin()
    const { entries } = this.#accounts.of(input.account.id)
    // A list that is still loading may lack the entry made before this one, which would then be taken for this one.
    const known = entries.isLoading ? undefined : entries.fresh
    this.#saving = this.#accounts.newEntry(
      input.account.id,
      input.transactionType,
      known?.map(({ id }) => id),
    )
    this.work = new Work(() => {
      const { amount, reference, description, day } = this
      return { amount, reference, description, day }
    })
    makeState(this)
  }

  /** Brings back an entry that was being sent when the app ended. */
  start() {
    void this.bringBack()
  }

  async bringBack(): Promise<void> {
    const sent = await this.#saving.bringBack()
    if (!sent) return
    this.change({
      amount: `${sent.amount}`,
      reference: sent.bank_reference_no ?? '',
      description: sent.description ?? '',
      day: businessToday(sent.transaction_date),
    })
  }

  get saving(): SureSave {
    return this.#saving.saving
  }

  get day(): IsoDay {
    return this.#day.day
  }
  set day(day: IsoDay) {
    this.#day.choose(day)
  }

  /** In rupees; undefined unless an amount above 0 is typed. */
  get rupees(): number | undefined {
    return readTypedRupees(this.amount) || undefined
  }

  change(fields: Partial<Pick<this, 'amount' | 'reference' | 'description' | 'day'>>) {
    Object.assign(this, fields)
  }

  /** Answers the amount once it is booked. */
  async save(): Promise<number | undefined> {
    const { rupees: amount } = this
    const { chosen, time } = this.#day
    if (!amount) return undefined
    const end = await this.#accounts.record(this.#saving, this.#input.account.id, {
      transaction_type: this.#input.transactionType,
      amount,
      bank_reference_no: this.reference.trim() || null,
      transaction_date: chosen ? (shopMidnight(chosen) as BookingTime) : time,
      description: this.description.trim(),
      notes: null,
    })
    return end === 'saved' ? amount : undefined
  }
}
