import { sha256 } from '#core/ids/sha256.ts'
import { isRealUuid } from '#core/ids/uuid.ts'
import type { CashCountReceipt } from '#data/money/cash/count/CashCountReceipt.ts'
import type { DeclReceipt } from './DeclReceipt.ts'
import { DIGITAL_PROVIDERS, type DigitalProvider } from './declChecks.ts'

export const EXPENSE_METHODS = ['cash', 'upi', 'paytm', 'card', 'bank'] as const
export type ExpenseMethod = (typeof EXPENSE_METHODS)[number]

export const isExpenseMethod = (value: unknown): value is ExpenseMethod => EXPENSE_METHODS.some((one) => one === value)

export interface DeclExpense {
  readonly purpose: string
  /** undefined: the field is empty, or holds no amount. */
  readonly amount: number | undefined
  readonly method: ExpenseMethod
}

/** A count of notes that the server has recorded, and that the report names. */
export interface DeclCountLink {
  readonly receiptId: string
  readonly groupId: string
  readonly shopId: string
  readonly businessDate: string
  readonly rupees: number
}

interface DraftFields {
  readonly shopId: string
  readonly businessDate: string
  /** undefined: the field is empty, or holds no amount. */
  readonly cashReceived: number | undefined
  /** Only the ways of payment whose field isn't empty; undefined where it holds no amount. */
  readonly digital: ReadonlyMap<DigitalProvider, number | undefined>
  /** All rows of the form, empty ones too: a `DeclProblem` names a row by its place among them. */
  readonly expenses: readonly DeclExpense[]
  /** undefined: the field holds no amount. */
  readonly handedOver: number | undefined
  readonly countLink: DeclCountLink | undefined
  readonly note: string
  /** The version of the report that this one replaces. */
  readonly expectedVersion: number | undefined
}

/** What somebody says of a shop's money on one day, as it stands in the form. All money is in paise. */
export class DeclDraft {
  readonly fields: DraftFields

  constructor(fields: DraftFields) {
    this.fields = fields
  }

  get countedExpenses(): readonly DeclExpense[] {
    return this.fields.expenses.filter(isCounted)
  }

  get digitalTotal(): number {
    return sum([...this.fields.digital.values()])
  }

  get cashExpense(): number {
    return sum(this.countedExpenses.map(({ method, amount }) => (method === 'cash' ? amount : 0)))
  }

  get nonCashExpense(): number {
    return sum(this.countedExpenses.map(({ method, amount }) => (method === 'cash' ? 0 : amount)))
  }

  get declaredTotal(): number {
    return (this.fields.cashReceived ?? 0) + this.digitalTotal
  }

  get netCash(): number {
    return (this.fields.cashReceived ?? 0) - this.cashExpense - (this.fields.handedOver ?? 0)
  }

  get countedCash(): number | undefined {
    const { countLink } = this.fields
    return countLink && countLink.rupees * 100
  }

  /**
   * The order of the keys may never change: `fingerprint` is made from this text, and recognises a report sent before.
   */
  toBody() {
    const { shopId, businessDate, cashReceived, digital, handedOver, countLink, note, expectedVersion } = this.fields
    return {
      shop_id: shopId,
      business_date: businessDate,
      cash_received_paise: cashReceived ?? 0,
      digital: DIGITAL_PROVIDERS.flatMap((provider) => {
        const amount = digital.get(provider)
        return amount ? { provider, amount_paise: amount } : []
      }),
      digital_total_paise: this.digitalTotal,
      expenses: this.countedExpenses.map(({ purpose, amount, method }) => ({
        purpose: purpose.trim(),
        amount_paise: amount ?? 0,
        payment_method: method,
      })),
      handed_over_paise: handedOver ?? 0,
      cash_count_receipt_id: countLink?.receiptId ?? null,
      note: note.trim() || null,
      expected_version: expectedVersion ?? null,
    }
  }

  toSubmitBody(clientId: string) {
    return { client_declaration_id: clientId, ...this.toBody() }
  }

  fingerprint(): Promise<string> {
    return sha256(JSON.stringify(this.toBody()))
  }
}

export const isCounted = ({ purpose, amount }: DeclExpense): boolean => purpose.trim() !== '' || Boolean(amount)

const sum = (amounts: readonly (number | undefined)[]) => amounts.reduce<number>((all, one) => all + (one ?? 0), 0)

/** Only a count that the server has recorded can be named in a report. */
export function fromCountReceipt(receipt: CashCountReceipt | undefined): DeclCountLink | undefined {
  if (!receipt) return undefined
  const { receiptId, groupId, shopId, businessDate, totalRupees: rupees } = receipt
  const isWhole = isRealUuid(receiptId) && rupees >= 0 && businessDate && groupId && shopId
  return isWhole ? { receiptId, groupId, shopId, businessDate, rupees } : undefined
}

/** Whether the server has recorded exactly this draft. */
export function matchesDraft(receipt: DeclReceipt, draft: DeclDraft, clientId: string): boolean {
  const { shopId, businessDate, cashReceived, handedOver, expectedVersion } = draft.fields
  return (
    receipt.clientDeclarationId === clientId &&
    receipt.shopId === shopId &&
    receipt.businessDate === businessDate &&
    receipt.cashReceived === (cashReceived ?? 0) &&
    receipt.digitalTotal === draft.digitalTotal &&
    receipt.cashExpense === draft.cashExpense &&
    receipt.nonCashExpense === draft.nonCashExpense &&
    receipt.handedOver === (handedOver ?? 0) &&
    receipt.countedCash === draft.countedCash &&
    (receipt.netReportedCash === undefined || receipt.netReportedCash === draft.netCash) &&
    receipt.version === (expectedVersion ?? 0) + 1
  )
}
