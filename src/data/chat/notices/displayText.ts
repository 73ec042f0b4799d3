/*
 * Chooses the text that a reader sees for a message. One without a key shows its body; one with a
 * key is a notice, worded from its metadata in the reader's language. A few keys have wording
 * functions of their own, and the others go through `keyText`, with cash figures added below where
 * the notice brings them.
 */
import { isJsonObject, type JsonObject } from '#core/json/JsonFields.ts'
import type { ChatMessage } from '../ChatMessage.ts'
import { cashSummaryLines } from './cashSummary.ts'
import { isKnownKey, keyText } from './keyText.ts'
import { type NoticeWords, nonEmptyText, noticeWords, objectOrEmpty, type Speech } from './NoticeWords.ts'
import { pagesMissingText } from './pageTexts.ts'
import {
  amountRequestText,
  correctionText,
  dateConfirmationText,
  dateReviewText,
  qualityReviewText,
} from './reviewTexts.ts'

export const messageKey = ({ message_key: key }: JsonObject): string | undefined => nonEmptyText(key)

/** What a message says to this reader: a notice in his language, anything else as it was written. */
export function displayText(message: ChatMessage, speech: Speech): string {
  const key = messageKey(message.metadata)
  return key ? noticeText(key, message, noticeWords(speech)) : message.body
}

function noticeText(key: string, message: ChatMessage, w: NoticeWords): string {
  const { metadata, body } = message
  const params = objectOrEmpty(metadata.params)
  // Each case returns, so only other keys get past the switch. Where a wording function can come
  // back with nothing, the fallback differs by key: the written body for some, the generic words
  // for others.
  switch (key) {
    // Which day and field it asks about is known only to the corrections.
    case 'correction.day_source_reply_requested':
      return w.generic
    case 'correction.amount_reply_requested':
      return amountRequestText(message, w) ?? body
    case 'sale_page_quality_review':
      return qualityReviewText(message, w) ?? w.generic
    case 'sale_pages_missing':
      return pagesMissingText(params, w) ?? w.generic
    case 'sale_date_confirmation_requested':
      return dateConfirmationText(message, 'correction.date_ask', w) ?? body
    case 'sale_date_confirmed_review_pending':
      return dateConfirmationText(message, 'correction.date_pending', w) ?? body
    case 'sale_date_needs_review':
      return dateReviewText(params, w)
    case 'sale_needs_correction':
      return correctionText(params, metadata, w)
  }
  const text = keyText(key, params, w)
  // A summary is shown even under a key without wording: the generic words then stand above its
  // lines, not the body. The date hold is left out, and shows its text alone.
  if (key !== 'munim_cash_summary_date_hold' && isJsonObject(params.cash_summary)) {
    return `${text ?? w.generic}\n${cashSummaryLines(params.cash_summary, w)}`
  }
  // A known key whose text can't be made gets the generic words; an unknown one falls back to the
  // body.
  return text ?? (isKnownKey(key) ? w.generic : body)
}
