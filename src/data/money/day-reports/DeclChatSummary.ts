/*
 * Turns a chat message about a day's report into typed data for display, or into undefined when
 * anything in it is unexpected. `declSummary` first checks the kind of message and the names of
 * its fields, then the ids, then the values shared by both kinds. After that a manager's answer
 * goes through `isReview` and yields a note, while a report goes through `readFigures` and yields
 * amounts. Optional amounts that the message leaves out stay undefined, so that they can't be
 * mistaken for a stated zero.
 */
import { isRealUuid } from '#core/ids/uuid.ts'
import { isJsonObject, type JsonObject } from '#core/json/JsonFields.ts'
import type { ChatMessage } from '#data/chat/chat/ChatMessage.ts'
import { isLiveNotice } from '#data/chat/chat/notices/liveNotice.ts'
import {
  type DeclMilan,
  type DeclReview,
  filledText,
  hasNoFinancialEffect,
  isAbsentOr,
  isExactDay,
  isPaise,
  isSignedPaise,
  isVersion,
  readDeclReview,
  readMilan,
} from './declChecks.ts'

/** A day's report, or a manager's answer to it, as a message in the chat tells it. Money is in paise. */
export interface DeclChatSummary {
  readonly reviewed: boolean
  readonly declarationId: string
  readonly businessDate: string
  /** Who has reported, or answered. */
  readonly actorId: string
  readonly actorRole: string
  readonly version: number
  /** Missing when it is out of date. */
  readonly milan: DeclMilan | undefined
  readonly reviewState: DeclReview
  /**
   * Set only for a report, just as `note` is set only for an answer.
   */
  readonly pendingReason?: string | undefined
  readonly note?: string | undefined
  /**
   * Missing for a manager's answer, which carries no amounts of its own.
   */
  readonly figures?: DeclFigures
}

interface DeclFigures {
  readonly cashReceived: number
  readonly digitalTotal: number
  /** Without what was paid by card. Missing when the message doesn't say how the digital payments came. */
  readonly upiTotal: number | undefined
  /**
   * The stated total, or else the sum of the cash and non-cash parts when both are given.
   */
  readonly expenseTotal?: number | undefined
  /** What was spent in cash, and so lowers the net cash. Missing unless something was also paid in another way. */
  readonly cashExpense?: number | undefined
  readonly handedOver?: number | undefined
  /**
   * May be negative. Kept only when the message's basis of calculation is the one known here.
   */
  readonly netReportedCash?: number | undefined
  readonly countedCash?: number | undefined
  readonly pendingHandover?: number | undefined
}

/**
 * Names allowed in both kinds of message, parted by single spaces because the text is split at
 * each one. A parameter that is in neither list makes the whole message fall back to its plain
 * text, so a new one must be added here first.
 */
const BOTH =
  'declaration_id business_date version actor_id actor_role reconciliation_status match_scope split_status split_incomplete_reason pending_reason source_issue total_diff_paise review_state financial_effect'
/**
 * Being listed only lets a field through. `expected_cash_in_hand_paise`, for example, is accepted
 * but doesn't appear among the figures.
 */
const RECORDED = new Set(
  `${BOTH} supersedes_id cash_received_paise digital_total_paise digital expense_total_paise cash_expense_paise non_cash_expense_paise handed_over_paise counted_cash_paise pending_handover_paise net_reported_cash_paise calculation_basis expected_cash_in_hand_paise cash_difference_paise cash_count_purpose recorded_at`.split(
    ' ',
  ),
)
const REVIEWED = new Set(`${BOTH} review_id declarant_id decision note reviewed_at`.split(' '))
const METADATA = ['message_key', 'params', 'daily_declaration_id']

/** undefined unless every field is known and right: the message's plain text is better than half a report of money. */
export function declSummary(message: ChatMessage): DeclChatSummary | undefined {
  const { metadata, attachments, id } = message
  const { message_key: key, params, daily_declaration_id: declarationId } = metadata
  const reviewed = key === 'daily_declaration_reviewed'
  if (!isLiveNotice(message) || !id || attachments.length || !(reviewed || key === 'daily_declaration_recorded')) return
  // The id of a review is allowed only on an answer; a report that carries one is refused.
  const names = reviewed ? [...METADATA, 'daily_declaration_review_id'] : METADATA
  if (!Object.keys(metadata).every((name) => names.includes(name)) || !isJsonObject(params)) return
  // The id of the report stands both in the metadata and in the parameters, and the two must
  // agree, or the figures could belong to another report.
  if (!isRealUuid(declarationId) || params.declaration_id !== declarationId || !hasNoFinancialEffect(params)) return
  if (!Object.keys(params).every((name) => (reviewed ? REVIEWED : RECORDED).has(name))) return
  const { business_date: businessDate, version } = params
  const milan = readMilan(params.reconciliation_status, params.match_scope)
  const reviewState = readDeclReview(params.review_state)
  if (!isExactDay(businessDate) || !isVersion(version) || !milan || !reviewState) return
  // A missing role or actor becomes '' and doesn't spoil the summary, unlike the day, the version
  // and the states checked above.
  const actorRole = typeof params.actor_role === 'string' ? params.actor_role.trim().toLowerCase() : ''
  const actorId = filledText(params.actor_id) ?? ''
  const common = { reviewed, declarationId, businessDate, actorId, actorRole, version, milan, reviewState }
  if (reviewed)
    return isReview(metadata, params, reviewState) ? { ...common, note: filledText(params.note) } : undefined
  const figures = readFigures(params)
  return figures && { ...common, figures, pendingReason: filledText(params.pending_reason) }
}

/**
 * An answer must have moved the report on from 'submitted', and its decision must equal the
 * resulting state: 'questioned' beside a state of 'acknowledged' is refused.
 */
function isReview({ daily_declaration_review_id: id }: JsonObject, params: JsonObject, state: DeclReview): boolean {
  const isNote = isAbsentOr(params.note, (note) => typeof note === 'string')
  return isRealUuid(id) && params.review_id === id && state !== 'submitted' && params.decision === state && isNote
}

const OPTIONAL = [
  'expense_total_paise',
  'cash_expense_paise',
  'non_cash_expense_paise',
  'handed_over_paise',
  'counted_cash_paise',
  'pending_handover_paise',
]

function readFigures(params: JsonObject): DeclFigures | undefined {
  const { cash_received_paise: cashReceived, digital_total_paise: digitalTotal } = params
  if (!isPaise(cashReceived) || !isPaise(digitalTotal)) return undefined
  // These may be absent, but one wrong amount discards all figures. The casts in `paise` below
  // rely on this check and the next.
  if (!OPTIONAL.every((key) => isAbsentOr(params[key], isPaise))) return undefined
  if (!isAbsentOr(params.net_reported_cash_paise, isSignedPaise)) return undefined
  const paise = (key: string) => (params[key] ?? undefined) as number | undefined
  const [inCash, otherwise] = [paise('cash_expense_paise'), paise('non_cash_expense_paise')]
  // Adds up only when both parts are known; one part alone would pass for the whole.
  const expenses = inCash === undefined || otherwise === undefined ? undefined : inCash + otherwise
  // With a total of 5700 and 700 paid otherwise, the cash part is 5700 - 700 = 5000. With only the
  // total given, all of it counts as cash, the two are equal, and `cashExpense` is left out below.
  const expenseTotal = paise('expense_total_paise') ?? expenses
  // Each of the three may be missing, and what was paid by UPI must not pass for cash.
  const cashExpense = inCash ?? (expenseTotal === undefined ? undefined : expenseTotal - (otherwise ?? 0))
  // A message that names no basis is taken to use this one. Under any other basis the net cash is
  // dropped, since it would mean something else.
  const basis = filledText(params.calculation_basis) ?? 'reported_day_flows_only'
  // A digital total of 0 gives a UPI total of 0 without looking at the parts, so a day without
  // digital payments isn't shown as unknown.
  return {
    cashReceived,
    digitalTotal,
    upiTotal: digitalTotal && upiIn(params.digital),
    expenseTotal,
    cashExpense: cashExpense === expenseTotal ? undefined : cashExpense,
    handedOver: paise('handed_over_paise'),
    netReportedCash: basis === 'reported_day_flows_only' ? paise('net_reported_cash_paise') : undefined,
    countedCash: paise('counted_cash_paise'),
    pendingHandover: paise('pending_handover_paise'),
  }
}

/**
 * Sums every part that isn't by card: paytm 250 and card 300 give 250, and card alone gives 0.
 * With no parts, or one bad amount, the result is undefined, not a sum that is too low.
 */
function upiIn(digital: unknown): number | undefined {
  const parts = Array.isArray(digital) && digital.every(isJsonObject) ? digital : []
  // The length is tested because `every` is true for an empty list, which would otherwise yield 0.
  const isWhole = parts.length > 0 && parts.every(({ amount_paise: paise }) => isPaise(paise))
  const upi = parts.filter(({ provider }) => provider !== 'card')
  return isWhole ? upi.reduce((sum, { amount_paise: paise }) => sum + Number(paise), 0) : undefined
}
