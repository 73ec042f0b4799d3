import { isJsonObject } from '#core/json/JsonFields.ts'
import { messageKey, type Notices, type Say } from '#data/chat/chat/notices/Notices.ts'
import { cashCountText } from './cashCount.ts'
import { cashSummaryLines, dateHoldLines } from './cashSummary.ts'

export default {
  cash_count_recorded: cashCountText,
  munim_cash_summary: cashSummaryLines,
  munim_cash_summary_date_hold: dateHoldLines,
} satisfies Notices

/** These notices ask a question or tell of something else: cash figures below them would be taken for a part of it. */
const WITHOUT_FIGURES = [
  'munim_cash_summary_date_hold',
  'sale_pages_missing',
  'sale_page_quality_review',
  'sale_needs_correction',
  'sale_date_needs_review',
  'sale_sheet_master_mrp_updated',
  'sale_date_confirmation_requested',
  'sale_date_confirmed_review_pending',
  'correction.amount_reply_requested',
  'correction.day_source_reply_requested',
]

/** The day's cash, below a notice about a sale that brings it along. */
export const lineBelow: Say = ({ cash_summary: summary }, words, { metadata }) =>
  isJsonObject(summary) && !WITHOUT_FIGURES.includes(messageKey(metadata)!)
    ? cashSummaryLines(summary, words)
    : undefined
