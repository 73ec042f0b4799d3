import { makeState } from '#core/makeState.ts'
import { readTypedPaise } from '#core/money/typedAmount.ts'
import type { DeclError } from '#data/money/day-reports/declProblems.ts'

interface Given {
  readonly text?: string
  readonly isAmount?: boolean
  /** What the form as a whole finds wrong with this field. */
  readonly problem: () => DeclError | undefined
  readonly onChange: () => void
}

/** What is typed into one field. Only the fields whose error has changed are drawn anew. */
export class FormField {
  text: string
  readonly #given: Given

  constructor(given: Given) {
    this.text = given.text ?? ''
    this.#given = given
    makeState(this)
  }

  type(text: string) {
    this.text = text
    this.#given.onChange()
  }

  get isEmpty(): boolean {
    return this.text.trim() === ''
  }

  /** undefined: nothing is typed, or no amount. */
  get paise(): number | undefined {
    return readTypedPaise(this.text, undefined)
  }

  /** A text that is no amount is marked at once, everything else after the first try to send. */
  get error(): DeclError | undefined {
    const problem = this.#given.problem()
    const isNoAmount = this.#given.isAmount && !this.isEmpty && this.paise === undefined
    return isNoAmount && (problem || !isBegun(this.text)) ? 'amountInvalid' : problem
  }
}

/** Who types "20,000" has typed "20,0" before: the first try to send marks that. */
const isBegun = (text: string) =>
  /\d[,\s]/.test(text) && ['0', '00', '000'].some((more) => readTypedPaise(text + more) !== undefined)
