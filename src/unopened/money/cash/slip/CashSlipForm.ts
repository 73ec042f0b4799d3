import { sumRupees } from '#core/money/rupees.ts'
import { readTypedRupees } from '#core/money/typedAmount.ts'

/** The fields as they were typed. */
export interface TypedSlip {
  readonly paytm: string
  readonly nightCash: string
  readonly expense: string
  readonly expenseNote: string
  readonly cashLeft: string
}

export type SlipProblem = 'badNumber' | 'empty' | 'needNote' | 'needPhoto'

/** Nobody has counted what isn't there: an empty field isn't 0. */
const amountIn = (typed: string): number | undefined => (typed.trim() ? readTypedRupees(typed) : undefined)

/** What a shop's money came to at the end of a day, in rupees. */
export class CashSlipForm {
  readonly paytm: number | undefined
  readonly nightCash: number | undefined
  /** Only here an empty field is none. */
  readonly expense: number | undefined
  readonly expenseNote: string
  readonly cashLeft: number | undefined
  readonly #photos: number

  constructor(typed: TypedSlip, photos: number) {
    this.paytm = amountIn(typed.paytm)
    this.nightCash = amountIn(typed.nightCash)
    this.expense = readTypedRupees(typed.expense)
    this.expenseNote = typed.expenseNote.trim()
    this.cashLeft = amountIn(typed.cashLeft)
    this.#photos = photos
  }

  get total(): number {
    return sumRupees([this.paytm, this.nightCash, this.expense, this.cashLeft].map((rupees = 0) => rupees))
  }

  /** The first thing that is wrong. */
  get problem(): SlipProblem | undefined {
    const { paytm, nightCash, expense, cashLeft } = this
    if ([paytm, nightCash, expense, cashLeft].includes(undefined)) return 'badNumber'
    if (paytm === 0 && nightCash === 0 && cashLeft === 0) return 'empty'
    if (expense! > 0 && !this.expenseNote) return 'needNote'
    return this.#photos === 0 ? 'needPhoto' : undefined
  }
}
