/*
 * Words the server's cash summaries for the chat: the summary itself, the notice that its day is
 * unclear, and a small note below a confirmed one. The summary and the note share isBySum, so both
 * use the same test before they say that the total matched.
 */
import { isJsonObject, type JsonObject } from '#core/json/JsonFields.ts'
import { formatPlainRupees } from '#core/money/amountText.ts'
import type { ChatMessage } from '#data/chat/chat/ChatMessage.ts'
import { isByServer } from '#data/chat/chat/notices/liveNotice.ts'
import { linesOf, type NoticeWords, objectOrEmpty, type Speech } from '#data/chat/chat/notices/NoticeWords.ts'
import { cashNoticeTexts } from './texts/index.ts'

/**
 * Both are needed: a confirmed state on another basis gets the plain word for confirmed.
 */
const isBySum = ({ basis, state }: JsonObject) => basis === 'sum_confirmed' && state === 'confirmed'

/** Three lines: the day, cash and UPI, and how sure they are. */
export function cashSummaryLines(summary: JsonObject, w: NoticeWords): string {
  const t = w.of(cashNoticeTexts)
  const [cash, upi] = [formatPlainRupees(summary.cash), formatPlainRupees(summary.upi)]
  const states: Readonly<Record<string, string>> = {
    waiting: t.summaryAwaitsDay,
    cash_pending: t.summaryAwaitsSale,
    confirmed: t.confirmed,
    unconfirmed: t.cashUnconfirmed,
    mismatch: t.cashMismatch,
    holders: t.cashHoldersUnclear,
  }
  const state = String(summary.state)
  // Looks at own keys only, since a state such as 'toString' would otherwise find an inherited
  // function. An unknown state gets the generic words.
  const known = Object.hasOwn(states, state) ? states[state] : undefined
  return linesOf(
    w.dayOrUnknown(summary.date),
    cash && upi ? t.cashAndUpi(`₹${cash}`, `₹${upi}`) : w.generic,
    isBySum(summary) ? t.matchedByTotal : (known ?? w.generic),
  )
}

/**
 * The values are endings of text keys: 'date_unread' leads to 'message.cash_date_hold_unread'.
 */
const HOLD_REASONS: Readonly<Record<string, string>> = {
  date_unread: 'unread',
  date_business_day_mismatch: 'day_mismatch',
  cash_summary_date_provenance_missing: 'provenance_missing',
  cash_summary_date_source_mismatch: 'source_mismatch',
  cash_summary_intended_day_missing: 'day_missing',
}

/** Cash whose day isn't clear. */
export function dateHoldLines({ state, reason }: JsonObject, { configText }: NoticeWords): string | undefined {
  if (state !== 'date_held') return undefined
  // False for a reason that isn't listed, so no text key is built from it.
  const why = Object.hasOwn(HOLD_REASONS, String(reason)) && HOLD_REASONS[String(reason)]
  return linesOf(configText('message.cash_date_hold'), why && configText(`message.cash_date_hold_${why}`))
}

const WITHOUT_NOTE = [
  'sale_pages_missing',
  'sale_page_quality_review',
  'munim_cash_summary_date_hold',
  'sale_date_needs_review',
  'sale_sheet_master_mrp_updated',
]

/** The small line under a cash summary that its total has proved right. */
export function cashSumConfirmedNote(message: ChatMessage, speech: Speech): string | undefined {
  // The message must come from the server before its params are read as a summary.
  const { metadata } = message
  const { message_key: key } = metadata
  if (!isByServer(message) || typeof key !== 'string' || WITHOUT_NOTE.includes(key)) return undefined
  const params = objectOrEmpty(metadata.params)
  // The summary's own message has the figures directly in its params; others bring them along
  // under `cash_summary`.
  const summary = key === 'munim_cash_summary' ? params : params.cash_summary
  return isJsonObject(summary) && isBySum(summary) ? speech.of(cashNoticeTexts).matchedByTotal : undefined
}
