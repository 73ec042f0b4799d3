/*
 * Turns a receipt into the texts that a form's fields would hold, with paise written as rupees.
 * The two main sums come straight from the receipt, but the note, the lists and the count's id
 * come from its JSON and are checked here. An entry of a list that doesn't fit is left out, and
 * the others stay. Without a receipt all is blank.
 */
import { isJsonObject, type JsonObject } from '#core/json/JsonFields.ts'
import { type DeclCountLink, type ExpenseMethod, isExpenseMethod } from '#data/money/day-reports/DeclDraft.ts'
import type { DeclReceipt } from '#data/money/day-reports/DeclReceipt.ts'
import { type DigitalProvider, isDigitalProvider } from '#data/money/day-reports/declChecks.ts'

/** A report as it stood in the fields when it was written. */
export interface EarlierReport {
  readonly cash: string
  readonly handedOver: string
  readonly note: string
  /**
   * If a provider is listed twice, its last amount stays, as a Map keeps one value for each key.
   */
  readonly digital: ReadonlyMap<DigitalProvider, string>
  /**
   * An unknown method becomes 'cash', so the expense and its amount aren't lost.
   */
  readonly expenses: readonly { readonly purpose: string; readonly amount: string; readonly method: ExpenseMethod }[]
  readonly countLink: DeclCountLink | undefined
}

const NOTHING: EarlierReport = {
  cash: '',
  handedOver: '',
  note: '',
  digital: new Map(),
  expenses: [],
  countLink: undefined,
}

export function earlierReport(receipt: DeclReceipt | undefined): EarlierReport {
  if (!receipt) return NOTHING
  const { json } = receipt
  return {
    cash: paiseInputText(receipt.cashReceived),
    handedOver: paiseInputText(receipt.handedOver),
    note: typeof json.note === 'string' ? json.note : '',
    digital: new Map(
      objectsIn(json.digital).flatMap(({ provider, amount_paise: paise }) =>
        isDigitalProvider(provider) && isWhole(paise) ? [[provider, paiseInputText(paise)]] : [],
      ),
    ),
    expenses: objectsIn(json.expenses).flatMap(({ purpose, amount_paise: paise, payment_method: method }) =>
      typeof purpose === 'string' && isWhole(paise)
        ? { purpose, amount: paiseInputText(paise), method: isExpenseMethod(method) ? method : 'cash' }
        : [],
    ),
    countLink: countLinkOf(receipt),
  }
}

/** Notes make whole rupees: a count with paise isn't one of notes, and is left out. */
function countLinkOf({ json, countedCash, groupId, shopId, businessDate }: DeclReceipt): DeclCountLink | undefined {
  const { cash_count_receipt_id: receiptId } = json
  // A count of 0 is still a count and gets its link, hence the comparison with undefined. 12500
  // paise give 125 rupees; 12550 give no link.
  if (typeof receiptId !== 'string' || countedCash === undefined || countedCash % 100) return undefined
  return { receiptId, groupId, shopId, businessDate, rupees: countedCash / 100 }
}

/** As one would type it: "125", "125.05" */
export const paiseInputText = (paise: number): string => (paise % 100 ? (paise / 100).toFixed(2) : String(paise / 100))

const objectsIn = (list: unknown): readonly JsonObject[] => (Array.isArray(list) ? list.filter(isJsonObject) : [])
/**
 * Turns away "500" as text, and 500.5, but lets 0 and negative numbers through.
 */
const isWhole = (value: unknown): value is number => Number.isInteger(value)
