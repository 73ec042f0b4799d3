/*
 * Reads the server's answer about a day's report into a `DeclReceipt`, checking ids, day, version
 * and amounts before anything is built. `readDeclReceipts` reads a list and drops what fails;
 * `readDeclReceipt` reads one and also hands its comparison with the sale sheets to
 * `readReconciliation`. The result is what `matchesDraft` holds against a draft to prove that it
 * was recorded, so required amounts are never filled in by guesswork. Optional parts may be
 * absent, but if present they must be valid.
 */
import { isRealUuid } from '#core/ids/uuid.ts'
import { isJsonObject, type JsonObject } from '#core/json/JsonFields.ts'
import { plainText } from '#core/text/plainText.ts'
import {
  type DeclMilan,
  type DeclReview,
  filledText,
  hasNoFinancialEffect,
  isAbsentOr,
  isDigitalProvider,
  isExactDay,
  isPaise,
  isSignedPaise,
  isVersion,
  readDeclReview,
  readMilan,
} from './declChecks.ts'

/** One version of a day's report, as the server keeps it. Money is in paise. */
export interface DeclReceipt {
  readonly id: string
  /**
   * The id sent along with the draft; `matchesDraft` needs it to tell this sending from another
   * with equal figures.
   */
  readonly clientDeclarationId: string
  readonly shopId: string
  readonly groupId: string
  readonly actorId: string
  readonly businessDate: string
  /**
   * One more than the version that the draft replaced, or 1 for the first report of the day.
   */
  readonly version: number
  readonly cashReceived: number
  readonly digitalTotal: number
  readonly cashExpense: number
  readonly nonCashExpense: number
  /**
   * 0 when the server names no amount, which equals what a draft with an empty field sends.
   */
  readonly handedOver: number
  readonly countedCash: number | undefined
  readonly pendingHandover: number | undefined
  /**
   * May be negative. When it is undefined, `matchesDraft` skips its comparison with the draft's
   * net cash.
   */
  readonly netReportedCash: number | undefined
  readonly reconciliation: DeclReconciliation
  /**
   * Falls back to 'submitted' when the answer holds no readable review.
   */
  readonly review: DeclReview
  readonly actorRole: string
  readonly actorName: string
  /** What he has written beside his figures; '' for nothing. */
  readonly note: string
  readonly superseded: boolean
  /**
   * The answer as received, including checked amounts that have no field here, such as
   * `cash_difference_paise`.
   */
  readonly json: JsonObject
}

/** How the report compares with the sale sheets of its day. */
export interface DeclReconciliation {
  readonly milan: DeclMilan
  readonly pendingReason?: string | undefined
  readonly splitStatus?: string | undefined
  readonly splitIncompleteReason?: string | undefined
  readonly sheetReceived?: number | undefined
  readonly sheetCredit?: number | undefined
  /**
   * Signed, since the report may lie above or below the sheets.
   */
  readonly totalDiff?: number | undefined
  /** Only when the sheets tell cash and digital apart. */
  readonly split?: Readonly<Record<'sheetCash' | 'sheetDigital' | 'cashDiff' | 'digitalDiff', number | undefined>>
  readonly recordedExpense?: number | undefined
  readonly recordedExpenseCount?: number | undefined
}

/** The receipts in an answer. Those with a missing or wrong part are left out. */
export const readDeclReceipts = (answer: unknown): readonly DeclReceipt[] =>
  isJsonObject(answer) && Array.isArray(answer.declarations)
    ? answer.declarations.flatMap((receipt) => readDeclReceipt(receipt) ?? [])
    : []

/** undefined when any part is wrong: the receipt tells of money, and would be believed. */
export function readDeclReceipt(json: unknown): DeclReceipt | undefined {
  if (!isJsonObject(json)) return undefined
  const { id, client_declaration_id: clientId, business_date: businessDate, version } = json
  const [shopId, groupId, actorId] = ['shop_id', 'group_id', 'actor_id'].map((key) => filledText(json[key]))
  if (!isRealUuid(id) || !isRealUuid(clientId) || !shopId || !groupId || !actorId) return undefined
  if (!isExactDay(businessDate) || !isVersion(version)) return undefined
  // These four must be present. The amounts checked through `all` may be absent.
  const money = ['cash_received_paise', 'digital_total_paise', 'cash_expense_paise', 'non_cash_expense_paise']
  // The cast runs ahead of the check: until `isMoney` is known to be true, these may be anything.
  const [cashReceived, digitalTotal, cashExpense, nonCashExpense] = money.map((key) => json[key]) as number[]
  const isMoney =
    money.every((key) => isPaise(json[key])) &&
    all(json, ['handed_over_paise', 'counted_cash_paise', 'pending_handover_paise'], isPaise) &&
    all(json, ['net_reported_cash_paise', 'expected_cash_in_hand_paise', 'cash_difference_paise'], isSignedPaise)
  const reconciliation = readReconciliation(json.reconciliation)
  // The order matters: `isSplit` compares with the digital total, which is known to be an amount
  // only once `isMoney` holds.
  const isAgreed = isMoney && isSplit(json.digital, digitalTotal!) && hasNoFinancialEffect(json)
  if (!isAgreed || !areClaims(json.expenses) || !reconciliation) return undefined
  // Turns null into undefined. The keys read through it have passed the checks above.
  const paise = (key: string) => (json[key] ?? undefined) as number | undefined
  return {
    id,
    clientDeclarationId: clientId,
    shopId,
    groupId,
    actorId,
    businessDate,
    version,
    cashReceived: cashReceived!,
    digitalTotal: digitalTotal!,
    cashExpense: cashExpense!,
    nonCashExpense: nonCashExpense!,
    handedOver: paise('handed_over_paise') ?? 0,
    countedCash: paise('counted_cash_paise'),
    pendingHandover: paise('pending_handover_paise'),
    netReportedCash: paise('net_reported_cash_paise'),
    reconciliation,
    review: (isJsonObject(json.review) && readDeclReview(json.review.state)) || 'submitted',
    actorRole: (filledText(json.actor_role) ?? '').toLowerCase(),
    actorName: plainText(filledText(json.actor_name) ?? ''),
    note: plainText(filledText(json.note) ?? ''),
    superseded: json.superseded === true,
    json,
  }
}

/**
 * No comparison at all means 'pending', but a malformed one gives undefined, and the caller then
 * refuses the whole receipt.
 */
function readReconciliation(json: unknown): DeclReconciliation | undefined {
  if (json === undefined || json === null) return { milan: 'pending' }
  if (!isJsonObject(json)) return undefined
  const milan = readMilan(json.status, json.match_scope)
  const sheets = ['sheet_received_paise', 'sheet_credit_paise', 'sheet_cash_paise', 'sheet_digital_paise']
  const differences = ['total_diff_paise', 'cash_diff_paise', 'digital_diff_paise']
  if (!milan || !all(json, sheets, isPaise) || !all(json, differences, isSignedPaise)) return undefined
  // Without recorded expenses an empty object stands in, so the checks pass and both values end up
  // undefined.
  const expenses = isJsonObject(json.expenses) ? json.expenses : {}
  const isCount = (value: unknown) => Number.isInteger(value) && (value as number) >= 0
  const isRecorded =
    all(expenses, ['recorded_expense_paise'], isPaise) && all(expenses, ['recorded_expense_count'], isCount)
  if (!isRecorded) return undefined
  // Reads from the comparison itself unless given another object, as for the recorded expenses.
  const paise = (key: string, from = json) => (from[key] ?? undefined) as number | undefined
  // Built in any case, but added to the result only when the server says that the split was
  // compared; otherwise these differences would suggest a comparison that wasn't made.
  const split = {
    sheetCash: paise('sheet_cash_paise'),
    sheetDigital: paise('sheet_digital_paise'),
    cashDiff: paise('cash_diff_paise'),
    digitalDiff: paise('digital_diff_paise'),
  }
  return {
    milan,
    pendingReason: filledText(json.pending_reason),
    splitStatus: filledText(json.split_status),
    splitIncompleteReason: filledText(json.split_incomplete_reason),
    sheetReceived: paise('sheet_received_paise'),
    sheetCredit: paise('sheet_credit_paise'),
    totalDiff: paise('total_diff_paise'),
    ...(json.split_status === 'compared' && { split }),
    recordedExpense: paise('recorded_expense_paise', expenses),
    recordedExpenseCount: paise('recorded_expense_count', expenses),
  }
}

/** Whether each way of payment is named once, and all together make the digital total. */
function isSplit(digital: unknown, total: number): boolean {
  // Without a list there is nothing to contradict the total, so it stands.
  if (!Array.isArray(digital)) return true
  const isPart = (part: unknown) => isJsonObject(part) && isDigitalProvider(part.provider) && isPaise(part.amount_paise)
  // The set drops repeated names: two entries for paytm give a size of 1 against a length of 2,
  // and the receipt is refused.
  if (!digital.every(isPart) || new Set(digital.map(({ provider }) => provider)).size !== digital.length) return false
  // Paytm 250 and card 300 need a total of exactly 550. An empty list agrees only with 0.
  return digital.reduce((sum, { amount_paise }) => sum + amount_paise, 0) === total
}

/**
 * An expense may lack a status, but any other than this one means that it is more than a claim,
 * and the receipt is refused.
 */
const areClaims = (expenses: unknown): boolean =>
  !Array.isArray(expenses) ||
  expenses.every((one) => isJsonObject(one) && isAbsentOr(one.status, (status) => status === 'claimed_not_posted'))

/**
 * Absent keys pass, so this can't be used for amounts that must be there.
 */
const all = (json: JsonObject, keys: readonly string[], check: (value: unknown) => boolean): boolean =>
  keys.every((key) => isAbsentOr(json[key], check))
